/*
 * Walks a character to a goal or under direct control, and lets an obstacle stand in for his agent
 * while he stands. `MoveTo` searches a way, gives it to the agent and starts a routine that
 * watches the rest of it and at last raises `OnDestinationReached`, on which a patrol hangs its
 * next leg. A movement vector other than zero takes over in `onFrame` and drops that way. Becoming
 * Idle, Attacking or Dead runs through `Stop`, which also clears the subscribers of the arrival,
 * so whoever waits for it must subscribe after `MoveTo`. A list shared by the bodies of a run lets
 * them slide past and shove each other.
 */
#include "game/characters/base_movement_controller.h"

#include <algorithm>
#include <cmath>

#include "engine/animation/animator.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "engine/navigation/navigation_obstacle.h"
#include "game/core/names/tags.h"
#include "game/world/resource_controller.h"

REGISTER(BaseMovementController)

namespace {

constexpr float kSameGoal = 0.01f;
constexpr float kCornerPassed = 0.1f;
constexpr float kArrivalSlack = 0.03f;  // agents come to rest a hair before their stopping distance
constexpr float kTeleportReach = 0.5f;
constexpr float kHardlyMoved = 0.002f, kAlmostThere = 0.25f, kSecondsHeldUp = 0.3f;
constexpr float kPatrolStoppingDistance = 0.5f;
constexpr float kShouldersWidth = 0.35f, kPaceAside = 1, kNotWorthAStep = 0.01f;
constexpr float kGivingWay = 0.25f;  // the part of a step against a body by which the body yields

// Everybody who might stand in somebody's way.
PerRun<std::vector<Ref<BaseMovementController>>> bodies;

// Who strikes can be told only while nobody stands in another: whoever fights side by side steps aside, to his left or
// right, and lets in those who press on from behind.
void makeRoomInMelee(const BaseMovementController& he) {
  // The distance is taken on the flat, and half of what is missing falls to him. With radii of 0.3
  // each, 0.95 is wanted; at 0.75 from somebody straight to his left, 0.2 is missing and he goes
  // 0.1 to the right. Neighbours on both sides cancel out.
  const Agent& legs = *he.navAgent;
  const Vector3 here = he.object().position();
  float aside = 0;
  for (const BaseMovementController* other : bodies) {
    if (!other || other == &he || !other->isRunning() || other->IsDead() || !other->navAgent) continue;
    const Vector3 between = (here - other->object().position()).atHeight(0);
    const float missing = legs.radius + other->navAgent->radius + kShouldersWidth - between.length();
    if (missing > 0) aside += dot(between.normalised(), he.object().right()) * missing / 2;
  }
  if (std::fabs(aside) < kNotWorthAStep) return;
  // At most `kPaceAside` metres per second, so that he shuffles instead of jumping: 0.02 in a
  // frame of 0.02 s.
  const float most = kPaceAside * time().delta();
  const Vector3 there = here + he.object().right() * clamp(aside, -most, most);
  he.object().setPosition(navigation().trace(here, there, legs.areas).point);
}

const char* nameOf(PathStatus status) {
  return status == PathStatus::Complete ? "complete" : status == PathStatus::Partial ? "partial" : "invalid";
}

}  // namespace

void BaseMovementController::onCreate() {
  State = CharacterState::Idle;
  navAgent = object().find<Agent>();
  animator = object().find<Animator>();
  navObstacle = object().find<NavigationObstacle>();
  if (navObstacle) {
    // With holes in the ground, a ring of attackers would lock their victim in for good.
    navObstacle->carves = false;
    // He starts with his agent in charge; `useObstacle` turns this on when he stops.
    navObstacle->setEnabled(false);
  }
  UpdateMovingSpeed();

  // The list outlives its bodies, so each newcomer sweeps out references that have gone empty.
  // Only those with an agent enter it.
  std::erase_if(bodies, [](const auto& body) { return !body; });
  if (navAgent) bodies.push_back(this);
}

