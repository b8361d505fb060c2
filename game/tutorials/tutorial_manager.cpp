/*
 * Runs the first lessons at home: walking, the first fight, Rick, and the box to be searched.
 * Whether it runs is decided once on enabling; onStart() then loads the counts and subscribes to
 * the HUD, the joysticks, the enemies and Rick's range. An event typically clears the hints,
 * counts its step with note() and saves. SetHint() checks that hero, quest and HUD are there
 * before it shows anything, and onDisable() takes the subscriptions back.
 */
#include "game/tutorials/tutorial_manager.h"

#include "engine/core/scene.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "engine/platform/input.h"
#include "engine/scenery/line.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/controls/joystick.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/core/if_present.h"
#include "game/core/interaction/trigger_base.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/shared_values.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/item_name.h"
#include "game/quests/belongings.h"
#include "game/quests/story/story_objects.h"
#include "game/tutorials/pointer_handler.h"
#include "game/tutorials/target_hint.h"
#include "game/tutorials/tutorial_inventory_hints.h"
#include "game/tutorials/tutorial_progress.h"
#include "game/ui/hud/status.h"
#include "game/world/boxes/box_trigger.h"

REGISTER(TutorialManager)

using Framework::General::TriggerRangeHandler;

namespace {

constexpr const char* kSearchBox = "SearchTheLootBoxAtHome";
constexpr const char* kFightIsOver = "KilledAll";
constexpr const char* kAtHome = "Home";
constexpr const char* kStepOfRick = "/Rick";
constexpr const char* kStepAfterRick = "/LootArmor";
constexpr int kFirstFight = 2;  // so many enemies

}  // namespace

// A fresh start needs a new game, and whatever was counted belongs to a tutorial that still runs.
bool TutorialManager::isDue() const {
  const bool hasProgress = PlayerPrefsExtend::HasKey(saveKey);
  // With saved progress only the quest counts: once it is no longer active the answer is no, even
  // if the flag is still set.
  return hasProgress ? isQuestActive(QuestId) : Stored::kFlagTutorialHome.get();
}

void TutorialManager::onEnable() {
  // Kept for the component's later calls instead of asking isDue() again, because the quest may
  // end while it runs and onDisable() must still undo what was begun.
  isRunning_ = isDue();
  if (!isRunning_) return;
  if (!Instance) Instance = this;
  QuestRuntime::listen(this, kSearchBox);
  QuestRuntime::listen(this, kFightIsOver, kAtHome);
}

void TutorialManager::onStart() {
  if (!isRunning_) return;
  // Loaded before follow(), so that the first events add to the stored counts and are not
  // overwritten by them.
  LoadSaving();
  if (!pointer) pointer = findFirst<PointerHandler>();
  BagTutorial::onStart();
  follow();
}

void TutorialManager::follow() {
  // Whatever is added here is removed in onDisable(), so the two have to be changed together.
  Status::ControlUsed.add(this, &TutorialManager::clickedHud);
  EnemyCharacterController::AnyDied.add(this, [this](EnemyCharacterController&) { HandlingEnemyDied(); });
  for (Joystick* stick : findEvery<Joystick>(Inactive::Include)) stick->pressed.add(this, &TutorialManager::walked);
  if (auto* reach = reachOfRick()) {
    reach->PlayerIsInRange.add(this, &TutorialManager::nearRick);
    reach->PlayerIsOutRange.add(this, &TutorialManager::CleanAllPanelHints);
  }
  start(findLootBox());
}

void TutorialManager::onDisable() {
  if (!isRunning_) return;
  // The counts are empty if onStart() has not loaded them yet; saving then would replace the
  // stored progress with nothing.
  if (!tutorialProgress.empty()) Save();
  CleanAllPanelHints();
  BagTutorial::onDisable();
  QuestRuntime::unlisten(this);
  Status::ControlUsed.remove(this);
  EnemyCharacterController::AnyDied.remove(this);
  for (Joystick* stick : findEvery<Joystick>(Inactive::Include)) stick->pressed.remove(this);
  if (auto* reach = reachOfRick()) {
    reach->PlayerIsInRange.remove(this);
    reach->PlayerIsOutRange.remove(this);
  }
}

