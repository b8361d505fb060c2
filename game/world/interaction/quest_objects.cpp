/*
 * Runs the things that quests send the survivor to work on, open, light or fill. Most
 * ApplyInteraction methods check canInteract, then act at once, start timed work or start a
 * coroutine, and the end of that reports to the quests as a text message. Work that is broken off
 * leaves canInteract set, so it can be begun again. Cages also save their state and pass the news
 * of the open door through PlaceDebts until the clip confirms it.
 */
#include "game/world/interaction/quest_objects.h"

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/scenery/light.h"
#include "engine/scenery/particles.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/place_saving/saved_record.h"
#include "game/core/player/player_quests.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/inventory_manager.h"
#include "game/locations/save/place_debts.h"
#include "game/quest_scenes/stone_head_ui.h"
#include "game/quests/belongings.h"
#include "game/scripts/quest_cues.h"
#include "game/world/scene_effects.h"
#include "quest_runtime/quest.h"

REGISTER(QuestInteractionObject)
REGISTER(CageIneractionObject)
REGISTER(CageObject)
REGISTER(BurialPlaceInteractionObject)
REGISTER(SimpleInteractionObject)
REGISTER(ExcavationPitOnDuringInteraction)
REGISTER(QuestFootprintStepsObject)
REGISTER(FireObject)
REGISTER(QuestContainerObject)

using Framework::Inventory::StoneHeadUI;

QuestInteractionObject::QuestInteractionObject() {
  interactionType = InteractionType::Chest;
}

// BrakeInteraction is virtual, so a derived class also clears up its own effects here, such as the
// dust of a burial place.
void QuestInteractionObject::onDisable() {
  BrakeInteraction();
  InteractionObject::onDisable();
}

void QuestInteractionObject::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  // While work runs canInteract is still true, so isRunning is what keeps a second touch from
  // starting it again.
  if (!canInteract || work_.isRunning() || !demandItem(requiredInstrument)) return;
  work_.begin([this] {
    canInteract = false;
    FinishInteraction();
  });
  StartInteraction();
}

// Quests get the message, questName and ObjectName joined by colons. The odd spelling of the
// messages below is part of that text, so changing it changes what the quests receive.
void QuestInteractionObject::report(std::string_view message) {
  tellQuests(this, fmt::format("{}:{}:{}", message, questName, ObjectName));
}

void QuestInteractionObject::StartInteraction() {
  report("StartQuestObjectIteraction");
}

void QuestInteractionObject::FinishInteraction() {
  report("FinishedQuestObjectIteraction");
}

// Called from the finish and not from the start, so work that is broken off costs no instrument.
// Without a required instrument nothing is taken.
void QuestInteractionObject::useUpInstrument() {
  if (requiredInstrument) takeFromHim(static_cast<ItemName>(requiredInstrument->ID()), 1);
}

void CageIneractionObject::FinishInteraction() {
  QuestInteractionObject::FinishInteraction();
  swingOpen();
}

// Runs from the end of the work, when canInteract is already false, so Save records the cage as
// open. The news is owed first and told only by DoorHasBeenOpened.
void CageIneractionObject::swingOpen() {
  setShown(doorObstacle, false);
  if (auto* animator = object().find<Animator>()) animator->setTrigger("open");
  Save();
  PlaceDebts::owe(this, newsOfOpenDoor());
}

// The debt is taken back by the same text under which it was made, so newsOfOpenDoor has to give
// the same result both times.
void CageIneractionObject::DoorHasBeenOpened() {
  PlaceDebts::takeBack(newsOfOpenDoor());
  tellQuests(this, newsOfOpenDoor());
}

std::string CageIneractionObject::newsOfOpenDoor() const {
  return fmt::format("QuestCageOpened:{}:{}", questName, ObjectName);
}

void CageIneractionObject::onStart() {
  QuestInteractionObject::onStart();
  joinLocation();
}

void CageIneractionObject::write(Resource_LocationDataSO& record) const {
  record.canInteract = canInteract;
}

// A cage recorded as used goes straight to the open state instead of setting the trigger, and no
// new debt is made.
void CageIneractionObject::read(const Resource_LocationDataSO& record) {
  canInteract = record.canInteract;
  if (canInteract) return;
  setShown(doorObstacle, false);
  if (auto* animator = object().find<Animator>()) animator->play("Open");
}

// The base method is left out on purpose of the messages: neither start nor finish is reported,
// only the open door. The key is used up before the door swings.
void CageObject::FinishInteraction() {
  useUpInstrument();
  swingOpen();
}

// Names the quest by questID, where the base class uses questName.
std::string CageObject::newsOfOpenDoor() const {
  return fmt::format("QuestCageOpened:{}:{}", questID, ObjectName);
}

