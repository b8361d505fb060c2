/*
 * Stores an enemy in his location's record and restores him from it. Lost limbs are not stored as
 * such: read() has them cut off again from TakenDamageFromHit and StartHealth. The restored health
 * decides the rest, since an enemy without any goes through ActivateHowLootContainer() and comes
 * back as a body.
 */
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "game/characters/enemies/dismember_enemy_controller.h"
#include "game/characters/enemies/enemy_audio_controller.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/enemies/enemy_looks.h"
#include "game/characters/enemies/enemy_movement_controller.h"
#include "game/core/place_saving/saved_record.h"

void EnemyCharacterController::Save() {
  if (startUpdateHealth) logError("Was called saving before init health count");
  LootCharacterController::Save();
}

void EnemyCharacterController::write(Enemy_LocationDataSO& record) const {
  record.questName = QuestName;
  // A StartPosition of zero counts as unset. For such an enemy, and for a dead one, the position
  // already in the record stays.
  if (!isDie && StartPosition != Vector3()) record.position = StartPosition;
  record.searchRange = movementController ? movementController->SearchRange : 0;
  record.health = Health;
  record.takenDamageFromHit = TakenDamageFromHit;
  record.questEnemy = QuestEnemy;
  record.classificationList = Classifications;
  record.showClassificationCount = ShowingClassificationsCount;
  record.lootItems = GetLootItems();
}

void EnemyCharacterController::read(const Enemy_LocationDataSO& record) {
  SetHealth(std::max(record.health, 0));
  if (walks()) StartPosition = record.position;
  TakenDamageFromHit = record.takenDamageFromHit;
  QuestEnemy = record.questEnemy;
  QuestName = record.questName;
  // An empty list, a negative count or a search range of 0 means that the record has nothing to
  // say, and the enemy keeps his own value.
  if (!record.classificationList.empty()) Classifications = record.classificationList;
  if (record.showClassificationCount >= 0) ShowingClassificationsCount = record.showClassificationCount;
  if (movementController && record.searchRange != 0) movementController->SearchRange = record.searchRange;
  fillLoot(record.lootItems);

  // A body has its limbs taken off in there, so the line below serves the living alone.
  if (Health < 1) return ActivateHowLootContainer();
  if (dismemberController) dismemberController->DismemberPartsFromLoot(TakenDamageFromHit, StartHealth);
}

void EnemyCharacterController::ActivateHowLootContainer() {
  // The flag is set directly instead of through beginDeath(), so loading a corpse gives no
  // experience, owes no news and plays no death sound a second time.
  isDie = true;
  if (dismemberController) {
    dismemberController->DismemberPartsFromLoot(TakenDamageFromHit, StartHealth);
    dismemberController->DismemberPartsActiveOnDie();
  }
  becomeBody();
  stopBeingThrownAt();
  destroy(enemyAudioController);
  destroy(object().find<RandomEnemyMaterial>());
}
