#pragma once

#include <vector>

#include "engine/core/component.h"
#include "game/core/names/tier.h"
#include "quest_runtime/messages.h"

struct SpawnEnemyPrefab {
  Ref<Object> Prefab;
  Tier tier = Tier::None;

  FIELDS(Prefab, tier)
};

// Sends a mini-boss after a survivor who lingers where he gathers, and the next one a while after its death. The
// location's save keeps the countdown.
class ResourceLocationMiniBossSpawner : public Component, public QuestRuntime::MessageListener {
 public:
  static bool isAnyUponHero();  // one who has come for him by himself
  void turnBackUnseen();        // the others of them, when a fight begins that is not theirs

  void ResetBossSpawnTimer(float newTime);
  void SpawnMiniBoss(const std::string& questID);
  void OnMessage(const QuestRuntime::Message& message) override;

  void onEnable() override;
  void onDisable() override { QuestRuntime::unlisten(this); }
  void onStart() override { start(InitStart()); }

  std::vector<SpawnEnemyPrefab> MiniBossPrefabList;
  std::vector<SpawnEnemyPrefab> FastMiniBossPrefabList;  // for the fifth, and every fourth after it
  float LocationRadius = 40;                             // how far out he comes where there are no spawn points
  std::vector<Ref<Object>> spawnPoint;
  float TimeFirstSpawn = 240;
  float TimeNextSpawn = 120;

  FIELDS(MiniBossPrefabList, FastMiniBossPrefabList, LocationRadius, spawnPoint, TimeFirstSpawn, TimeNextSpawn)
  OPERATIONS(ResetBossSpawnTimer, SpawnMiniBoss)

 private:
  Routine InitStart();
  Routine BossSpawnTimer(float time);
  Routine BossSpawnRoutine();
  void countDown(float seconds);
  Vector3 placeAwayFrom(Vector3 hero) const;

  RoutineHandle bossSpawnTimer;
  bool hasCounted_ = false;
};

// Where the survivor has won a defence, a mini-boss may wait for him when he comes back. There is only one.
class EventLocationMiniBossSpawner : public Component {
 public:
  void onStart() override;

  std::vector<Ref<Object>> MiniBossPrefabsByTier;  // for the first three tiers
  Ref<Object> BossSpawnPosition;

  FIELDS(MiniBossPrefabsByTier, BossSpawnPosition)
};