void BaseMovementController::onFrame() {
  // This stands before the check of the mesh because `Stop`, on the way into Attacking, switches
  // off the agent of whoever has an obstacle.
  if (State == CharacterState::Attacking && navAgent && object().tag() != Tags::kPlayer) makeRoomInMelee(*this);
  if (IsDead() || !navAgent || !navAgent->isOnMesh()) return;
  if (movementVector_ == Vector3{}) {
    velocity_ = {};
    const bool busy = State == CharacterState::Interacting || State == CharacterState::Attacking;
    // Without stick, goal, watch or business he falls back to Idle. This also ends Moving after an
    // arrival, unless a subscriber has sent him on.
    if (moveToPosition == Vector3{} && !remainingDistanceRoutine && !busy) ChangeState(CharacterState::Idle);
    return;
  }

  // The stick wins over a way: the watch is stopped with it, so no arrival is told for a walk that
  // was broken off.
  if (navAgent->hasPath() || navAgent->isPathPending()) {
    navAgent->resetPath();
    navAgent->setVelocity({});
    remainingDistanceRoutine.stop();
  }
  // He walks where he looks, not along the vector, whose length doesn't count either; `turnTo`
  // brings his look round to it.
  velocity_ = object().forward() * navAgent->speed;
  navAgent->move(slideAlongBodies(velocity_ * time().delta()));
  moveToPosition = {};
}

// What of a step would lead into somebody else is taken off it, and shoves him a little.
Vector3 BaseMovementController::slideAlongBodies(Vector3 step) {
  const Vector3 here = object().position();
  for (BaseMovementController* other : bodies) {
    if (!other || other == this || !other->isRunning() || other->IsDead() || !other->navAgent) continue;
    const Vector3 between = other->object().position() - here;
    const Vector3 towards = between.atHeight(0).normalised();
    // Only the part of the step that points at the body is taken, so a slanting step keeps its
    // sideways part. The gap is measured with its height, which leaves out people on another
    // floor. With radii of 0.3 each and a gap of 0.65, a straight step of 0.1 would end at 0.55:
    // it is taken off whole, and the other yields 0.025.
    const float into = dot(step, towards);
    if (into <= 0 || between.length() - into > navAgent->radius + other->navAgent->radius) continue;
    step -= towards * into;
    other->giveWay(towards * (into * kGivingWay));
  }
  return step;
}

void BaseMovementController::giveWay(Vector3 step) {
  if (!hasWalked_) return;
  const Vector3 here = object().position();
  // All or nothing: a shove that the edge of the ground would interrupt isn't done at all.
  if (!navigation().trace(here, here + step, navAgent->areas).interrupted) object().setPosition(here + step);
}

void BaseMovementController::keepSeat() {
  // `giveWay` refuses from now on, until `MoveTo` or `walkAlong` sets him on a way.
  hasWalked_ = false;
  if (navObstacle) navObstacle->setEnabled(false);
}

void BaseMovementController::setMovementVector(Vector3 vector) {
  movementVector_ = vector;
  // This is one frame's turn, so a full turn needs the vector to be set again in each frame.
  if (vector != Vector3{}) turnTo(object().position() + vector);
}

void BaseMovementController::Move(Vector3 vector) {
  if (IsDead()) return;
  // After a stop the agent may be switched off, and `onFrame` moves nobody whose agent isn't on
  // the mesh.
  useAgent();
  setMovementVector(vector);
}

void BaseMovementController::turnTo(Vector3 place, float haste) {
  const Vector3 direction = (place - object().position()).atHeight(0).normalised();
  if (direction == Vector3{}) return;
  // Each call takes a share of the angle that is left: at a `TurnSpeed` of 20 and 0.02 s it is
  // 0.4, so of 90 degrees 54 remain. Height is ignored, so he never tilts.
  object().setRotation(slerp(object().rotation(), Rotation::looking(direction), time().delta() * TurnSpeed * haste));
}

void BaseMovementController::face(Vector3 place) {
  const Vector3 direction = (place - object().position()).atHeight(0).normalised();
  if (direction != Vector3{}) object().setRotation(Rotation::looking(direction));
}

