/*
 * Lets the people of a quest react to its messages: they die, walk off, wait to be untied, stand
 * up or change animators. The message classes act in OnMessage, some of them at once and some
 * through callLater, while the two StartFollow classes act in onStart and StateListener when it is
 * enabled. The parts they work on are looked up at the moment of use, and a part that isn't found
 * is skipped.
 */
#include "game/quests/scene_blocks/story_people.h"

#include "engine/animation/animator.h"
#include "engine/core/scene.h"
#include "engine/widgets/controls/control.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/people/quest_character_controller.h"
#include "game/core/if_present.h"
#include "game/core/player/player_quests.h"
#include "game/npcs/followers/follower_character_controller.h"
#include "game/npcs/followers/follower_movement_controller.h"
#include "game/world/actions/npc_talks.h"
#include "game/world/interaction/npc_interaction_object.h"

REGISTER(DyingNpcController)
REGISTER(MovingNpcController)
REGISTER(PillarNpcController)
REGISTER(SimpleNpcAnimatorController)
REGISTER(UssualMovingAnimatorController)
REGISTER(StartFollowCharacter)
REGISTER(StartFollowOld)
REGISTER(EnableIconNPC)
REGISTER(StateListener)

namespace {

constexpr double kSecondsOfLastWords = 1.6;
constexpr double kSecondsUntilDeath = 3;
constexpr double kSecondsUntilWalk = 0.5;
constexpr float kStopBeforePoint = 0.5f;

}  // namespace

void DyingNpcController::OnMessage(const QuestRuntime::Message&) {
  // The calls are queued in the reverse of their order in time: DisableInteract comes after 1.6
  // seconds, DeathAnimation after 3.
  callLater(this, &DyingNpcController::DeathAnimation, kSecondsUntilDeath);
  callLater(this, &DyingNpcController::DisableInteract, kSecondsOfLastWords);
}

void DyingNpcController::DeathAnimation() {
  auto* animator = object().findBelow<Animator>();
  if (!animator) return;
  animator->play("Take 001");
  endTalking();
}

void DyingNpcController::DisableInteract() {
  endTalking();
  if (auto* talk = object().findBelow<NPC_BarObject>()) talk->setEnabled(false);
  setShown(Marker, false);
}

// Both delayed steps come through here, so it has to bear a second run and a person who has no
// NPC_InteractionObject.
void DyingNpcController::endTalking() {
  auto* person = object().findBelow<NPC_InteractionObject>();
  if (!person) return;
  person->canInteract = false;
  person->setEnabled(false);
}

void MovingNpcController::OnMessage(const QuestRuntime::Message&) {
  // Following ends at once, half a second before the walk, so that the follower isn't still bound
  // to the hero when MoveTo sends him elsewhere.
  if (auto* follower = object().find<FollowerCharacterController>()) follower->IsFollowingMainCharacter = false;
  callLater(this, &MovingNpcController::MoveToPoint, kSecondsUntilWalk);
}

void MovingNpcController::MoveToPoint() {
  auto* legs = object().find<FollowerMovementController>();
  const Object* point = findObject(targetPoint);
  if (legs && point) legs->MoveTo(point->position(), kStopBeforePoint);
}

void PillarNpcController::onEnable() {
  MessageReaction::onEnable();
  QuestRuntime::listen(this, SecondQuestMessage);
}

void PillarNpcController::CheckContidion() {
  // Run from onStart, this catches a quest that has already reached "Untie", without waiting for
  // the message.
  if (PlayerMainCharacterController::Instance && isNodeActive(QuestID, "Untie")) offerUntying();
}

void PillarNpcController::OnMessage(const QuestRuntime::Message& message) {
  if (message.text == QuestMessage) offerUntying();
  // Any text but the second message ends here, the first one included, after its offer has been
  // made.
  if (message.text != SecondQuestMessage) return;
  destroy(object().find<NPC_InteractionObject>());
  setShown(Marker, false);
}

void PillarNpcController::offerUntying() {
  if (auto* ropes = object().find<NPC_InteractionObject>()) ropes->setEnabled(true);
  setShown(NPCInteraction, false);
  setShown(Marker, true);
}

void SimpleNpcAnimatorController::OnMessage(const QuestRuntime::Message&) {
  if (auto* animator = object().findBelow<Animator>()) animator->play("StandUp");
}

void UssualMovingAnimatorController::OnMessage(const QuestRuntime::Message&) {
  // The own animator comes second, so it ends up enabled even if both lookups should give the same
  // one.
  if (auto* nearest = object().findAbove<Animator>()) nearest->setEnabled(false);
  if (auto* own = object().find<Animator>()) own->setEnabled(true);
}

void StartFollowCharacter::onStart() {
  if (auto* follower = object().find<FollowerCharacterController>()) follower->StartFollowMainCharacter();
}

void StartFollowOld::onStart() {
  if (auto* companion = object().find<QuestCharacterController>()) companion->StartFollowMainCharacter();
}

void StateListener::onEnable() {
  // The switch is read just once per enabling, and without a toggle the object stays as it is.
  if (toggle && !toggle->isOn()) object().setActive(false);
}
