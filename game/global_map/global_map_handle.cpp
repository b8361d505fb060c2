/*
 * Lets the rest of the game change the map whether or not it is open. A request to show a raiders'
 * place is written to stored values first; managers found in an open map then act on it at once,
 * and without a map a due flag is left instead. The scenes to be cleared live in one JSON record,
 * which is read whole, changed as a copy and written back whole. A single handle is kept across
 * scenes, so its list of quest restrictions stays at hand everywhere.
 */
#include "game/global_map/global_map_handle.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/content/json_records.h"
#include "engine/core/scene.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/core/saving/stored_record.h"
#include "game/global_map/global_map.h"
#include "game/global_map/map_values.h"
#include "game/global_map/places/base_location.h"
#include "game/global_map/timed/raider_locations.h"
#include "game/global_map/timed/timed_places.h"
#include "game/locations/save/location_saver.h"
#include "quest_runtime/journal.h"

REGISTER(GlobalMap::GlobalMapHandle)

namespace GlobalMap {
namespace {

constexpr const char* kTemplate = "Map/Prefabs/GlobalMapHandle";
constexpr const char* kClearingKey = "GlobalMap_DataAboutClearingLocations";
// Puts an end time just behind the present, so that it already counts as past when it is compared
// with the current date.
constexpr int kAMomentAgo = 5;  // seconds

// False when the map is not open yet to show it.
template <class Manager>
bool showAtOnce(RaidFactions faction) {
  // The false result tells the caller to set its due flag. True means only that the map exists,
  // even if no manager there has this faction.
  if (!GlobalMap::Instance) return false;
  for (Manager* manager : findEvery<Manager>()) {
    if (manager->faction() == faction) manager->ShowLocation();
  }
  return true;
}

// An empty stored name means that his place is unknown, and that answers false as well, so a place
// is hidden only when he is certainly elsewhere.
bool isKnownToBeAwayFrom(std::initializer_list<LocationNameKey> places) {
  const std::string here = Stored::kCurrentLocation.get();
  return !here.empty() && std::ranges::none_of(places, [&](LocationNameKey place) { return textOf(place) == here; });
}

}  // namespace

// Neither branch assigns `instance_` here. Both count on `onCreate` of the new component to set it
// before the last line reads it.
GlobalMapHandle& GlobalMapHandle::Instance() {
  if (instance_) return *instance_;
  if (Object* original = loadTemplate(kTemplate)) {
    instantiate(*original);
  } else {
    createObject("GlobalMapHandle").add<GlobalMapHandle>();
  }
  return *instance_;
}

void GlobalMapHandle::onCreate() {
  // A second handle, for instance one placed in a scene, removes itself and leaves the first in
  // charge.
  if (instance_) return destroy(this);
  instance_ = this;
  keepAcrossScenes(object());
}

void GlobalMapHandle::SetCurrentLocationOnTheMap(std::string_view locationNameKeyString) {
  Stored::kCurrentLocation.set(locationNameKeyString);
}

void GlobalMapHandle::SetCurrentLocationOnTheMap(LocationNameKey locationNameKey) {
  SetCurrentLocationOnTheMap(textOf(locationNameKey));
}

// The first active quest in the journal's order that has a restriction decides. The arguments are
// written only when the answer is false, so callers must not read them after true. Without a
// journal nothing binds him.
bool GlobalMapHandle::CheckRestrictionOfMovementOnTheMapWithQuest(std::string& questID, SceneName& sceneName) const {
  const auto* journal = playerJournal();
  if (!journal) return true;
  for (const QuestRuntime::Quest* quest : journal->quests()) {
    if (quest->state() != QuestRuntime::QuestState::Active) continue;
    for (const MovementRestrictionDueToTheQuest& restriction : MovementRestrictionDueToTheQuestList) {
      if (restriction.QusestID != quest->id) continue;
      questID = quest->id;
      sceneName = restriction.SceneName;
      return false;
    }
  }
  return true;
}

bool GlobalMapHandle::CheckIfTheGlobalMapIsTheCurrentLocation() const {
  return GameManager::Instance && GameManager::Instance->CurrentSceneName == SceneName::MapScene;
}

void GlobalMapHandle::ShowRaiderLocation(RaidFactions faction) {
  MapValues::kCampFaction.set(faction);
  if (!showAtOnce<RaiderCampManager>(faction)) MapValues::kCampIsDue.set(true);
}

void GlobalMapHandle::HideRaiderLocation() {
  // The end is stored before the check for an open map, so the camp is over even when there is
  // nothing on screen to hide.
  MapValues::kCampEnd.set(currentDate() - kAMomentAgo);
  if (!GlobalMap::Instance) return;
  for (const auto* camp : findEvery<RaiderCampManager>()) {
    // A camp stays visible while he is there or while a bag there has time left: a bag that ends
    // 60 seconds from now keeps it, one that ended a second ago does not.
    const bool isNeeded = holdsSurvivor(*camp->Location) || endOfBagAt(*camp->Location) > currentDate();
    if (!isNeeded) hidePlace(*camp->Location);
  }
}

bool GlobalMapHandle::GetAbilityToHideRaiderLocation() const {
  return isKnownToBeAwayFrom({LocationNameKey::RaiderCamp});
}

void GlobalMapHandle::ShowRobberyLocation(RaidFactions faction) {
  MapValues::kCampEnd.set(currentDate() + CampTimeLife);
  MapValues::kRobberyFaction.set(faction);
  MapValues::kBuildingOfRobbery.remove();
  // What an earlier robbery left in the scene's save has to go before the place shows, or the new
  // one would open on the old state.
  LocationSaver::ClearSave(SceneName::TipOffFromRaiders);
  if (!showAtOnce<RobberyLocationManager>(faction)) MapValues::kRobberyIsDue.set(true);
}

void GlobalMapHandle::HideRobberyLocation() {
  MapValues::kRobberyEnd.set(currentDate() - kAMomentAgo);
}

bool GlobalMapHandle::GetAbilityToHideRobberyLocation() const {
  return isKnownToBeAwayFrom({LocationNameKey::SmugglersCache, LocationNameKey::GRA_base});
}

// Keeps one entry for each scene and each quest once within it. Adding "A" for q1 and then for q2
// gives one entry with both quests; adding q2 again changes nothing in the list.
void GlobalMapHandle::AddSceneForCleaning(const std::string& sceneName, const std::string& questID) {
  DataAboutClearingLocations data = GetCleaningLocations();
  bool isListed = false;
  for (ClearingLocationData& entry : data.locationsList) {
    if (entry.sceneName != sceneName) continue;
    isListed = true;
    if (std::ranges::count(entry.questIDs, questID) == 0) entry.questIDs.push_back(questID);
  }
  if (!isListed) data.locationsList.push_back({sceneName, {questID}});
  SaveDataAboutClearingLocations(data);
}

void GlobalMapHandle::RemoveSceneForCleaning(const std::string& sceneName) {
  DataAboutClearingLocations data = GetCleaningLocations();
  auto& list = data.locationsList;
  const auto last = std::ranges::find(list.rbegin(), list.rend(), sceneName, &ClearingLocationData::sceneName);
  if (last == list.rend()) return;
  // A reverse iterator's `base()` points one past its element, hence the step forward first. With
  // the match at index 1 of three, `last.base()` is index 2 and `std::next(last).base()` is index
  // 1, the entry to erase.
  list.erase(std::next(last).base());
  SaveDataAboutClearingLocations(data);
}

// Returns a copy; a change to it is lost unless it goes back through
// `SaveDataAboutClearingLocations`, which writes under the same key.
DataAboutClearingLocations GlobalMapHandle::GetCleaningLocations() const {
  return readRecord(kClearingKey, DataAboutClearingLocations(),
                    [](const std::string& text) { return fromJson<DataAboutClearingLocations>(text); });
}

void GlobalMapHandle::SaveDataAboutClearingLocations(const DataAboutClearingLocations& data) {
  PlayerPrefsExtend::SetString(kClearingKey, toJson(data));
}

}  // namespace GlobalMap
