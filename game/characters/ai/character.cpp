/*
 * Moves a character over the navigation mesh, either along a path to a point or by one direct
 * step, and brings him to a stop or to his death. MoveTo finds the path, enables the agent and
 * starts a routine that turns him towards the next corner until the way ends; Stop undoes all of
 * this. Once he has walked or stopped, either his agent or his obstacle is enabled, not both. The
 * player's kind makes a direct step from the input axes in each frame.
 */
#include "game/characters/ai/character.h"

#include "engine/animation/animator.h"
#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "engine/navigation/navigation_obstacle.h"
#include "engine/platform/input.h"
#include "engine/scenery/camera.h"
#include "game/characters/ragdoll_die.h"
#include "game/core/if_present.h"
#include "game/inventory/survivor/player_manager.h"
#include "game/locations/location_manager.h"

REGISTER(Character::BaseCharacterController)
REGISTER(Character::PlayerCharacterController)

namespace Character {

namespace {

constexpr float kArrived = 0.5f;
constexpr float kCornerPassed = 0.1f;
constexpr float kDeadlyForce = 200;
constexpr float kDeadZone = 0.05f;
constexpr float kLeastPace = 0.2f;

}  // namespace

void BaseCharacterController::onCreate() {
  navAgent = object().find<Agent>();
  // On a path CheckDestinationReach turns him, and the agent must not do so as well.
  if (navAgent) navAgent->turnsItself = false;
  navObstacle = object().find<NavigationObstacle>();
  if (navObstacle) {
    // With a hole under him, nobody would find a way to him, nor he one from there.
    navObstacle->carves = false;
    navObstacle->setEnabled(false);
  }
  animator = object().find<Animator>();
  setShown(LootObject, false);
}

void BaseCharacterController::onStart() {
  LocationManager::ActiveBaseCharatersList.push_back(this);
}

bool BaseCharacterController::Move() {
  if (movementVector == Vector3() || !navAgent || !navAgent->isEnabled() || !navAgent->isOnMesh()) return false;
  navAgent->move(movementVector);
  return true;
}

bool BaseCharacterController::MoveTo(Vector3 destination) {
  if (!navAgent || distance(object().position(), destination) < StoppingDistance) return false;
  // Spares a path search for a target that hardly moves. The comparison is with the last accepted
  // destination, so small steps add up: at 0.1 a call, the first two are refused and the third, at
  // 0.3, gets a new path.
  if (distance(destination, lastDestinationPosition) < MinimumDeltaDistance) return false;
  const std::optional<NavigationPath> path = CalculatePath(destination);
  if (!path) return false;

  lastDestinationPosition = destination;
  // Stop leaves the agent halted and disabled, so it is enabled and resumed before it gets the
  // path.
  ActivateNavAgent();
  navAgent->resume();
  navAgent->setPath(*path);
  movementVector = {};
  // Only the old watch is ended here. Stop would also disable the agent again and drop those who
  // wait for the arrival.
  destinationReachRoutine.stop();
  destinationReachRoutine = start(CheckDestinationReach(kArrived));
  return true;
}

std::optional<NavigationPath> BaseCharacterController::CalculatePath(Vector3 targetPosition) const {
  NavigationPath path;
  // A path that ends short of its goal counts as none, and MoveTo then leaves his former way
  // untouched.
  if (!navigation().findPath(object().position(), targetPosition, path) || !path.complete()) return std::nullopt;
  return path;
}

Routine BaseCharacterController::CheckDestinationReach(float stoppingDistance) {
  for (Vector3 before = object().position(); navAgent->hasPath() && navAgent->isOnMesh();) {
    // Whoever was put somewhere else has no use for the rest of his way.
    const Vector3 here = object().position();
    const float left = navAgent->remainingDistance();
    if (left <= stoppingDistance || distance(before, here) > left) break;
    before = here;

    const std::vector<Vector3>& corners = navAgent->path().corners;
    // Within 0.1 of the next corner he already looks to the one after it, because the direction to
    // a point underfoot is no guide. With two corners he keeps looking at the last.
    const bool passed = corners.size() > 2 && distance(corners[1], here) < kCornerPassed;
    const Vector3 ahead = (corners[std::min<std::size_t>(passed ? 2 : 1, corners.size() - 1)] - here).atHeight(0);
    // Right above or below the corner no flat direction is left, and he keeps the rotation he has.
    if (ahead != Vector3())
      object().setRotation(slerp(object().rotation(), Rotation::looking(ahead), time().delta() * TurnSpeed));
    co_await nextFrame();
  }
  // Raised on arrival, but also when he was put elsewhere or lost his path. It has to come before
  // Stop, which clears the listeners.
  OnDestinationReached();
  Stop();
}

void BaseCharacterController::LookAt(Vector3 lookToPosition) {
  object().lookAt(lookToPosition);
}

void BaseCharacterController::Stop() {
  if (!navAgent) return;
  navAgent->stop();
  navAgent->setVelocity({});
  DeactivateNavAgent();
  destinationReachRoutine.stop();
  // Those who waited for this arrival must not be told of the next one, also when the way was
  // broken off.
  OnDestinationReached.clear();
  movementVector = {};
}

void BaseCharacterController::setWalking(bool walking) {
  if (navObstacle) navObstacle->setEnabled(!walking);
  if (navAgent) navAgent->setEnabled(walking);
}

bool BaseCharacterController::collapse() {
  IsDead = true;
  Stop();
  auto* ragdollDie = object().find<RagdollDie>();
  if (ragdollDie) ragdollDie->EnableRagdoll(kDeadlyForce);
  return ragdollDie;
}

void PlayerCharacterController::onCreate() {
  // A second one removes his object and leaves `Instance` and the current player as the first one
  // set them.
  if (Instance) return destroy(&object());
  Instance = this;
  if (!object().parent()) keepAcrossScenes(object());
  BaseCharacterController::onCreate();
  if (auto* player = object().find<Player>()) PlayerManager::SetCurrentPlayer(player);
}

void PlayerCharacterController::onFrame() {
  const Camera* camera = mainCamera();
  if (isControlsBlocked || !navAgent || !camera) return;
  const float ahead = input().axis("Vertical");
  const float aside = input().axis("Horizontal");
  const bool isTilted = std::fabs(ahead) > kDeadZone || std::fabs(aside) > kDeadZone;
  // The sum of both axes, cut to 1: 0.5 and 0.3 give 0.8, a full diagonal gives 1, and a slight
  // tilt of 0.06 still gives 0.2. The direction is normalised further down, so this alone sets the
  // speed.
  const float pace = isTilted ? clamp(std::fabs(ahead) + std::fabs(aside), kLeastPace, 1.0f) : 0;
  navAgent->speed = pace * currentVelocity;
  navAgent->avoidance = Avoidance::Low;
  if (animator) animator->setValue("ForwardVelocity", pace);

  const Vector3 right = camera->object().right();
  // Forward is the camera's right turned about the vertical. The camera's own forward would point
  // into the ground when it looks down.
  const Vector3 way = Rotation::about(kUp, -90) * right * ahead + right * aside;
  movementVector = way.normalised() * navAgent->speed * time().delta();
  Move();
}

}  // namespace Character
