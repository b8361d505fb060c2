#pragma once

#include <vector>

#include "engine/core/reflection.h"
#include "game/global_map/places/location_keys.h"

// The wish that a place of an event should appear. Times are those of `currentDate`.
struct SpawnLocationInfo {
  static constexpr int kForEver = -1;  // a lifetime that only the cargo ship can have

  GlobalMap::DifficultyLevels difficulty = GlobalMap::DifficultyLevels::None;
  GlobalMap::LocationNameKey locationName = GlobalMap::LocationNameKey::None;
  int spawnTime = 0;
  int locationLifetime = 0;

  FIELDS(difficulty, locationName, spawnTime, locationLifetime)
};

struct SpawnLocationsList {
  std::vector<SpawnLocationInfo> locationsList;

  FIELDS(locationsList)
};

// Such wishes wait in the saved game until the map is open. They can be made from any scene.
class DynamicLocationsSpawnList {
 public:
  static void AddLocationToList(GlobalMap::LocationNameKey locationName, int spawnTime,
                                GlobalMap::DifficultyLevels difficulty);
  static void AddLocationToList(GlobalMap::LocationNameKey locationName, int spawnTime, int lifetime);
  static SpawnLocationsList GetLocationsForSpawn();
  static void ClearListOfLocations();
};

namespace GlobalMap::SaveSystem {

struct DynamicLocationData {
  int deathTime = 0;
  DifficultyLevels difficulty = DifficultyLevels::None;
  LocationNameKey locationName = LocationNameKey::None;

  FIELDS(deathTime, difficulty, locationName)
};

// The places of events that have appeared. One place can stand in it more than once.
struct DynamicLocationsSave {
  void AddLocation(const DynamicLocationData& locationData) { locations.push_back(locationData); }
  bool RemoveLocation(LocationNameKey deletedLocationNameKey);  // its last entry; whether it had one
  int endOf(LocationNameKey name) const;                        // the latest of its entries; 0 without any

  std::vector<DynamicLocationData> locations;

  FIELDS(locations)
  REQUIRED(locations)
};

// Every read is a fresh copy.
class GlobalMapSaver {
 public:
  static DynamicLocationsSave GetSave();
  static void SaveData(const DynamicLocationsSave& data);
};

}  // namespace GlobalMap::SaveSystem
