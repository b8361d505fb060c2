// Places as a player of an earlier version has left them.

#include <gmock/gmock.h>

#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/text/strings.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/saving/saved_game.h"
#include "tests/game/locations/place_test.h"
#include "tests/game/saved/what_stands.h"
#include "tests/sleeping_scenes.h"
#include "tests/time_zone.h"

namespace {

using Json = nlohmann::json;
using testing::IsSupersetOf;

// By their names: the scene or what a bare one holds, what was saved of it, and what stands there then.
const Json& savedPlaces() {
  static const Json table = Json::parse(std::ifstream(contentFolder() / "../tests/saved/places.json"));
  return table;
}

std::vector<std::string> namesOfPlaces() {
  std::vector<std::string> names;
  for (const auto& [name, place] : savedPlaces().items()) names.push_back(name);
  return names;
}

constexpr Clock::WallTime kSavedAt = std::chrono::sys_days{std::chrono::year{2026} / 5 / 4};

// The members of each record in the place's document, by the number of its thing.
std::map<int, std::vector<std::string>> recordsIn(const std::string& document) {
  std::map<int, std::vector<std::string>> records;
  constexpr std::string_view kBegin = "<string>{", kEnd = "</string>";
  for (std::size_t at = document.find(kBegin); at != std::string::npos; at = document.find(kBegin, at + 1)) {
    const std::size_t begin = at + kBegin.size() - 1;
    const Json record = Json::parse(document.substr(begin, document.find(kEnd, begin) - begin));
    for (const auto& [member, value] : record.items()) records[record.at("ID")].push_back(member);
  }
  return records;
}

using SavedNames = GameTest;

// A thing of a scene is saved under the spot where it first stood. Whoever moves it says which that was:
// "LocationSavingObject": { "uniqueName": "Stone_Quarry/Box_Toolbox 8.20 0.00 19.30" }.
TEST_F(SavedNames, AreThoseOfTheThingsInTheScenes) {
  std::set<std::string> names;
  for (const auto& scene : sleepingScenes()) {
    for (Object* root : scene->roots()) {
      LocationSavingObject::makeStatic(*root, scene->name());
      for (const auto* thing : root->findAllBelow<LocationSavingObject>(Inactive::Include))
        names.insert(thing->uniqueName);
    }
  }
  for (const std::string known : Json::parse(std::ifstream(contentFolder() / "../tests/saved/names.json")))
    EXPECT_TRUE(names.contains(known)) << known << " is gone, or has moved";
}

class SavedPlaces : public PlaceTest, public testing::WithParamInterface<std::string> {
  const TimeZone whereHeSaved_{"UTC"};
};

TEST_P(SavedPlaces, AreFoundAsTheyWereLeft) {
  const Json& place = savedPlaces().at(GetParam());
  const std::vector<std::string> stands = place.at("stands");
  std::map<std::string, std::string> documents;
  for (const auto& [key, value] : place.at("saved").items()) {
    if (value.is_number()) storedSettings().setInt(key, value);
    if (!value.is_array()) continue;
    documents[key] = fmt::format("{}", fmt::join(value.get<std::vector<std::string>>(), "\n"));
    storedSettings().setText(key, documents[key]);
  }

  time().setWall(kSavedAt);
  const std::string things = place.value("things", Json::array()).dump();
  beginWith(things.substr(1, things.size() - 2));
  const std::string scene = place.value("scene", kBareScene);
  if (scene != kBareScene) go(scene);
  EXPECT_EQ(WhatStands::here(), stands);

  // Whatever is written anew keeps the form.
  SavedGame::writeMemory();
  for (const auto& [key, document] : documents) {
    const auto after = recordsIn(storedSettings().getText(key));
    for (const auto& [id, members] : recordsIn(document)) {
      const auto record = after.find(id);
      if (record == after.end()) continue;  // which `stands` has judged
      EXPECT_THAT(record->second, IsSupersetOf(members)) << id << " of " << key;
    }
  }
  restart();
  begin(scene);
  EXPECT_EQ(WhatStands::here(), stands) << "at the next visit";
  EXPECT_EQ(errors, std::vector<std::string>());
}

INSTANTIATE_TEST_SUITE_P(OfEarlierGames, SavedPlaces, testing::ValuesIn(namesOfPlaces()), [](const auto& run) {
  std::string name = run.param;
  std::ranges::replace(name, ' ', '_');
  return name;
});

}  // namespace
