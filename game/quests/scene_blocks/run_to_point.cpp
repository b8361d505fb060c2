/*
 * Makes an NPC run to a named point and reports when he is there. A message takes control away
 * from his other movement components, and a routine then steers his navigation agent frame by
 * frame. If he stalls, the path is set again a limited number of times, and after that he is
 * placed at the target. So quests that wait for the arrival message get it even when the way is
 * blocked, as long as the agent exists and no new order replaces the run.
 */
#include "game/quests/scene_blocks/run_to_point.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "engine/navigation/navigation_obstacle.h"
#include "game/characters/base_movement_controller.h"
#include "game/npcs/followers/npc_movement_controller.h"

REGISTER(QuestNpcReliableRunToPoint)

namespace {

constexpr const char* kRunToPoint = "MOVEMENT_RUN_TO_POINT";
constexpr double kSecondsUntilAnswer = 0.1;
constexpr float kLeastAcceleration = 8;
constexpr float kReachOfRunner = 2;  // to the ground
constexpr float kReachOfPoint = 3;
constexpr float kSlowestRun = 0.1f;
constexpr float kLeastStep = 0.02f;  // in a frame

// Compares at one height, so a point above or below him can still be reached: from (0, 0, 0) to
// (3, 5, 4) the target becomes (3, 0, 4) and the distance is 5.
float flatDistance(Vector3 from, Vector3 to) {
  return distance(from, to.atHeight(from.y));
}

}  // namespace

void QuestNpcReliableRunToPoint::onEnable() {
  agent_ = object().find<Agent>();
  QuestRuntime::listen(this, TakeControlMessage);
  QuestRuntime::listen(this, kRunToPoint, NpcName);
}

void QuestNpcReliableRunToPoint::OnMessage(const QuestRuntime::Message& message) {
  if (message.text == kRunToPoint) return sendTo(message.value());
  takeControl();
  if (AfterTakeControlMessage.empty()) return;
  // The answer follows 0.1 seconds after control is taken, not within the handling of the message.
  callLater([this] { QuestRuntime::sendComposite(this, AfterTakeControlMessage); }, kSecondsUntilAnswer);
}

void QuestNpcReliableRunToPoint::sendTo(const std::string& pointName) {
  const Object* point = pointName.empty() ? nullptr : findObject(pointName);
  // Returns before anything is touched, so an unknown point leaves a run in progress going.
  if (!point) return logWarning("[QuestNpcReliableRunToPoint] {}: точка '{}' не найдена.", NpcName, pointName);
  takeControl();
  // Two routines would steer the same agent. The one stopped here sends no arrival message for its
  // point.
  running_.stop();
  // Name and position are passed by value, since the routine outlives this call; a point that
  // moves later isn't followed.
  running_ = start(run(point->name(), point->position()));
}

// Can be repeated at will, and is: on the message, before a run, a frame into it and at each new
// path. The rivals are destroyed for good, the other components only switched off.
void QuestNpcReliableRunToPoint::takeControl() {
  for (const char* rival : {"FollowerMovementController", "QuestCharacterController"})
    destroy(object().findByName(rival));
  if (auto* ownLegs = object().find<NpcMovementController>()) ownLegs->setEnabled(false);
  if (auto* obstacle = object().find<NavigationObstacle>()) obstacle->setEnabled(false);
  if (auto* animator = object().find<Animator>()) animator->rootMotion = false;
  if (!agent_) return;
  agent_->setEnabled(true);
  agent_->speed = RunSpeed;
  // Only ever raised: 5 becomes 8, while 12 stays 12.
  agent_->acceleration = std::max(agent_->acceleration, kLeastAcceleration);
  agent_->resume();
}

Routine QuestNpcReliableRunToPoint::run(std::string pointName, Vector3 point) {
  // The hole that his obstacle has cut into the ground takes a frame to close.
  co_await nextFrame();
  takeControl();
  if (!agent_) co_return;
  if (!agent_->isOnMesh()) {
    // He is set on the nearest ground within reach, because headFor gives no path to an agent off
    // the mesh. If there is none, the stall handling below takes over.
    if (const auto ground = navigation().nearest(object().position(), kReachOfRunner)) agent_->warp(*ground);
  }

  const Vector3 target = navigation().nearest(point, kReachOfPoint).value_or(point);
  bool hasPath = headFor(target);
  int repaths = 0;
  float stuckFor = 0;
  while (flatDistance(object().position(), target) > ArriveDistance) {
    const Vector3 before = object().position();
    co_await nextFrame();
    // The agent may have been destroyed during the wait; the run then ends without an arrival
    // message.
    if (!agent_) co_return;
    showRunning(agent_->isOnMesh() && agent_->velocity().length() > kSlowestRun);
    // Time adds up while there is no path or the step is under 0.02, and one good step with a path
    // resets it. At 60 frames a second that limit is a speed of 1.2, so anything slower counts as
    // standing still.
    stuckFor = !hasPath || flatDistance(before, object().position()) < kLeastStep ? stuckFor + time().delta() : 0;
    if (stuckFor < StuckTime) continue;

    stuckFor = 0;
    // With MaxRepaths at 2, the first two stalls set a new path and the third places him at the
    // target.
    if (repaths++ >= MaxRepaths) {
      logWarning("[QuestNpcReliableRunToPoint] {}: не дошёл до '{}', ставлю в точку.", NpcName, pointName);
      putOn(target);
      break;
    }
    takeControl();
    hasPath = headFor(target);
  }

  agent_->resetPath();
  agent_->stop();
  showRunning(false);
  // Sent after a normal arrival and after being placed alike, and also when he stood within
  // ArriveDistance from the start and the loop never ran.
  QuestRuntime::sendComposite(this, "MOVEMENT_REACH_POINT:" + NpcName + ":" + pointName);
}

bool QuestNpcReliableRunToPoint::headFor(Vector3 target) {
  if (!agent_->isOnMesh()) return false;
  NavigationPath path;
  // If no path can be worked out here, the agent is given the bare destination, and its answer
  // decides whether he counts as having a path.
  return agent_->findPath(target, path) ? agent_->setPath(path) : agent_->setDestination(target);
}

void QuestNpcReliableRunToPoint::putOn(Vector3 target) {
  // Warping is tried only on the mesh; if that isn't possible or fails, the object itself is
  // moved.
  if (!agent_->isOnMesh() || !agent_->warp(target)) object().setPosition(target);
}

void QuestNpcReliableRunToPoint::showRunning(bool isRunning) {
  auto* animator = object().find<Animator>();
  if (!animator) return;
  animator->setFlag(BaseMovementController::bMovingAnimatorHash, isRunning);
  // The animator gets a plain 1 or 0, not the agent's real speed.
  animator->setValue(BaseMovementController::fVelocityZAnimatorHash, isRunning ? 1 : 0);
}
