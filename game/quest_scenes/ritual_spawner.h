#pragma once

#include "game/locations/spawners/wave_spawner.h"

// Who comes to a ritual while the survivor is below a certain level.
struct SpawnEntry {
  Ref<Object> Template;
  int tier = 0;
  int HeroLVL = 0;

  FIELDS(Template, tier, HeroLVL)
};

// A ritual that calls the dead. While its node is active somebody new comes every few seconds, but never more than so
// many at a time; once it is true, the smoke goes out.
class QuestRottenPrayers3Controller : public WaveSpawner {
 public:
  void StartSpawn();
  void StopSpawn();
  void EffectsState(bool state);
  void FindCultists();
  // Shows the ritual from afar, and comes back to the survivor.
  void ZoomCamera();
  // The last entry for a level above his; none when he has outgrown them all.
  Object* GetCurrentTemplate() const;

  void StartWave() override { StartSpawn(); }
  void OnDeadWaveEnemy(BaseCharacterController*) override {}
  void onStart() override { start(call()); }

  std::string QuestID;
  std::string Node = "KilledAll";
  Ref<Object> KadavrSpawnPosition;
  Ref<Object> Effects;
  std::vector<SpawnEntry> SpawnEntryArray;
  int countSpawn = 2;
  float delay = 5;
  float delayZoomCamera = 3;

  FIELDS(QuestID, Node, KadavrSpawnPosition, Effects, SpawnEntryArray, countSpawn, delay, delayZoomCamera)
  OPERATIONS(StartSpawn, StopSpawn, EffectsState, FindCultists, ZoomCamera)

 private:
  Routine call();
  bool checkNode();
  void spawnOne();

  bool startSpawn = false;
};
