/*
 * Keeps the scenes that are not yet cleared as one XML list in the player's preferences. Nothing
 * is held in memory: each question reads the stored list anew, and each change writes the whole
 * list back. That list also decides which location saves survive a move, and the lookups at the
 * end search those saves for an object by its prefab name.
 */
#include <algorithm>

#include "engine/content/json_records.h"
#include "game/core/game_clock.h"
#include "game/core/place_saving/location_data.h"
#include "game/core/saving/stored_record.h"
#include "game/core/saving/xml_helper.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/location_manager.h"
#include "game/locations/save/location_saver.h"

namespace {

constexpr const char* kUnclearedKey = "UnclearedScene";

// An entry counts while it has no expiry or the expiry is not yet past: with the date at 500, a
// timeExpired of 0 or 500 counts and 499 does not.
bool holds(const Dictionary<int, std::string>& states, const std::string& namePrefab) {
  return std::any_of(states.begin(), states.end(), [&](const auto& entry) {
    try {
      const auto record = fromJson<Box_LocationDataSO>(entry.second);
      return record.namePrefab == namePrefab && (record.timeExpired <= 0 || record.timeExpired >= currentDate());
    } catch (const RecordError&) {
      return false;  // it is dealt with when the location is entered
    }
  });
}

}  // namespace

std::vector<SceneName> LocationManager::LoadUnclearedScenes() {
  return readRecord(kUnclearedKey, std::vector<SceneName>(), XMLHelper::Deserialize<std::vector<SceneName>>);
}

void LocationManager::SaveUnclearedScenes(const std::vector<SceneName>& list) {
  PlayerPrefsExtend::SetString(kUnclearedKey, XMLHelper::Serialize(list));
}

void LocationManager::SetSceneUnCleared(SceneName sceneName) {
  // Keeps a scene from entering the list twice.
  if (CheckSceneUncleared(sceneName)) return;
  auto list = LoadUnclearedScenes();
  list.push_back(sceneName);
  SaveUnclearedScenes(list);
}

void LocationManager::SetSceneCleared(SceneName sceneName) {
  auto list = LoadUnclearedScenes();
  // The list is written back only if something was taken out of it.
  if (std::erase(list, sceneName) > 0) SaveUnclearedScenes(list);
}

void LocationManager::RemoveAllSceneUnCleared() {
  SaveUnclearedScenes({});
}

bool LocationManager::CheckSceneUncleared(SceneName sceneName) {
  return std::ranges::count(LoadUnclearedScenes(), sceneName) > 0;
}

void LocationManager::ClearLocationDynamicSave() {
  GlobalSettingsLocations::Init();
  if (!GlobalSettingsLocations::Instance) return;
  for (const SettingLocation& setting : GlobalSettingsLocations::Instance->locationsAfterMoving) {
    // A scene still on the uncleared list keeps its save.
    if (!CheckSceneUncleared(setting.nameScene)) PlayerPrefsExtend::DeleteKey(setting.GetKeyPP());
  }
}

bool LocationManager::IsSaveOf(SceneName sceneName) {
  const SettingLocation* setting = GlobalSettingsLocations::settingOf(sceneName);
  return setting && PlayerPrefsExtend::HasKey(setting->GetKeyPP());
}

bool LocationManager::CheckNamePrefabInSave(const std::string& namePrefab, SceneName sceneName,
                                            const std::string& neighbour) {
  const SettingLocation* setting = GlobalSettingsLocations::settingOf(sceneName);
  if (!setting) return false;
  LocationSaverNonRemoveObjects kept;
  kept.keySavingPP = setting->GetKeyNonRemoveObjectsPP(neighbour);
  // The objects that can't be removed have their own save under another key, so both are searched,
  // and a match here spares loading the second.
  if (kept.Load() && holds(kept.nonRemovableObjects, namePrefab)) return true;
  LocationSaver location;
  location.keySavingPP = setting->GetKeyPP(neighbour);
  return location.Load() && holds(location.dynamicObjects, namePrefab);
}
