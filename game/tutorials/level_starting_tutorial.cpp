/*
 * Offers the opening lessons and, once they are accepted, steers them through hints over the HUD
 * and in the item windows. A stored or fresh answer leads either to teach, which subscribes to
 * controls, enemy deaths and chests, or to the removal of the object. After that onFrame polls
 * walking and enemy distance, while events report the rest. HUD hints go through showHint and
 * AllCanvasArrowOff, which share hint_ and the spotlight, so one replaces another. Progress is
 * kept in stored steps, and isTeaching_ must be set before a HUD hint can appear.
 */
#include "game/tutorials/level_starting_tutorial.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/core/scene.h"
#include "engine/text/numbers.h"
#include "engine/widgets/controls/control.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/core/capped_sum.h"
#include "game/core/if_present.h"
#include "game/core/interaction/interaction_object.h"
#include "game/core/interaction/trigger_base.h"
#include "game/core/names/quest_names.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/stored_value.h"
#include "game/inventory/inventory_manager.h"
#include "game/quests/quest_helpers.h"
#include "game/quests/quest_values.h"
#include "game/quests/windows/quest_herald.h"
#include "game/services/game_analitics_manager.h"
#include "game/tutorials/tutorial_inventory_hints.h"
#include "game/ui/hud/status.h"
#include "game/world/boxes/box_trigger.h"

REGISTER(LevelStartingTutorial)

namespace {

using Framework::General::TriggerRangeHandler;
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
  // onDisable clears isTeaching_ and brings the auto button back, so enabling him again has to set
  // both anew.
  if (isInitialized) takeOver();  // he was away between two steps of the story
}

void LevelStartingTutorial::onStart() {
  if (Stored::kFlagTrainingNeed.exists()) return Stored::kFlagTrainingNeed.get() ? teach() : leaveHimAlone();
  // Listening starts before the question is put, so no answer can come too early.
  QuestRuntime::listen(this, QuestMessages::kTrainingNeed);
  // A scene may begin as he comes aboard, and he is not asked in the middle of it.
  if (auto* question = object().find<QuestionNeedsTraining>())
    QuestHerald::whenQuiet(*question, [question] { question->AskNeedsTraining(); });
}

void LevelStartingTutorial::OnMessage(const QuestRuntime::Message& answer) {
  // Anything but kYes counts as a refusal.
  const bool isWanted = answer.parameter == QuestMessages::kYes;
  report(isWanted ? "Accept Tutorial" : "Reject Tutorial");
  QuestRuntime::unlisten(this);
  isWanted ? teach() : leaveHimAlone();
}

void LevelStartingTutorial::leaveHimAlone() {
  destroy(&object());
}

void LevelStartingTutorial::takeOver() {
  isTeaching_ = true;
  // The base class is started here and not in onStart, so the bag lessons wait until he has agreed
  // to be taught.
  BagTutorial::onStart();
  if (tutorialInventoryHints) tutorialInventoryHints->lockOthers(true);
  if (Status::Instance) setShown(Status::Instance->AutoButton, false);
}

void LevelStartingTutorial::teach() {
  // This has to come first: beginFirstVisit calls showHint, which does nothing while isTeaching_
  // is false.
  takeOver();
  Status::ControlUsed.add(this, &LevelStartingTutorial::controlUsed);
  EnemyCharacterController::AnyDied.add(this, [this](EnemyCharacterController&) { enemyDied(); });
  watchChests();
  if (kFirstStart.get()) beginFirstVisit();
}

void LevelStartingTutorial::onDisable() {
  BagTutorial::onDisable();
  QuestRuntime::unlisten(this);
  AllCanvasArrowOff();
  // Whoever was never taught leaves here, so the inventory lock and the auto button are given back
  // only if takeOver had changed them.
  if (!std::exchange(isTeaching_, false)) return;
  clearHints();
  if (tutorialInventoryHints) tutorialInventoryHints->lockOthers(false);
  if (Status::Instance) setShown(Status::Instance->AutoButton, true);
}

