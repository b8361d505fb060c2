/*
 * Runs whatever burns or blows up, from the moment it is used to the news for the quests.
 * FusedObject holds the common course: ApplyInteraction lights it once, burn waits and swaps the
 * view, and the hooks fuseLit and wentOff let each kind add its own part. Cars on a quest or with
 * a charge run similar routines of their own on other base classes. Whether something has already
 * gone up is read at the start from a stored key or a quest node, so the kinds that do this set
 * their view after the base onStart.
 */
#include "game/world/interaction/explosives.h"

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/scenery/particles.h"
#include "engine/text/strings.h"
#include "game/characters/base_character_controller.h"
#include "game/core/if_present.h"
#include "game/core/names/tags.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/locations/save/place_debts.h"
#include "game/world/scene_effects.h"
#include "quest_runtime/quest.h"

REGISTER(FusedObject)
REGISTER(CarExplodeObject)
REGISTER(RoadblockExplodeObject)
REGISTER(KarstCaveExplodeObject)
REGISTER(BurnBodyObject)
REGISTER(BurnEnemyObject)
REGISTER(CarExplodeInteractionObject)
REGISTER(CarBlastObject)
REGISTER(ThrowInteractionObject)

namespace {

constexpr float kSecondsUntilSmokeClears = 1.2f;
// Shared by the report and the hiding of the body, so both fall due after the same time.
constexpr float kSecondsUntilFriendIsAsh = 2;
constexpr float kNextMoment = 0.01f;
constexpr float kSecondsOfToxicCloud = 7;

// Takes the mark of an instantiated copy out of a name, so that Truck(Clone) and Truck give the
// quests the same text.
std::string withoutClone(std::string_view name) {
  return replaced(name, "(Clone)", "");
}

}  // namespace

FusedObject::FusedObject() {
  interactionType = InteractionType::Interacting;
  InteractionTypeIcon = InteractionTypeIcons::Fire_SetFire;
}

void FusedObject::onStart() {
  Register();
  setShown(explodeCollider, false);
  setShown(ObjectsNormal, true);
  setShown(ObjectsExploded, false);
}

void FusedObject::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  // isLit_ is never cleared, so even if canInteract is set again from outside, the fuse burns only
  // once.
  if (!canInteract || isLit_) return;
  isLit_ = true;
  canInteract = false;
  start(burn());
}

Routine FusedObject::burn() {
  fuseLit();
  setShown(marker, false);
  setShown(markerAOE, true);
  co_await seconds(InteractionTime);
  setShown(exlodeParticle, true);
  setShown(explodeCollider, true);
  setShown(markerAOE, false);
  setShown(ObjectsNormal, false);
  // Comes last, so that a kind which has a wreck can show it over the hidden whole parts; burn
  // itself never shows ObjectsExploded.
  wentOff();
}

// What is gone is gone, also when he leaves before the smoke has cleared.
void FusedObject::reportLater(std::string message, float delay) {
  PlaceDebts::owe(this, std::move(message), delay);
}

void CarExplodeObject::onStart() {
  FusedObject::onStart();
  // The key means still whole. The base onStart has just shown the whole parts regardless, so this
  // has to follow it and correct the view.
  canInteract = PlayerPrefsExtend::HasKey(ppKey);
  setShown(ObjectsNormal, canInteract);
  setShown(ObjectsExploded, !canInteract);
}

void CarExplodeObject::wentOff() {
  setShown(ObjectsExploded, true);
  // Without the key, the next onStart shows the wreck and allows no use.
  PlayerPrefsExtend::DeleteKey(ppKey);
  shakeCamera(Shake::Light);
  reportLater(report(), kSecondsUntilSmokeClears);
}

std::string CarExplodeObject::report() const {
  return "PickupExploded:" + withoutClone(object().name());
}

void RoadblockExplodeObject::onStart() {
  CarExplodeObject::onStart();
  // canInteract tells whether the roadblock still stands only once CarExplodeObject::onStart has
  // looked up the key.
  if (!canInteract) setShown(exclamation, false);
}

void RoadblockExplodeObject::fuseLit() {
  setShown(exclamation, false);
}

