#pragma once

#include <vector>

#include "engine/core/reflection.h"
#include "game/core/names/classification.h"
#include "game/core/names/tier.h"

class LootGeneratorSettings;

// One kind of enemy in a wave: how many come, what quests count them as, and what they carry.
struct WaveEnemySettings {
  Ref<Object> Enemy;
  bool AddClassificators = false;  // to the enemy's own classes; else in their place
  std::vector<Classification> BeingClassificators;
  int ShowingClassificatorCount = 0;
  Ref<LootGeneratorSettings> LootReplace;
  int Count = 0;
  bool ShowLootQuestmark = false;

  FIELDS(Enemy, AddClassificators, BeingClassificators, ShowingClassificatorCount, LootReplace, Count,
         ShowLootQuestmark)
};

// The wave that a survivor of some level or tier meets.
struct WaveSpawnSettings {
  int HeroLevel = 0;
  Tier WaveTier = Tier::None;
  std::vector<WaveEnemySettings> EnemySettings;

  FIELDS(HeroLevel, WaveTier, EnemySettings)
};
