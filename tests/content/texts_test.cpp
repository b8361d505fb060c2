#include <map>
#include <nlohmann/json.hpp>
#include <regex>
#include <set>

#include "engine/content/content.h"
#include "engine/content/content_files.h"
#include "engine/localisation/localisation.h"
#include "engine/text/strings.h"
#include "quest_runtime/quest_file.h"
#include "quest_runtime/quest_series.h"
#include "tests/game_test.h"

namespace {

// What the game puts into a text: {0}, {level}, {[name]}.
std::set<std::string> placeholders(const std::string& text) {
  static const std::regex kPlaceholder(R"(\{[^{}]*\})");
  return {std::sregex_token_iterator(text.begin(), text.end(), kPlaceholder), {}};
}

// A text in a content file, and the member whose value it is; in a list, the member that holds the list.
void forEachText(const nlohmann::json& value, const std::string& member,
                 const std::function<void(const std::string& member, const std::string& text)>& visit) {
  if (value.is_string()) return visit(member, value);
  if (!value.is_structured()) return;
  for (const auto& [key, inner] : value.items()) forEachText(inner, value.is_object() ? key : member, visit);
}

}  // namespace

using TextsTest = GameTest;

// Other languages may lag behind these two.
TEST_F(TextsTest, EveryTermIsTranslatedWithTheSamePlaceholders) {
  const Localisation& texts = localisation();
  EXPECT_GT(texts.terms().size(), 300u);

  for (const std::string& term : texts.terms()) {
    const auto english = texts.find(term, "English");
    ASSERT_TRUE(english && texts.find(term, "Русский")) << term;
    for (const std::string& language : texts.languages()) {
      const std::string text = texts.find(term, language).value_or(*english);
      EXPECT_EQ(placeholders(text), placeholders(*english)) << language << ": " << term;
    }
  }
}

// Of two texts for one term the later file's would be shown in both places.
TEST_F(TextsTest, NoTermHasTwoTextsInOneLanguage) {
  const auto files = ContentFiles::ofTheGame();
  std::map<std::string, std::string> homes;
  for (const std::string& file : files->all()) {
    if (!file.starts_with("texts/") || !file.ends_with(".txt")) continue;
    std::string term;
    for (const std::string& line : split(*files->read(file), "\n")) {
      if (line.empty() || line.starts_with('#')) continue;
      if (!line.starts_with(' ')) {
        term = line;
        continue;
      }
      const std::string text = term + line.substr(0, line.find(':'));
      const auto [home, isNew] = homes.try_emplace(text, file);
      EXPECT_TRUE(isNew) << text << " stands in " << home->second << " and in " << file;
    }
  }
  EXPECT_GT(homes.size(), 300u);
}

// A term without a text shows as it is written, or leaves its widget empty.
TEST_F(TextsTest, EveryTermThatContentNamesHasAText) {
  const std::set<std::string> kAlwaysTerms{"label", "button", "toggle", "input", "term"};
  std::set<std::string> categories;
  for (const std::string& term : localisation().terms()) categories.insert(term.substr(0, term.find('/')));
  // The map's pictures and objects have names of the same form, and so have templates.
  for (const char* ambiguous : {"Map", "Places"}) categories.erase(ambiguous);
  const auto files = ContentFiles::ofTheGame();
  const auto isPath = [&](const std::string& text) { return !files->named("templates/" + text).empty(); };

  int found = 0;
  const auto check = [&](const std::string& file, const std::string& json) {
    forEachText(nlohmann::json::parse(json, nullptr, true, true), "", [&](const auto& member, const auto& text) {
      const std::size_t slash = text.find('/');
      if (slash == std::string::npos || text.find(' ') != std::string::npos || text.ends_with('/') || isPath(text))
        return;
      if (!kAlwaysTerms.contains(member) && !categories.contains(text.substr(0, slash))) return;
      ++found;
      EXPECT_TRUE(localisation().find(text)) << file << ": " << text;
    });
  };
  for (const std::string& file : files->all()) {
    if (file.ends_with(".json") && !file.starts_with("looks/") && !file.starts_with("quests/patterns/"))
      check(file, *files->read(file));
  }
  for (const auto* series : loadAssets<QuestRuntime::QuestSeries>("quests/")) {
    for (const auto& quest : series->quests()) check(quest->id, QuestRuntime::questText(*quest));
  }
  EXPECT_GT(found, 300);
}