void KarstCaveExplodeObject::wentOff() {
  logInfo("Explode the car");
  shakeCamera(Shake::Heavy);
  reportLater("KarstCaveRock:Exploded", kNextMoment);
}

void BurnBodyObject::wentOff() {
  logInfo("Explode the car");
  reportLater("Body:Burnt", kSecondsUntilSmokeClears);
}

void BurnEnemyObject::onStart() {
  FusedObject::onStart();
  // Only a friend placed as dead can be lit. One placed as alive gets his mark and gas trigger
  // from OnMessage, which leaves canInteract alone.
  canInteract = friendState == FriendState::dead;
}

void BurnEnemyObject::onEnable() {
  FusedObject::onEnable();
  listen(this, MESSAGE_FRIENDS_KILLED, "True");
}

void BurnEnemyObject::onDisable() {
  FusedObject::onDisable();
  unlisten(this);
}

void BurnEnemyObject::OnMessage(const QuestRuntime::Message&) {
  if (friendState == FriendState::alive) setShown({mark, gasTrigger}, true);
}

void BurnEnemyObject::fuseLit() {
  setShown(mark, false);
}

void BurnEnemyObject::wentOff() {
  reportLater(message + "_Burnt", kSecondsUntilFriendIsAsh);
  callLater([this] { object().setActive(false); }, kSecondsUntilFriendIsAsh);
}

void CarExplodeInteractionObject::onStart() {
  QuestInteractionObject::onStart();
  questName = withoutClone(questName);
  // The quest is looked up only if it is active; otherwise blast stays null and the car counts as
  // whole.
  const auto* blast = isQuestActive(questName) ? playerQuest(questName)->node(carExplodeNode) : nullptr;
  const bool isCarExploded = blast && blast->state() == QuestRuntime::NodeState::True;
  setShown(explodeCollider, false);
  showWreck(isCarExploded);
  canInteract = !isCarExploded;
}

void CarExplodeInteractionObject::showWreck(bool isWreck) {
  setShown(ObjectsNormal, !isWreck);
  setShown(ObjectsExploded, isWreck);
}

void CarExplodeInteractionObject::FinishInteraction() {
  QuestInteractionObject::FinishInteraction();
  start(ExplodeCar());
}

Routine CarExplodeInteractionObject::ExplodeCar() {
  setShown(markerAOE, true);
  co_await seconds(explodeDelay);
  setShown(exlodeParticle, true);
  setShown(explodeCollider, true);
  setShown(markerAOE, false);
  showWreck(true);
  shakeCamera(Shake::Light);
  // The same delay serves twice: with 1.5 the car blows up 1.5 seconds after the work is done, and
  // the hurting area goes off and the quests hear of it at 3 seconds.
  co_await seconds(explodeDelay);
  report("CarExploded");
  setShown(explodeCollider, false);
}

void CarBlastObject::SetCanInteract(bool state) {
  canInteract = state;
  Save();
}

void CarBlastObject::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  // The exchange clears canInteract and yields its old value, so a second use cannot start a
  // second blast.
  if (std::exchange(canInteract, false)) start(blast());
}

Routine CarBlastObject::blast() {
  object().setTag(Tags::kUntagged);
  PickedUp();
  switchMarkersOff(object());
  setShown({markerAOE, effectAOE}, true);
  co_await seconds(InteractionTime);

  for (const Ref<Object>& part : ObjectsDestroy) {
    // An entry may be empty or already gone, hence the check.
    if (part) destroy(part);
  }
  setShown(ObjectsBroken, true);
  Remove();
  shakeCamera(Shake::Light);
  tellQuests(this, "CarBlast");
  // By where he is now: whoever has run is safe.
  const Object* hero = heroObject();
  // The limit itself is outside: with a distance of 5, a hero at 4.9 loses 30 and one at exactly 5
  // nothing. Without a hero nobody is hurt.
  if (hero && distance(hero->position(), GetPosition()) < damageAOEDistance) hurtHero(damageAOE, DamageType::None);
}

void ThrowInteractionObject::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  // Each throw costs the instrument one point of durability, even if no cloud is set.
  instrumentDurabilityLoss = 1;
  if (ToxicCloudGO) destroy(&instantiate(*ToxicCloudGO, GetPosition(), Rotation()), kSecondsOfToxicCloud);
}
