#pragma once

#include <vector>

#include "engine/content/asset.h"
#include "game/core/names/raid_factions.h"
#include "game/core/names/tier.h"
#include "game/core/records/noise_wave_data.h"

struct EnemiesData {
  int minCount = 0;
  int maxCount = 0;
  Ref<EnemyMovementController> enemy;  // of a template

  FIELDS(minCount, maxCount, enemy)
};

struct WaveEnemyInfo {
  int count = 0;
  Ref<EnemyMovementController> enemy;
};

// One wave: which enemies come, and about how many of each.
class WaveEnemiesData : public Asset {
 public:
  std::vector<WaveEnemyInfo> GetWaveData() const;

  std::vector<EnemiesData> Enemies;

  FIELDS(Enemies)
};

// The waves among which one is drawn for a survivor of that tier.
struct WavesOnTier {
  ::Tier Tier = ::Tier::None;
  std::vector<Ref<WaveEnemiesData>> waves;

  FIELDS(Tier, waves)
};

struct AllWavesAreFaction {
  RaidFactions RaidFaction = RaidFactions::None;
  std::vector<WavesOnTier> FirstWave, secondFirstWave, thirdWave, fourthWave;

  FIELDS(RaidFaction, FirstWave, secondFirstWave, thirdWave, fourthWave)
};

// Who comes when a raid gets loud: four waves for each faction.
class NoizeWavesManager : public Component {
 public:
  std::vector<Noise::WaveData> GetWaves(RaidFactions currentFaction, Tier tier) const;

  std::vector<AllWavesAreFaction> Waves;

  FIELDS(Waves)
};
