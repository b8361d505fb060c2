/*
 * Moves a quest character through a navigation agent, with currMovmentState deciding what onFrame
 * does. Running and following both go through SetDestination, which remembers the target; onFrame
 * then checks for arrival or renews the way to the hero. Patrolling is instead run by a routine
 * that lasts as long as the state does. Stop brings him back to Idle, and on arrival it runs
 * before the quest is told.
 */
#include "game/npcs/followers/npc_movement_controller.h"

#include "engine/animation/animator.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "engine/navigation/navigation_obstacle.h"
#include "game/characters/combat.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/people/quest_npc_controller.h"
#include "game/core/if_present.h"

REGISTER(NpcMovementController)

namespace {

constexpr float kArrived = 0.5f;
constexpr float kBehindHero = 1.5f;
constexpr float kReachToGround = 3;
constexpr float kChanceToGoOn = 0.5f;

}  // namespace

void NpcMovementController::onCreate() {
  anim = object().find<Animator>();
  navAgent = object().find<Agent>();
}

void NpcMovementController::onStart() {
  // A quest may have sent him off in the frame in which he came.
  if (currMovmentState == MovmentState::Idle) Stop();
}

void NpcMovementController::onFrame() {
  if (anim) anim->setValue("Speed", navAgent->isRunning() ? navAgent->velocity().length() : 0);
  // The hero moves, so the destination is set anew each frame.
  if (currMovmentState == MovmentState::FollowForCharacter) return FollowForMainCharacter();
  if (currMovmentState != MovmentState::RunToPoint || !targetPoint) return;
  if (distance(object().position(), targetPoint->position()) > kArrived) return;

  // He stops first, because the quest may answer with his next way.
  const std::string point = targetPoint->name();
  // The name was copied above because Stop clears targetPoint.
  Stop();
  if (const auto* npc = object().find<Quest_NpcController>())
    QuestRuntime::sendComposite(this, "MOVEMENT_REACH_POINT:" + npc->npcName + ":" + point);
}

void NpcMovementController::Stop() {
  logInfo("Stop");
  targetPoint = nullptr;
  currMovmentState = MovmentState::Idle;
  // The path is reset only while the agent is running and on the mesh, and before the agent may be
  // switched off below.
  if (navAgent->isRunning() && navAgent->isOnMesh()) navAgent->resetPath();
  if (isWalkedAround()) navAgent->setEnabled(false);
  setShown(exclamationNote, true);
}

// While he stands others go round him, not through him. With his legs he would be in his own way then.
bool NpcMovementController::isWalkedAround() const {
  return object().find<NavigationObstacle>() != nullptr;
}

void NpcMovementController::RunToPoint(Object& target) {
  logInfo("RunToPoint");
  // The state has to be set before SetDestination, which reads it to choose the stopping distance.
  currMovmentState = MovmentState::RunToPoint;
  setShown(exclamationNote, false);
  SetDestination(target);
}

void NpcMovementController::FollowForMainCharacter() {
  setShown(exclamationNote, false);
  // Without a hero the state and the destination stay as they were.
  if (!PlayerMainCharacterController::Instance) return;
  currMovmentState = MovmentState::FollowForCharacter;
  SetDestination(PlayerMainCharacterController::Instance->object());
}

void NpcMovementController::MoveToPoint(Object& target) {
  logInfo("MoveToPoint");
  // The agent is off while he is moved, so that it does not hold him to his old place. If there is
  // no ground within 3 of the target he stays where he is. Afterwards the agent comes back on only
  // if he has no obstacle of his own.
  navAgent->setEnabled(false);
  if (const auto ground = navigation().nearest(target.position(), kReachToGround)) object().setPosition(*ground);
  navAgent->setEnabled(!isWalkedAround());
  currMovmentState = MovmentState::Idle;
}

void NpcMovementController::SetDestination(Object& target) {
  targetPoint = &target;
  // Stop may have switched the agent off, so it is enabled before it gets a destination.
  navAgent->setEnabled(true);
  // A follower halts 1.5 short of the hero, while a runner or stroller goes right up to his point.
  navAgent->stoppingDistance = currMovmentState == MovmentState::FollowForCharacter ? kBehindHero : 0;
  navAgent->setDestination(target.position());
}

void NpcMovementController::SetLaying(bool state) {
  navAgent->setEnabled(!state);
  if (anim) anim->setFlag("isLying", state);
}

void NpcMovementController::ChangeMovementBehaviour(MovmentState state, const std::string& targetName) {
  Object* target = findObject(targetName);
  if (state == MovmentState::RunToPoint && target) return RunToPoint(*target);
  if (state == MovmentState::FollowForCharacter) return FollowForMainCharacter();
  if (state == MovmentState::Patrolling) return Patrolling(0);
  // Idle, WalkToPoint and a run whose target is not found all end here.
  Stop();
}

void NpcMovementController::SetPatrolPoints(const std::vector<std::string>& names) {
  for (const std::string& name : names) {
    if (Object* point = findObject(name)) patrolPoints.push_back(point);
  }
}

void NpcMovementController::ResetPatrolPoints(const std::vector<std::string>& names) {
  ClearPatrolPointList();
  SetPatrolPoints(names);
}

void NpcMovementController::Patrolling(float delay) {
  currMovmentState = MovmentState::Patrolling;
  // Without this an earlier patrol would still see the Patrolling state and send him about
  // alongside the new one.
  patrollingRoutine.stop();
  patrollingRoutine = start(patrol(delay));
}

Routine NpcMovementController::patrol(float delay) {
  co_await nextFrame();
  co_await seconds(delay);
  // The count begins at 1, so with three points the order is 1, 2, 0, 1. The state is looked at
  // again only after a pause, and the list is read afresh at each step, so it may be changed
  // during a patrol.
  for (std::size_t step = 1; currMovmentState == MovmentState::Patrolling; ++step) {
    if (patrolPoints.empty()) co_return Stop();
    Object* point = patrolPoints[step % patrolPoints.size()];
    // Half the time he is not sent on, and that point is passed over until the next round. He
    // keeps his earlier destination meanwhile.
    if (point && (dice().happens(kChanceToGoOn) || distance(object().position(), point->position()) <= kArrived))
      SetDestination(*point);
    // The pause does not wait for arrival, so he may be given another point while still on his
    // way.
    co_await seconds(dice().between(0, patrolDelay));
  }
}