TriggerRangeHandler* TutorialManager::reachOfRick() const {
  // Gives null when Rick is not in the scene; both callers test for that.
  return marinerRickWounded ? marinerRickWounded->findBelow<TriggerRangeHandler>(Inactive::Include) : nullptr;
}

// Who walks by keys has understood the joystick, too.
void TutorialManager::onFrame() {
  if (!isRunning_) return;
  const bool isWalking = input().axis("Horizontal") != 0 || input().axis("Vertical") != 0;
  // Only the beginning of a walk counts. Without wasWalking_, a held key would count and save in
  // every frame.
  if (isWalking && !wasWalking_) walked();
  wasWalking_ = isWalking;
}

void TutorialManager::OnMessage(const QuestRuntime::Message& message) {
  if (message.text == kSearchBox) {
    CleanAllPanelHints();  // he has been heard out, and is not walked away from for that
    start(lightLootBox());
  } else if (pointer && marinerRickWounded && !isStepActive(QuestId + kStepAfterRick)) {
    pointer->ToSwitchPointer(marinerRickWounded);
  }
}

void TutorialManager::SetHint(TutorialStep step) {
  // Callers may ask at any time: before the hero, the quest or the HUD exists, the request is
  // dropped.
  if (!isInitialized || !isWanted() || !heroObject() || !playerQuest(QuestId) || !Status::Instance) return;
  if (step == TutorialStep::TakeAll && tutorialInventoryHints && isChestFull())
    tutorialInventoryHints->SetHintTakeAllON();
  if (step == TutorialStep::Interaction && Status::Instance->InteractionButton) {
    setShown(Status::Instance->InteractionTutorial.get(), true);
    // The button stays singled out until CleanAllPanelHints() shows all of them again.
    HighlightPanelButton(&Status::Instance->InteractionButton->object());
  }
  // Shown only while no walk has been counted; the first call of walked() raises the count to 1
  // and ends this lesson for good, as the count is saved.
  if (step == TutorialStep::Joystick && tutorialProgress[step] == 0)
    setShown(Status::Instance->JoysticTutorial.get(), true);
}

void TutorialManager::HighlightPanelButton(const Object* button) {
  spotlight_.showOnly(button);
}

void TutorialManager::CleanAllPanelHints() {
  const Status* hud = Status::Instance;
  if (!isInitialized || !hud) return;
  // This hint is hidden whether or not the quest still runs, unlike those below.
  setShown(hud->InteractionTutorial.get(), false);
  // Once its quest is over, the others belong to later lessons.
  if (isQuestActive(QuestId)) {
    setShown({hud->BagTutorial, hud->SneakTutorial, hud->AttackTutorial, hud->CraftTutorial, hud->QuestTutorial,
              hud->BuildingTutorial},
             false);
  }
  spotlight_.showAll();
}

void TutorialManager::clickedHud(HudControl) {
  CleanAllPanelHints();
}

void TutorialManager::walked() {
  CleanAllPanelHints();
  note(TutorialStep::Joystick);
  Save();
}

// Before he is sent there he fights and makes things beside Rick, and needs all his buttons.
void TutorialManager::nearRick() {
  if (isStepActive(QuestId + kStepOfRick)) SetHint(TutorialStep::Interaction);
  // With one enemy dead the pointer stays on Rick; from the second on, reaching him puts it out.
  if (countEnemy >= kFirstFight && pointer) pointer->ToSwitchPointer(nullptr);
}

void TutorialManager::HandlingEnemyDied() {
  if (!isInitialized) return;
  ++countEnemy;
  CleanAllPanelHints();
  note(TutorialStep::Attack);
  Save();
}

void TutorialManager::PlayerIsInRange(TargetHint* target) {
  const Object* box = target ? target->object().parent() : nullptr;
  // Other boxes have target hints as well, so the pointer goes only if this hint hangs on the box
  // to be searched.
  if (box && box == boxToSearch() && pointer) pointer->ToSwitchPointer(nullptr);
}