// False has two meanings. Dead, without an agent or nearer than `stopAt`, he is left as he was;
// without a complete way he becomes Idle, which drops the subscribers. In neither case does this
// call lead to an arrival.
bool BaseMovementController::MoveTo(Vector3 position, float stopAt) {
  if (IsDead() || !navAgent || distance(object().position(), position) < stopAt) return false;
  // Asking again for the same goal costs no search, and the walk keeps the stopping distance that
  // it began with.
  if (State == CharacterState::Moving && distance(position, moveToPosition) < kSameGoal && navAgent->path().complete())
    return true;

  ChangeState(CharacterState::Moving);
  // A stop leaves the state as it is, but has put the obstacle in the agent's place.
  useAgent();
  // A vector left over would make `onFrame` throw the new way out again.
  movementVector_ = {};
  navAgent->stoppingDistance = stoppingDistance = stopAt;
  moveToPosition = position;
  navAgent->resume();

  if (navAgent->findPath(position, tmpPath) && tmpPath.complete()) {
    navAgent->setPath(tmpPath);
    hasWalked_ = true;
    // The old watch must not announce its arrival for the new goal. On a patrol this runs inside
    // that very announcement, which is the last thing a watch does.
    remainingDistanceRoutine.stop();
    remainingDistanceRoutine = start(CheckRemainingDistance());
    return true;
  }

  logInfo("{} finds no way: on the mesh {}, path {}", object().name(), navAgent->isOnMesh(), nameOf(tmpPath.status));
  // Searched for the log only: it tells whether a way exists that his own agent didn't find.
  const bool found = navigation().findPath(object().position(), position, tmpPath);
  logInfo("Over all kinds of ground: found {}, path {}", found, nameOf(tmpPath.status));
  ChangeState(CharacterState::Idle);
  return false;
}

// Neither death, agent nor state is looked at here, and the path needs at least one corner: the
// caller answers for that.
void BaseMovementController::walkAlong(const NavigationPath& path, float stopAt) {
  useAgent();
  movementVector_ = {};
  moveToPosition = path.corners.back();
  navAgent->stoppingDistance = stoppingDistance = stopAt;
  navAgent->resume();
  navAgent->setPath(path);
  hasWalked_ = true;
  // A hunter gets a new way in every frame; the watch over the old one serves for it, too.
  if (!remainingDistanceRoutine) remainingDistanceRoutine = start(CheckRemainingDistance());
}

Routine BaseMovementController::CheckRemainingDistance() {
  // Never inside `MoveTo`: its caller subscribes to the arrival afterwards.
  turnAlongPath();
  Vector3 before = object().position();
  float heldUpFor = 0;
  co_await nextFrame();

  while (navAgent->isRunning() && navAgent->isOnMesh()) {
    if (jumpsNow()) {
      co_await nextFrame();
      // The place is noted anew in the air, so that the landing doesn't count as being put
      // somewhere else.
      before = object().position();
      continue;
    }
    const float left = navAgent->remainingDistance();
    if (!navAgent->isPathPending() && left <= stoppingDistance + kArrivalSlack) break;
    // Whoever was put somewhere else has no use for the rest of his way.
    const float moved = distance(before, object().position());
    // With 3 m left, a stopping distance of 0.5 and a speed of 4, only more than 3 m within one
    // frame counts as being moved by others.
    if (moved > std::max({stoppingDistance, left, navAgent->speed * time().delta() * 2})) break;
    // His goal may lie behind the edge of something: whoever gets no further just before it has arrived.
    heldUpFor = moved < kHardlyMoved && left < stoppingDistance + kAlmostThere ? heldUpFor + time().delta() : 0;
    if (heldUpFor > kSecondsHeldUp) break;
    turnAlongPath();
    before = object().position();
    co_await nextFrame();
  }

  // However the loop ended, an arrival is told, even when the agent has left the mesh. `Stop`
  // can't be used here: it would clear the subscribers before they hear of it.
  moveToPosition = movementVector_ = {};
  navAgent->stop();
  navAgent->setVelocity({});
  OnDestinationReached();
}

void BaseMovementController::turnAlongPath() {
  const std::vector<Vector3>& corners = navAgent->path().corners;
  if (corners.size() < 2) return;
  // Corner 0 is where the way began. Once he stands on corner 1, the direction to it would swing
  // about, so he looks to the next.
  const bool passed = corners.size() > 2 && distance(corners[1], object().position()) < kCornerPassed;
  turnTo(corners[passed ? 2 : 1]);
}

