#pragma once

#include <vector>

#include "engine/core/component.h"

class LootGeneratorSettings;
class SpawnPoint;

// A point while a location is being filled.
struct DataSpawnPoint {
  const SpawnPoint* spawnPoint = nullptr;
  int maxRandomCapacity = 0;  // how many things it still takes
  float squareWeight = 1;     // wide points are drawn more often
};

// Where things may appear: on this very spot, or somewhere in a square around it that turns with it.
class SpawnPoint : public Component {
 public:
  bool IsSimple() const { return radius == 0; }
  Vector3 GetRandomPoint() const;
  DataSpawnPoint CreateData() const;

  float radius = 0;          // half the side of the square
  int limitRandomSpawn = 0;  // how many things chance may bring here

  FIELDS(radius, limitRandomSpawn)
};

// One kind of thing in a location, and how many of it.
struct SpawnSetting {
  Ref<Object> prefab;
  Ref<SpawnPoint> centerPoint;  // all of them there, instead of at the points of their category
  int minCount = 1;
  int maxCount = 1;
  bool randomRotation = true;

  FIELDS(prefab, centerPoint, minCount, maxCount, randomRotation)
};

struct EnemySpawnSetting : SpawnSetting {
  bool isForLevel(int level) const { return level >= minLVL && (maxLVL == 0 || level <= maxLVL); }

  int minLVL = 0;
  int maxLVL = 0;                            // 0 for all from the first on
  float searchRange = 0;                     // 0 leaves the enemy's own
  Ref<LootGeneratorSettings> lootGenerator;  // in place of its own

  FIELDS(minLVL, maxLVL, searchRange, lootGenerator)
};

struct BoxSpawnSetting : SpawnSetting {
  Ref<LootGeneratorSettings> lootGenerator;

  FIELDS(lootGenerator)
};

// What a location is filled with when it is new. It stands on a template, with its points below it.
class LocationSpawnSettings : public Component {
 public:
  static Vector3 RotateVectorY(Vector3 v, float angle);

  std::vector<SpawnSetting> settingsInterestsPlaces;
  std::vector<Ref<SpawnPoint>> pointsInterestsPlaces;
  std::vector<EnemySpawnSetting> settingsEnemy;
  std::vector<Ref<SpawnPoint>> pointsEnemies;
  std::vector<SpawnSetting> settingsResources;
  std::vector<Ref<SpawnPoint>> pointsResources;
  std::vector<BoxSpawnSetting> settingsBoxes;
  std::vector<Ref<SpawnPoint>> pointsBoxes;

  FIELDS(settingsInterestsPlaces, pointsInterestsPlaces, settingsEnemy, pointsEnemies, settingsResources,
         pointsResources, settingsBoxes, pointsBoxes)
};
