// What becomes of a saved game whose records have gone bad.

#include <regex>

#include "tests/damage.h"
#include "tests/game/quests/story_so_far.h"
#include "tests/game/saved/earlier_game.h"

namespace {

// Where records say which thing it is, and how many there are.
const std::regex kThing(R"re((ID=|<idItem>|"ID":)\d+)re"), kCount(R"re((amount=|<count>|"amount":)\d+)re");

struct Damage {
  const char* name;
  std::string (*harm)(const std::string& text);
};
const Damage kDamages[] = {
    {"CutOff", [](const std::string& text) { return text.substr(0, text.size() / 2); }},
    {"UnknownThings", [](const std::string& text) { return std::regex_replace(text, kThing, "$0199999"); }},
    {"WrongCounts", [](const std::string& text) { return std::regex_replace(text, kCount, "$01-7"); }}};

class DamagedGames : public EarlierGame, public testing::WithParamInterface<Damage> {};

TEST_P(DamagedGames, KeepTheTextOfWhatCanNotBeRead) {
  takeUp("12");
  std::map<std::string, std::string> harmed;
  restart([&] {
    for (const auto& [key, value] : allStoredValues()) {
      const auto* text = std::get_if<std::string>(&value);
      // The numbers of a place's document are those of its things.
      if (!text || key.starts_with("LocationSave") || !std::regex_search(*text, kThing)) continue;
      storedSettings().setText(key, harmed[key] = GetParam().harm(*text));
    }
  });
  begin("Home");
  SavedGame::writeMemory();
  EXPECT_GT(harmed.size(), 10u);
  for (const auto& [key, text] : harmed) {
    const std::string now = storedSettings().getText(key);
    EXPECT_TRUE(now == text || storedSettings().getText(key + ".unreadable1") == text)
        << key << " went without a word:\n"
        << text << "\nis now\n"
        << now;
  }
}

INSTANTIATE_TEST_SUITE_P(OfEarlierVersions, DamagedGames, testing::ValuesIn(kDamages),
                         [](const auto& run) { return run.param.name; });

}  // namespace