void TutorialManager::LootHasEmpted(TargetHint* target) {
  if (!isInitialized) return;
  setShown(target, false);
  note(TutorialStep::TakeAll);
  // Whoever has emptied the box must have opened it first, so both steps are counted.
  note(TutorialStep::Interaction);
  SetHint(TutorialStep::ChooseItem);
  Save();
}

void TutorialManager::note(TutorialStep step) {
  ++tutorialProgress[step];
}

void TutorialManager::ClickedChooseItemButton(InventoryItemBase* item) {
  clearHints();
  remember(item);
  if (item) SetHint(TutorialStep::Use);
}

void TutorialManager::OnDraggedItem(InventoryItemBase*, const Framework::Inventory::UI::UIDragModel&) {
  clearHints();
  SetHint(TutorialStep::ChooseItem);
}

void TutorialManager::ClickedTakeAllButton() {
  clearHints();
  // The subscription is made in onCreate(), before it is known whether the tutorial runs, so the
  // quest is told only if it does.
  if (isRunning_) QuestRuntime::sendComposite(this, "TookAll");
  SetHint(TutorialStep::Close);
}

void TutorialManager::CleanAllInventoryHints(Object*, const std::string&) {
  clearHints();
}

void TutorialManager::bagShown() {
  // Has to come first, since a new arrow is refused while an old one is still seen.
  clearHints();
  SetHint(TutorialStep::TakeAll);
  SetHint(TutorialStep::ChooseItem);
}

// That with the pistol, wherever he has moved it; else the one that stands in its place.
Object* TutorialManager::boxToSearch() const {
  BoxTrigger* armed = boxWith(ItemName::Weapons_SmugglingPistol);
  return armed ? &armed->object() : findObject(lootBoxName, Inactive::Include);
}

Routine TutorialManager::findLootBox() {
  co_await nextFrame();
  lootBox = boxToSearch();
  if (lootBox && glow) instantiate(*glow, lootBox.get());
  co_await nextFrame();
  // He has been sent to it before, and comes back only now.
  if (isStepActive(QuestId + kStepAfterRick)) start(lightLootBox());
}

Routine TutorialManager::lightLootBox() {
  co_await endOfFrame();
  // Asked anew instead of reading lootBox, because the pistol may have been moved to another box
  // since that was stored.
  const Object* box = boxToSearch();
  for (TargetHint* hint : findEvery<TargetHint>()) {
    if (box && hint->object().parent() == box) hint->HintOnTheLoot(true, true);
  }
}

void TutorialManager::SetWayPointToLootBox() {
  // Sends the message that OnMessage() answers by clearing the hints and lighting the box.
  QuestRuntime::sendComposite(this, kSearchBox);
}

void TutorialManager::ClearBag() {
  InventoryManager::RemoveAllItemsInventory(false);
}

void TutorialManager::DrawPath() {
  auto* line = object().find<Line>();
  if (!line || !target) return;
  line->setEnabled(true);
  start(UpdatePath());
}

Routine TutorialManager::UpdatePath() {
  auto* line = object().find<Line>();
  NavigationPath path;
  // The path is sought again in each frame, since the hero moves. The routine ends as soon as the
  // line, the target, the hero or a path is missing, and DrawPath() has to start it again.
  while (line && target && heroObject() && navigation().findPath(heroObject()->position(), target->position(), path)) {
    if (path.corners.size() > 1) {
      line->points = path.corners;
      // Raises the line's own copy of the corners by deltaYpos; the path itself is left as it was
      // found.
      for (Vector3& corner : line->points) corner.y += deltaYpos;
    } else {
      line->setEnabled(false);
    }
    co_await endOfFrame();
  }
}

void TutorialManager::LoadSaving() {
  tutorialProgress = TutorialProgress<TutorialStep>::load(saveKey);
}

void TutorialManager::Save() const {
  // isDue() takes an existing key as a sign that the tutorial has begun, so nothing may be written
  // while it does not run.
  if (isRunning_) TutorialProgress<TutorialStep>::save(saveKey, tutorialProgress);
}

void TutorialManager::ResetProgress() {
  // Changes only the counts in memory; the stored ones follow with the next Save().
  tutorialProgress = TutorialProgress<TutorialStep>::fresh();
}
