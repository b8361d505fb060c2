#pragma once

#include "engine/core/component.h"
#include "game/locations/spawners/wave_spawn_settings.h"
#include "quest_runtime/messages.h"

class BaseCharacterController;
class EnemyCharacterController;

// Puts a wave of enemies into a location when a quest asks for it, and tells the quest when they are dead:
// "<QuestName>:WaveEnd". Those who outlive a visit come back with the location, and are found again by the quest's
// name.
class WaveSpawner : public Component, public QuestRuntime::MessageListener {
 public:
  virtual void StartWave() = 0;
  virtual void OnDeadWaveEnemy(BaseCharacterController* controller) = 0;
  void OnPlayerReanimation();
  void OnMessage(const QuestRuntime::Message& message) override;

  void onCreate() override { onEnable(); }
  void onEnable() override;
  void onDisable() override { QuestRuntime::unlisten(this); }

  std::string QuestName;
  std::string QuestMessage;  // starts a wave
  bool generateLoot = false;
  bool hunting = true;  // they go for the survivor at once
  Ref<Object> EnemyContainer;
  std::vector<::WaveSpawnSettings> WaveSpawnSettings;
  std::vector<Ref<Object>> SpawnPoints;
  float SpawnStep = 0.3f;  // seconds from one to the next

  FIELDS(QuestName, QuestMessage, generateLoot, hunting, EnemyContainer, WaveSpawnSettings, SpawnPoints, SpawnStep)
  OPERATIONS(StartWave)

 protected:
  static constexpr float kReachToGround = 3;

  void enlist(EnemyCharacterController& enemy);  // its death counts from now on
  void sendHunting(EnemyCharacterController& enemy) const;
  // Those of this quest that the location has brought back.
  std::vector<EnemyCharacterController*> restoredEnemies() const;
  static void logEntry(const WaveEnemySettings& entry);
  std::string endMessage() const { return QuestName + ":WaveEnd"; }

  int spawnedCount = 0;
  std::vector<Ref<EnemyCharacterController>> questEnemy;  // who take up the hunt again when the survivor gets up
};
