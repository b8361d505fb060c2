/*
 * Compares what a place's preview promises with what its scene files really hold, and checks how
 * dangerous a place is called. Names are gathered from the scene file and from everything it leads
 * to, then searched for the promised items, a mooring and enemies. The danger tests read the
 * configuration of Wasteland at several levels, once with a quest that leads there.
 */
#include <fmt/ranges.h>

#include <map>
#include <regex>
#include <set>

#include "engine/content/content_files.h"
#include "engine/localisation/localisation.h"
#include "game/core/player/player_quests.h"
#include "game/global_map/travel/trip.h"
#include "game/inventory/items/item_name.h"
#include "game/locations/global_settings_locations.h"
#include "quest_runtime/library.h"
#include "tests/game/global_map/map_test.h"

namespace {

// Every name that stands in a content file, and in the templates and loot tables that it leads to.
void gatherNames(const std::string& path, std::set<std::string>& names) {
  // Takes the word right after a quotation mark and drops a leading tilde. Keys are caught as well
  // as values, which is how settingsEnemy is found later.
  static const std::regex name(R"("~?([\w/]+))");
  const auto files = ContentFiles::ofTheGame();
  const std::string text = files->read(path + ".json").value_or("");
  for (std::sregex_iterator found(text.begin(), text.end(), name), end; found != end; ++found) {
    const std::string word = (*found)[1];
    // A name met before is not followed again, so files that name each other cannot recurse for
    // ever. Names under hud/ and hero/ are recorded but not opened.
    if (!names.insert(word).second || word.starts_with("hud/") || word.starts_with("hero/")) continue;
    // Each word is tried as a file. One that has none reads as empty text and ends the branch.
    gatherNames(word.starts_with("loot/") ? word : "templates/" + word, names);
  }
}

TEST_F(MapTest, EveryPlaceHasASceneThatHoldsWhatItsPreviewPromises) {
  openMap();
  std::set<std::string> faults;
  // Remembers which place was first to claim each scene. emplace leaves an existing entry alone,
  // so a second place with another name is compared with the first.
  std::map<SceneName, GlobalMap::LocationNameKey> owners;
  for (auto* spot : map().object().findAllBelow<GlobalMap::BaseLocation>(Inactive::Include)) {
    const auto& place = *spot->GetConfiguration();
    for (const std::string& term : {place.nameTerm(), place.descriptionTerm()}) {
      if (!localisation().find(term)) faults.insert("there is no text " + term);
    }
    const std::string scene = textOf(place.sceneToLoad);
    const std::string file = "scenes/" + GameManager::Scenes().at(place.sceneToLoad);
    const SettingLocation* setting = GlobalSettingsLocations::settingOf(place.sceneToLoad);
    if (!setting || !ContentFiles::ofTheGame()->has(file + ".json")) {
      faults.insert(scene + " is no location");
      // Without a setting or a file the checks below would only repeat the same fault in other
      // words.
      continue;
    }
    // Of the two houses that raiders tell of, only one is on the map at a time.
    if (owners.emplace(place.sceneToLoad, place.nameKey).first->second != place.nameKey &&
        place.sceneToLoad != SceneName::TipOffFromRaiders)
      faults.insert(scene + " is shared");

    // Starts empty for each place, so that an item found in one scene cannot cover for another.
    std::set<std::string> names;
    gatherNames(file, names);
    gatherNames("templates/Spawns/" + scene, names);
    // A house fills its lockers by whose it is; the poorest tier must keep the promise.
    if (names.contains("raids/House"))
      gatherNames(
          place.nameKey == GlobalMap::LocationNameKey::SmugglersCache ? "loot/houses/smugglers_1" : "loot/houses/agr_1",
          names);
    // Each item pictured in the preview must be named somewhere among the gathered files.
    for (const auto item : place._iconsItems) {
      if (!names.contains(textOf(item))) faults.insert(scene + " has no " + textOf(item));
    }
    if (place.isCanGoByBoat && !names.contains("World/Mooring")) faults.insert(scene + " has no mooring");
    const bool hasEnemies = names.contains("settingsEnemy");
    // Works both ways: enemies in a place without a difficulty are a fault, and so is a difficulty
    // without enemies. Home is left out.
    if (place.sceneToLoad != SceneName::Home && hasEnemies != (place.difficulty != GlobalMap::DifficultyLevels::None))
      faults.insert(scene + (hasEnemies ? " is not safe" : " is safe"));
  }
  // Joined with line breaks, so a failure prints one fault on each line.
  EXPECT_EQ(fmt::format("{}", fmt::join(faults, "\n")), "");
}

TEST_F(MapTest, APlaceIsCalledEasyOnlyUntilItsEnemiesHaveGrown) {
  openMap();
  const auto* wasteland = GlobalSettingsLocations::settingOf(SceneName::Wasteland)->mapLocationConfiguration.get();
  // Danger does not simply fall as the level rises: it is Easy at 23, Even again at 33 and Easy
  // once more at 43.
  const std::pair<int, GlobalMap::Danger> cases[] = {{5, GlobalMap::Danger::Deadly}, {12, GlobalMap::Danger::Even},
                                                     {13, GlobalMap::Danger::Even},  {23, GlobalMap::Danger::Easy},
                                                     {33, GlobalMap::Danger::Even},  {43, GlobalMap::Danger::Easy}};
  for (const auto& [level, danger] : cases) EXPECT_EQ(GlobalMap::dangerOf(*wasteland, level), danger) << level;
}

TEST_F(MapTest, APlaceIsNotCalledEasyWhereATaskSendsHim) {
  content("quests/Car.json", R"({ "title": "T", "labels": ["Side"], "nodes": [
    { "id": "Explode", "at": "Wasteland", "next": [], "conditions": [{ "Manual": {} }] }] })");
  openMap();
  const auto* wasteland = GlobalSettingsLocations::settingOf(SceneName::Wasteland)->mapLocationConfiguration.get();
  giveQuest(QuestRuntime::findQuest("Car"));
  // Without the quest, level 23 gives Easy, as in the test above; the quest's open step at
  // Wasteland raises it to Even.
  EXPECT_EQ(GlobalMap::dangerOf(*wasteland, 23), GlobalMap::Danger::Even);
}

}  // namespace