// Some of them are only there at their time.
void LevelStartingTutorial::watchChests() {
  for (const std::string& name : chests) {
    // Chests that are still inactive must be found too, because teach subscribes to them just this
    // once.
    const Object* chest = findObject(name, Inactive::Include);
    auto* box = chest ? chest->find<BoxTrigger>() : nullptr;
    auto* reach = chest ? chest->findBelow<TriggerRangeHandler>(Inactive::Include) : nullptr;
    if (!box || !reach) continue;
    reach->PlayerIsInRange.add(this, [this, box] { isBeside(*box); });
    reach->PlayerIsOutRange.add(this, &LevelStartingTutorial::AllCanvasArrowOff);
    box->OnEmpty.add(this, [this, chest] { isEmpty(*chest); });
  }
}

void LevelStartingTutorial::isBeside(const BoxTrigger& chest) {
  const auto* handle = chest.object().find<InteractionObject>();
  // Judged only when PlayerIsInRange fires: an enemy who goes away later doesn't bring the hint up
  // by himself.
  if (!chest.isEmpty() && !isEnemyNear && handle && handle->canInteract && Status::Instance)
    showHint(Status::Instance->InteractionTutorial);
}

void LevelStartingTutorial::isEmpty(const Object& chest) {
  AllCanvasArrowOff();
  if (chest.name() != lastLesson || !tutorialInventoryHints || !isTeaching_) return;
  clearHints();
  tutorialInventoryHints->SetHintCloseON();
}

void LevelStartingTutorial::beginFirstVisit() {
  if (Status::Instance) showHint(Status::Instance->JoysticTutorial);
  // Must follow showHint, which calls AllCanvasArrowOff and with it showAll; the other way round,
  // the buttons would be back at once. setOff frees them.
  spotlight_.showOnly(nullptr);  // nothing is to be pressed before his first step
  report("start");
}

void LevelStartingTutorial::onFrame() {
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  const PlayerMovementController* legs = PlayerMovementController::Instance;
  if (!isTeaching_ || !hero || !legs) return;
  const bool isWalking = legs->movementVector() != Vector3{};
  // The exchange stands first so that wasWalking_ is updated on every frame that gets here. Only
  // the change from standing to walking calls setOff; walking on doesn't repeat it.
  if (!std::exchange(wasWalking_, isWalking) && isWalking) setOff();
  const BaseCharacterController* enemy = hero->enemyTargetCharacterController;
  // Without a target the distance is the largest float, which counts as far away and takes down
  // the hints about enemies.
  DistanceToEnemy(enemy ? enemy->DistanceToPlayer : std::numeric_limits<float>::max());
}

void LevelStartingTutorial::setOff() {
  // Having struck once silences the hints in DistanceToEnemy; setting off again lets them return.
  isAttackPressed_ = false;
  AllCanvasArrowOff();
  if (!kFirstStart.get()) return;
  kFirstStart.set(false);
  report("second room");
}

void LevelStartingTutorial::AttackHintarea() {
  if (std::exchange(isAttackArea, false)) report("third room");
}

int LevelStartingTutorial::GetValueStep(const std::string& elm) const {
  // A name outside stepsNames counts as done, so ordinary things never become lessons. With the
  // default list, item 22 yields its stored value, while item 23 yields -1.
  return std::ranges::count(stepsNames, elm) ? kSteps.get(elm) : kDone;
}

void LevelStartingTutorial::SetValueToStep(const std::string& elm, int value) const {
  if (std::ranges::count(stepsNames, elm)) kSteps.set(elm, value);
}

void LevelStartingTutorial::finish(uint32_t itemId) {
  SetValueToStep(toText(itemId), kDone);
  clearHints();
}

void LevelStartingTutorial::showHint(Object* hint, const Component* button) {
  // DistanceToEnemy asks for the same hint frame after frame; the early return keeps it from being
  // taken down and put up again each time.
  if (hint_ == hint || !isTeaching_) return;
  AllCanvasArrowOff();
  hint_ = hint;
  setShown(hint, true);
  if (button) spotlight_.showOnly(&button->object());
}