bool BaseMovementController::TeleportTo(Vector3 position) {
  const auto place = navigation().nearest(position, kTeleportReach, navAgent ? navAgent->areas : kAllAreas);
  if (!place) return false;
  // An agent that is switched on anew forgets his way and finds his feet.
  const bool walks = navAgent && navAgent->isEnabled();
  if (walks) navAgent->setEnabled(false);
  object().setPosition(*place);
  if (walks) navAgent->setEnabled(true);
  return true;
}

void BaseMovementController::StartPatrol(const std::vector<Vector3>& patrollingPoints, int startPoint) {
  patrolPoints = patrollingPoints;
  if (patrolPoints.empty()) return;
  // A start outside the list means the first point.
  patrolMoveToPoint = startPoint >= 0 && startPoint < std::ssize(patrolPoints) ? startPoint : 0;
  if (!MoveTo(patrolPoints[patrolMoveToPoint], kPatrolStoppingDistance)) return;
  // Removed first, since a second subscription would skip a point at each arrival. Added only
  // after `MoveTo`, whose failure clears the event.
  OnDestinationReached.remove(this, &BaseMovementController::ContinuePatrolling);
  OnDestinationReached.add(this, &BaseMovementController::ContinuePatrolling);
}

void BaseMovementController::ContinuePatrolling() {
  if (patrolPoints.empty()) return;
  // After the last point comes the first: of three, (2 + 1) % 3 gives 0. When `MoveTo` refuses,
  // `Stop` also unsubscribes, and the round is over until `StartPatrol`.
  patrolMoveToPoint = (patrolMoveToPoint + 1) % static_cast<int>(patrolPoints.size());
  if (!MoveTo(patrolPoints[patrolMoveToPoint], kPatrolStoppingDistance)) Stop();
}

void BaseMovementController::Stop() {
  if (!navAgent) return;
  // The agent is halted before `useObstacle` may switch it off.
  navAgent->stop();
  navAgent->setVelocity({});
  useObstacle();
  remainingDistanceRoutine.stop();
  OnDestinationReached.clear();
  movementVector_ = moveToPosition = {};
}

void BaseMovementController::ChangeState(CharacterState newState) {
  if (newState == State) return;
  State = newState;
  switch (newState) {
    case CharacterState::Moving:
      useAgent();
      break;
    case CharacterState::Idle:
    case CharacterState::Attacking:
      Stop();
      break;
    case CharacterState::Dead:
      Stop();
      // `Stop` has just switched the obstacle on; a corpse should block nobody.
      if (navObstacle) navObstacle->setEnabled(false);
      hideMarker();
      break;
    default:
      // The remaining states change neither legs nor the animator's flag.
      return;
  }
  if (animator) animator->setFlag(bMovingAnimatorHash, newState == CharacterState::Moving);
}

void BaseMovementController::useAgent() {
  if (navObstacle) navObstacle->setEnabled(false);
  if (navAgent) navAgent->setEnabled(true);
}

void BaseMovementController::useObstacle() {
  if (!navObstacle) return;
  if (navAgent) navAgent->setEnabled(false);
  navObstacle->setEnabled(true);
}

void BaseMovementController::hideMarker() {
  if (auto* marker = object().find<ResourceController>()) marker->Marked(false);
}

void BaseMovementController::Attack(Object*, int attackCount) {
  // Asking for five with three hashes draws among three; zero or less plays nothing.
  const int count = std::min(attackCount, static_cast<int>(attackHashes.size()));
  if (animator && count > 0) animator->setTrigger(attackHashes[dice().below(0, count)]);
}

void BaseMovementController::AttackSwitch() {
  // Unlike `useObstacle`, this leaves the agent as it is.
  if (navObstacle) navObstacle->setEnabled(true);
}

void BaseMovementController::UpdateMovingSpeed() {
  // The animator learns of a changed multiplier only through this call.
  if (animator) animator->setValue(MovingSpeedMultiplayerHash, MovingSpeedMultiplayer);
}

bool BaseMovementController::HasParameter(NameHash hash, Animator* animator) {
  return animator && animator->has(hash);
}
