/*
 * Ties a wave of enemies to its quest through QuestName. A matching quest message calls StartWave,
 * which derived classes supply. enlist marks an enemy with the quest's name and routes its death
 * to OnDeadWaveEnemy, and the same mark lets restoredEnemies pick it out of the location's
 * characters later.
 */
#include "game/locations/spawners/wave_spawner.h"

#include "engine/core/log.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/enemies/enemy_movement_controller.h"
#include "game/locations/location_settings.h"
#include "game/locations/loot_generator_settings.h"

REGISTER(WaveSpawner)

void WaveSpawner::onEnable() {
  if (!QuestMessage.empty()) QuestRuntime::listen(this, QuestMessage);
}

void WaveSpawner::OnMessage(const QuestRuntime::Message& message) {
  if (message.text == QuestMessage) StartWave();
}

void WaveSpawner::enlist(EnemyCharacterController& enemy) {
  // Removed first, so that an enemy enlisted twice still reports its death once.
  enemy.OnDeath.remove(this);
  enemy.OnDeath.add(this, &WaveSpawner::OnDeadWaveEnemy);
  enemy.QuestEnemy = true;
  enemy.QuestName = QuestName;
}

void WaveSpawner::sendHunting(EnemyCharacterController& enemy) const {
  if (hunting && enemy.movementController) enemy.movementController->HeroSpotted();
}

void WaveSpawner::OnPlayerReanimation() {
  for (EnemyCharacterController* enemy : questEnemy) {
    // References may have become empty, and an enemy marked for another quest is left alone.
    if (enemy && enemy->QuestName == QuestName) sendHunting(*enemy);
  }
}

std::vector<EnemyCharacterController*> WaveSpawner::restoredEnemies() const {
  std::vector<EnemyCharacterController*> found;
  // Without location settings the list is simply empty.
  if (!LocationSettings::Instance) return found;
  for (BaseCharacterController* character : LocationSettings::Instance->EnemyBaseControllers) {
    auto* enemy = dynamic_cast<EnemyCharacterController*>(character);
    if (enemy && enemy->QuestEnemy && enemy->QuestName == QuestName) found.push_back(enemy);
  }
  return found;
}

void WaveSpawner::logEntry(const WaveEnemySettings& entry) {
  if (entry.Enemy) logInfo("{}_+_{}", entry.Enemy->name(), entry.Count);
}
