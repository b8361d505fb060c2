#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/locations/location_spawn_settings.h"

class Land;
enum class SceneName : int;

// One filling of a location from a spawn table. Things keep apart from each other, from the survivor and from the mouth
// of a cave, and stand where he can walk.
class LocationGeneration {
 public:
  // Places of interest, resources, boxes and enemies, one of them in each frame. Nothing without a table.
  static Routine fill(Ref<LocationSpawnSettings> table);
  static std::string placedEnemiesKey(SceneName scene);  // how many came there the last time
  static int GetRandomCountInterestPlace();

  explicit LocationGeneration(const LocationSpawnSettings& table) : table_(table) {}

  void SpawnInterestPlaces();
  void findHurdles();
  void SpawnResources();
  void SpawnBoxes();
  void SpawnEnemies();

 private:
  using FreePoints = std::vector<DataSpawnPoint>;

  bool placeEntranceToHerosLoot();
  void placeOfInterest(Object& prefab, const SpawnPoint& point);
  std::vector<Object*> SpawnPrefabs(const SpawnSetting& setting, Object* parent, FreePoints& freePoints);
  Object* placeOne(const SpawnSetting& setting, Object* parent, FreePoints& freePoints);
  std::optional<Vector3> positionOn(const SpawnPoint& point) const;
  float metresFromCompanies(Vector3 spot) const;

  const LocationSpawnSettings& table_;
  std::vector<Vector3> hurdles_;
  std::vector<Vector3> companies_;  // where they stand, once enemies are placed
  std::vector<Vector3> clues_;      // what the story sends him to: nothing that he could gather grows beside it
  const Land* soil_ = nullptr;      // while things are placed that grow
};
