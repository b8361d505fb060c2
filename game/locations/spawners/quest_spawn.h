#pragma once

#include "game/locations/spawners/wave_spawner.h"

// The wave of the survivor's level, all at once or step by step. It counts its living down, and tells of its end at
// once.
class QuestSpawn : public WaveSpawner {
 public:
  void StartWave() override;
  // The first for a level above his, else the last.
  static ::WaveSpawnSettings LevelBaseSpawn(const std::vector<::WaveSpawnSettings>& waveSpawnSettings);
  void SpawnEnemy(const ::WaveSpawnSettings& waveSpawnSetting);
  Routine SpawnWithStep(::WaveSpawnSettings waveSpawnSetting);
  void OnDeadWaveEnemy(BaseCharacterController* controller) override;

  void onStart() override;

  bool InstaSpawn = false;

  FIELDS(InstaSpawn)

 protected:
  Routine spawnOneByOne(::WaveSpawnSettings wave);  // at once
  virtual const Object* placeOfNext() const;        // any of the spawn points

 private:
  void place(Object* pattern, float reach, LootGeneratorSettings* loot);
  Routine findRestored();
};
