#include "game/tutorials/level_starting_tutorial.h"

#include <algorithm>

#include "engine/text/numbers.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/core/if_present.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/stored_value.h"
#include "game/inventory/inventory_manager.h"
#include "game/services/game_analitics_manager.h"
#include "game/tutorials/tutorial_inventory_hints.h"
#include "game/ui/hud/status.h"

REGISTER(LevelStartingTutorial)

namespace {

using State = BaseMovementController::CharacterState;

constexpr float kNearEnemy = 6.5f;

constexpr StoredValues<int> kSteps{"StepStatusNames_"};
constexpr StoredValue<bool> kFirstStart{"FirstStartStatus", true};
constexpr StoredValue<int> kKilled{"killedZomby"};

void report(const char* step) {
  if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->Tutorial(step, "");
}

bool isStriking() {
  const PlayerMovementController* legs = PlayerMovementController::Instance;
  return legs && legs->State == State::Attacking;
}

}  // namespace

void LevelStartingTutorial::onEnable() {
  if (!Instance) Instance = this;
}

void LevelStartingTutorial::onStart() {
  BagTutorial::onStart();
  Status::ControlUsed.add(this, &LevelStartingTutorial::controlUsed);
  EnemyCharacterController::AnyDied.add(this, &LevelStartingTutorial::enemyDied);
  if (kFirstStart.get()) beginFirstVisit();
}

void LevelStartingTutorial::onDestroy() {
  AllCanvasArrowOff();
}

void LevelStartingTutorial::beginFirstVisit() {
  if (Status::Instance) showHint(Status::Instance->JoysticTutorial);
  report("start");
}

void LevelStartingTutorial::onFrame() {
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  const PlayerMovementController* legs = PlayerMovementController::Instance;
  if (!hero || !legs) return;
  if (hero->enemyTargetCharacterController) DistanceToEnemy(hero->enemyTargetCharacterController->DistanceToPlayer);
  if (legs->movementVector() == Vector3{}) return;
  isAttackPressed_ = false;
  if (kFirstStart.get()) takeFirstStep();
}

void LevelStartingTutorial::takeFirstStep() {
  AllCanvasArrowOff();
  kFirstStart.set(false);
  report("second room");
}

int LevelStartingTutorial::GetValueStep(const std::string& elm) const {
  return std::ranges::count(stepsNames, elm) ? kSteps.get(elm) : kDone;
}

void LevelStartingTutorial::SetValueToStep(const std::string& elm, int value) const {
  if (std::ranges::count(stepsNames, elm)) kSteps.set(elm, value);
}

void LevelStartingTutorial::finish(uint32_t itemId) {
  SetValueToStep(toText(itemId), kDone);
  clearHints();
}

void LevelStartingTutorial::showHint(Object* hint) {
  if (hint_ == hint) return;
  AllCanvasArrowOff();
  hint_ = hint;
  setShown(hint, true);
}

void LevelStartingTutorial::AllCanvasArrowOff() {
  setShown(hint_.get(), false);
  hint_ = nullptr;
}

void LevelStartingTutorial::DistanceToEnemy(float dist) {
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  const Status* hud = Status::Instance;
  if (!hero || !hud) return;
  isEnemyNear = dist < kNearEnemy;
  const bool isAboutEnemies = hint_ && (hint_ == hud->SneakTutorial || hint_ == hud->AttackTutorial);
  if (!isEnemyNear && isAboutEnemies) AllCanvasArrowOff();
  if (!isEnemyNear || isAttackPressed_ || isStriking()) return;
  if (hero->HuntingEnemiesCount > 0) {
    if (isAttackArea) showHint(hud->AttackTutorial);
  } else if (toShowSneakHint && !isSneakPressed_) {
    showHint(hud->SneakTutorial);
  }
}

void LevelStartingTutorial::controlUsed(HudControl control) {
  AllCanvasArrowOff();
  if (control == HudControl::Attack) {
    isSneakPressed_ = false;
    isAttackPressed_ = true;
  } else if (control == HudControl::Sneak) {
    isSneakPressed_ = isHeroSneaking();
    if (isSneakPressed_ && isEnemyNear && !isStriking() && Status::Instance) showHint(Status::Instance->AttackTutorial);
  }
}

void LevelStartingTutorial::enemyDied(EnemyCharacterController& enemy) {
  AllCanvasArrowOff();
  isEnemyNear = false;
  kKilled.set(kKilled.get() + 1);
  if (enemy.object().name().starts_with(stealsMob)) tellQuests(this, stealsMob);
}

InventoryItemBase* LevelStartingTutorial::nextLesson() const {
  for (InventoryItemBase* item : InventoryManager::GetItemInventory()) {
    if (GetValueStep(toText(item->ID())) != kDone) return item;
  }
  return nullptr;
}

void LevelStartingTutorial::pointAtLesson() {
  const InventoryItemBase* item = nextLesson();
  if (item && tutorialInventoryHints) tutorialInventoryHints->SetChoseItemHintToCell(static_cast<int>(item->index));
}

void LevelStartingTutorial::bagShown() {
  clearHints();
  if (nextLesson()) SetValueToStep(onBag, kDone);
  if (isChestFull()) {
    if (tutorialInventoryHints) tutorialInventoryHints->SetHintTakeAllON();
  } else {
    pointAtLesson();
  }
}

void LevelStartingTutorial::bagHidden() {
  clearHints();
  tellQuests(this, "TutorialBagClosed");
  const InventoryItemBase* item = nextLesson();
  if (!item) return;
  SetValueToStep(toText(item->ID()), kBegun);
  if (GetValueStep(onBag) != kOpen) return;
  if (Status::Instance) showHint(Status::Instance->BagTutorial);
  SetValueToStep(onBag, kBegun);
}

void LevelStartingTutorial::ClickOnItem(uint32_t ID) {
  clearHints();
  remember(nullptr);
  if (GetValueStep(toText(ID)) == kDone) return;
  remember(InventoryManager::Find(ID, false));
  SetValueToStep(toText(ID), kBegun);
  if (tutorialInventoryHints) tutorialInventoryHints->SetHintUseON();
}

void LevelStartingTutorial::ClickOnUse() {
  if (const auto used = takeChosen()) finish(static_cast<uint32_t>(*used));
}

void LevelStartingTutorial::OnDraggedItem(InventoryItemBase* item, const Framework::Inventory::UI::UIDragModel&) {
  clearHints();
  if (item && GetValueStep(toText(item->ID())) == kOpen) pointAtLesson();
}
