#pragma once

#include <string>
#include <vector>

#include "engine/core/reflection.h"
#include "game/core/names/difficulty_type.h"

// One kind of enemy that comes through a portal.
struct SpawnSettings {
  Ref<::Object> Object;  // its name finds the enemy where `path` is empty
  std::string path;
  int enemyCountMin = 0;
  int enemyCountMax = 0;
  float radius = 0;
  std::string Type;  // the folder of the enemy, and the object that gathers those who came
  Ref<::Object> parent;
  float coeffScale = 0;  // up to how much larger than usual
  bool randomRotate = false;
  float SearchRange = 8;

  FIELDS(Object, path, enemyCountMin, enemyCountMax, radius, Type, parent, coeffScale, randomRotate, SearchRange)
};

struct SpawnSettingsDifficulty {
  DifficultyType difficulty = DifficultyType::Easy;
  std::vector<SpawnSettings> spawnSettingsArray;
  Ref<Object> PointSpawnHero;

  FIELDS(difficulty, spawnSettingsArray, PointSpawnHero)
};

// One kind of enemy that appears at free points of a location.
struct BotPrefab {
  DifficultyType difficulty = DifficultyType::Easy;
  Ref<Object> prefab;
  int levelMin = 0;
  int levelMax = 0;
  float spawnDelay = 0;  // seconds

  FIELDS(difficulty, prefab, levelMin, levelMax, spawnDelay)
};

struct PosPoint {
  Vector3 pos;
  float distance = 0;  // to the survivor
};
