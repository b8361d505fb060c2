/*
 * Keeps two lists in the saved game as JSON text: the wishes for places that should appear, and
 * the places that have. Each is read whole, changed as a copy and written back whole. Adding a
 * wish does all of that at once, while a caller who adds or removes an entry in a
 * DynamicLocationsSave must pass it to SaveData, or the change is lost.
 */
#include "game/global_map/timed/dynamic_locations_save.h"

#include <algorithm>

#include "engine/content/json_records.h"
#include "game/core/saving/stored_record.h"
#include "game/global_map/timed/dynamic_location_controller.h"

namespace {

constexpr const char* kWishesKey = "GlobalMap_SpawnLocationsList";
constexpr const char* kPlacesKey = "DynamicLocationsSave";

// Doesn't look for an earlier wish for the same place, so two of them both wait, in the order they
// were made.
void addWish(const SpawnLocationInfo& wish) {
  SpawnLocationsList list = DynamicLocationsSpawnList::GetLocationsForSpawn();
  list.locationsList.push_back(wish);
  PlayerPrefsExtend::SetString(kWishesKey, toJson(list));
}

}  // namespace

void DynamicLocationsSpawnList::AddLocationToList(GlobalMap::LocationNameKey locationName, int spawnTime,
                                                  GlobalMap::DifficultyLevels difficulty) {
  addWish({difficulty, locationName, spawnTime, DynamicLocationController::LocationLifetime});
}

void DynamicLocationsSpawnList::AddLocationToList(GlobalMap::LocationNameKey locationName, int spawnTime,
                                                  int lifetime) {
  addWish({GlobalMap::DifficultyLevels::None, locationName, spawnTime, lifetime});
}

SpawnLocationsList DynamicLocationsSpawnList::GetLocationsForSpawn() {
  return readRecord(kWishesKey, SpawnLocationsList(), &fromJson<SpawnLocationsList>);
}

void DynamicLocationsSpawnList::ClearListOfLocations() {
  PlayerPrefsExtend::DeleteKey(kWishesKey);
}

namespace GlobalMap::SaveSystem {

bool DynamicLocationsSave::RemoveLocation(LocationNameKey deletedLocationNameKey) {
  // Searches from the back: of the entries A, B, A the second A goes and the first stays.
  const auto last = std::ranges::find(locations.rbegin(), locations.rend(), deletedLocationNameKey,
                                      &DynamicLocationData::locationName);
  if (last == locations.rend()) return false;
  // The base of a reverse iterator lies one past its element, hence the step before it. With the
  // match at index 2, last.base() is index 3 and this erases index 2.
  locations.erase(std::next(last).base());
  return true;
}

int DynamicLocationsSave::endOf(LocationNameKey name) const {
  int end = 0;
  // The entries are in no order of time, so all are compared: ends of 500 and 300 give 500.
  for (const DynamicLocationData& entry : locations) {
    if (entry.locationName == name) end = std::max(end, entry.deathTime);
  }
  return end;
}

DynamicLocationsSave GlobalMapSaver::GetSave() {
  return readRecord(kPlacesKey, DynamicLocationsSave(), &fromJson<DynamicLocationsSave>);
}

void GlobalMapSaver::SaveData(const DynamicLocationsSave& data) {
  PlayerPrefsExtend::SetString(kPlacesKey, toJson(data));
}

}  // namespace GlobalMap::SaveSystem
