#include "engine/content/json_records.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "game/characters/enemies/dismember_enemy_controller.h"
#include "game/characters/enemies/dissolve_enemy_helper.h"
#include "game/characters/enemies/enemy_audio_controller.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/enemies/enemy_looks.h"
#include "game/characters/enemies/enemy_movement_controller.h"
#include "game/core/if_present.h"
#include "game/core/place_saving/location_data.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/world/boxes/box_trigger.h"

void EnemyCharacterController::describe(Enemy_LocationDataSO& record, const std::vector<SaveItem>& lootItems) {
  if (iSO) {
    record.ID = iSO->ID();
    record.namePrefab = iSO->namePrefab;
  }
  record.questName = QuestName;
  record.position = isDie || StartPosition == Vector3() ? object().position() : StartPosition;
  record.rotation = object().rotation();
  record.searchRange = movementController ? movementController->SearchRange : 0;
  record.health = Health;
  record.takenDamageFromHit = TakenDamageFromHit;
  record.questEnemy = QuestEnemy;
  record.classificationList = Classifications;
  record.showClassificationCount = ShowingClassificationsCount;
  record.lootItems = lootItems;
}

std::optional<std::string> EnemyCharacterController::CreateSaveState(const std::vector<SaveItem>& lootItems) {
  if (Health < 1 && lootItems.empty()) return std::nullopt;
  Enemy_LocationDataSO record;
  describe(record, lootItems);
  return toJson(record);
}

void EnemyCharacterController::Save() {
  if (startUpdateHealth) logError("Was called saving before init health count");
  const std::vector<SaveItem> lootItems = GetLootItems();
  if (iSO) iSO->SetSavedState(CreateSaveState(lootItems));
  if (isDie && lootItems.empty()) dissolveIfEmpty();
}

// Not under the hands of the survivor who is searching him.
void EnemyCharacterController::dissolveIfEmpty() {
  if (boxTrigger && boxTrigger->isOpen()) return;
  if (auto* dissolving = object().find<DissolveEnemyHelper>()) dissolving->Dissolve();
  setShown(LootContainer, false);
}

void EnemyCharacterController::Remove() {
  if (iSO) iSO->RemoveSavedState();
}

void EnemyCharacterController::Load(const std::string& jsonData) {
  if (jsonData.empty()) return destroy(&object());
  const auto record = fromJson<Enemy_LocationDataSO>(jsonData);
  SetHealth(std::max(record.health, 0));
  StartPosition = record.position;
  object().setPosition(record.position);
  object().setRotation(record.rotation);
  TakenDamageFromHit = record.takenDamageFromHit;
  QuestEnemy = record.questEnemy;
  QuestName = record.questName;
  if (!record.classificationList.empty()) Classifications = record.classificationList;
  if (record.showClassificationCount >= 0) ShowingClassificationsCount = record.showClassificationCount;
  if (movementController && record.searchRange != 0) movementController->SearchRange = record.searchRange;
  fillLoot(record.lootItems);

  if (Health < 1) return ActivateHowLootContainer();
  if (dismemberController) dismemberController->DismemberPartsFromLoot(TakenDamageFromHit, StartHealth);
}

void EnemyCharacterController::ActivateHowLootContainer() {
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