void LevelStartingTutorial::AllCanvasArrowOff() {
  setShown(hint_.get(), false);
  hint_ = nullptr;
  spotlight_.showAll();
}

void LevelStartingTutorial::DistanceToEnemy(float dist) {
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  const Status* hud = Status::Instance;
  if (!hero || !hud) return;
  // The limit itself is already far: 6.4 is near, 6.5 is not.
  isEnemyNear = dist < kNearEnemy;
  const bool isAboutEnemies = hint_ && (hint_ == hud->SneakTutorial || hint_ == hud->AttackTutorial);
  // Only the hints about enemies go with the distance; one over a chest or the bag stays up.
  if (!isEnemyNear && isAboutEnemies) AllCanvasArrowOff();
  if (!isEnemyNear || isAttackPressed_ || isStriking()) return;
  if (hero->HuntingEnemiesCount > 0) {
    // showHint can't be relied on for this: it is skipped once isAttackArea is false, and returns
    // early if the attack hint is already up, which would leave the other buttons away.
    spotlight_.showAll();  // he may need any of them now
    if (isAttackArea) showHint(hud->AttackTutorial);
  } else if (toShowSneakHint && !isSneakPressed_) {
    showHint(hud->SneakTutorial, hud->SneakButton);
  }
}

void LevelStartingTutorial::controlUsed(HudControl control) {
  if (!isTeaching_) return;
  AllCanvasArrowOff();
  if (control == HudControl::Attack) {
    isSneakPressed_ = false;
    isAttackPressed_ = true;
  } else if (control == HudControl::Sneak) {
    isSneakPressed_ = isHeroSneaking();
    // This follows a successful sneak whatever isAttackArea says. The hint was taken down above,
    // so showHint accepts it again, now with the spotlight on the attack button.
    if (isSneakPressed_ && isEnemyNear && !isStriking() && Status::Instance)
      showHint(Status::Instance->AttackTutorial, Status::Instance->AttackButton);
  }
}

void LevelStartingTutorial::enemyDied() {
  AllCanvasArrowOff();
  isEnemyNear = false;
  // The kill is counted even while isTeaching_ is false.
  kKilled.set(cappedSum(kKilled.get(), 1));
}

// The first thing in bag order whose step isn't done. With things 5, 212 and 147 in the bag, 5 is
// no step and is passed over, 212 comes next, and 147 once 212 is done.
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
  // He has found the bag with a lesson in it, so bagHidden needn't point at the bag button any
  // more.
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
  // The bag hint comes once at most. If a lesson came into the bag while the window was open,
  // onBag is still 0 here; it becomes 1, and the next closing stops at this line.
  if (GetValueStep(onBag) != kOpen) return;
  if (Status::Instance) showHint(Status::Instance->BagTutorial);
  SetValueToStep(onBag, kBegun);
}

void LevelStartingTutorial::ClickOnItem(uint32_t ID) {
  if (!isTeaching_) return;
  clearHints();
  // The old choice goes before the step is checked, so that using a thing that is no lesson can't
  // finish the one clicked before it.
  remember(nullptr);
  if (GetValueStep(toText(ID)) == kDone) return;
  remember(InventoryManager::Find(ID, false));
  SetValueToStep(toText(ID), kBegun);
  if (tutorialInventoryHints) tutorialInventoryHints->SetHintUseON();
}

void LevelStartingTutorial::ClickOnUse() {
  // The choice is taken even when he isn't being taught, so it can't linger until a later use.
  const auto used = takeChosen();
  if (used && isTeaching_) finish(static_cast<uint32_t>(*used));
}

void LevelStartingTutorial::OnDraggedItem(InventoryItemBase* item, const Framework::Inventory::UI::UIDragModel&) {
  if (!isTeaching_) return;
  clearHints();
  // Only an untouched step is pointed at again; a click or the closing of the bag has already made
  // it kBegun.
  if (item && GetValueStep(toText(item->ID())) == kOpen) pointAtLesson();
}
