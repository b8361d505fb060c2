#pragma once

#include <deque>
#include <vector>

#include "engine/core/component.h"
#include "game/core/place_saving/saved.h"

class BaseCharacterController;
class EnemyCharacterController;
class EnemyMovementController;
struct RaidEnemiesSpawner_DataSO;

// Lets in those whom the noise of a raid has called: one at a time, three at most, and out of the survivor's sight.
// They carry nothing. Those who still wait are saved with the location.
class RaidEnemySpawnerBehaviour : public Component, public Saved<RaidEnemiesSpawner_DataSO> {
 public:
  static constexpr int MAX_ENEMIES_COUNT = 3;

  void AddEnemyToSpawn(EnemyMovementController& enemy);  // of a template
  int CurrentCount() const;
  std::size_t waiting() const { return EnemiesQueue.size(); }

  void onEnable() override;
  void onStart() override;
  void onDisable() override;

  std::vector<Ref<Object>> pointsSpawn;
  bool rousesThePlace = true;  // whoever is there already comes for him, too

  FIELDS(pointsSpawn, rousesThePlace)

 protected:
  void write(RaidEnemiesSpawner_DataSO& record) const override;
  void read(const RaidEnemiesSpawner_DataSO& record) override;

 private:
  void StartWait() { start(countThoseAround()); }
  Routine countThoseAround();
  void count(EnemyCharacterController& enemy);
  void OnEnemyDeath(BaseCharacterController* enemy);
  void OnReanimatePlayer();
  void CheckCountAndSpawnIfNeed();
  void CreateEnemy(Object& pattern, Vector3 point);

  std::deque<Ref<Object>> EnemiesQueue;
  std::vector<Ref<EnemyCharacterController>> counted_;
};