void BurialPlaceInteractionObject::StartInteraction() {
  QuestInteractionObject::StartInteraction();
  setShown(dust, true);
}

void BurialPlaceInteractionObject::BrakeInteraction() {
  QuestInteractionObject::BrakeInteraction();
  setShown(dust, false);
}

// The finish does not call BrakeInteraction, so the dust has to be hidden here as well.
void BurialPlaceInteractionObject::FinishInteraction() {
  QuestInteractionObject::FinishInteraction();
  setShown({dust, garbage, exclamaitonNote}, false);
  setShown(tombstone, true);
  useUpInstrument();
}

void SimpleInteractionObject::onDisable() {
  BrakeInteraction();
  InteractionObject::onDisable();
}

void SimpleInteractionObject::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  if (!canInteract || work_.isRunning()) return;
  // Without a duration the actions run within this call, and neither the hand sound nor the timed
  // work starts.
  if (InteractionTime <= 0) return DoInteraction();
  playEffectAt(loadAsset<Sound>("sounds/world/hands"), GetPosition());
  work_.begin([this] { DoInteraction(); });
}

// The actions run first, while the object is still there. A reusable thing is only saved and keeps
// canInteract; a single-use one is closed to further touches at once, and goes after DestroyTime.
void SimpleInteractionObject::DoInteraction() {
  DoActionsOnApplyInteraction();
  playEffectAt(UseSound, GetPosition());
  if (!singleUse) return Save();
  canInteract = false;
  Remove();
  destroy(&object(), DestroyTime);
}

// These hold whole positions, not just heights. ChangedState measures from them.
void ExcavationPitOnDuringInteraction::onEnable() {
  if (pit) startHeightPit = pit->localPosition();
  if (enemy) startHeightEnemy = enemy->localPosition();
}

// The offset is added to the start and not to the current position, so repeated calls do not pile
// up. With an offset of -2 in height, progress 0.5 gives 1 below the start, and progress 0 puts
// everything back.
void ExcavationPitOnDuringInteraction::ChangedState(float progress, float) {
  if (pit) pit->setLocalPosition(startHeightPit + moveToPointPit * progress);
  if (enemy) enemy->setLocalPosition(startHeightEnemy + moveToPointEnemy * progress);
}

void QuestFootprintStepsObject::onCreate() {
  setUseRange(MaximumInteractionDistance * kTalkingRange);
}

void QuestFootprintStepsObject::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  if (footStepMark) footStepMark->StartMoving();
}

FireObject::FireObject() {
  interactionType = InteractionType::Interacting;
  InteractionTypeIcon = InteractionTypeIcons::Fire_SetFire;
}

// Puts the fire out whatever state the scene gave its flames, light and sound.
void FireObject::onStart() {
  Register();
  setBurning(false);
}

void FireObject::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  // The flag is cleared before the coroutine starts, so a second touch during the delay cannot
  // light the fire twice.
  if (std::exchange(canInteract, false)) start(light());
}

// The delay is waited for twice: with 1 second, the flames appear after 1 second and the quests
// hear of it after 2.
Routine FireObject::light() {
  co_await seconds(startLightDelay);
  setBurning(true);
  setShown(exclamationNote, false);
  co_await seconds(startLightDelay);
  tellQuests(this, "BonefireLit:" + questID);
}

void FireObject::setBurning(bool burning) {
  for (Particles* flames : object().findAllBelow<Particles>()) flames->emits = burning;
  if (fireLight) fireLight->setEnabled(burning);
  if (fireAudio) fireAudio->setEnabled(burning);
}

void QuestContainerObject::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  if (!playerJournal()) return;
  const QuestRuntime::Quest* quest = playerQuest(QuestName);
  if (!quest) return logWarning("Wrong quest name or quest don`t start");

  InventoryManager::Rows stillNeeded;
  for (const auto& item : QuestItems) {
    // Each item needs a counter named after the quest and the item's ID. If one is missing, the
    // window does not open at all.
    const auto* counter = quest->counter(fmt::format("{}_{}", QuestName, item->ID()));
    if (!counter) return logWarning("Wrong quest name or counter name");
    // The clamp comes before the cast: a counter at 12 of 10 gives 0 and not a huge unsigned
    // number. Finished items keep their row, with 0.
    stillNeeded.push_back({item, static_cast<uint32_t>(std::max(counter->max - counter->value(), 0))});
  }

  StoneHeadUI* handOver = StoneHeadUI::Instance;
  if (!handOver) return;
  handOver->SetCorrectID(stillNeeded, QuestName, HideFon, ReplaceFon, ReplaceTitle ? quest->title.filled(*quest) : "");
  if (GameManager::Instance) GameManager::Instance->HideInventoryWindows(true);
  if (auto* window = Framework::General::UI::windowOf(*handOver)) window->Show();
}
