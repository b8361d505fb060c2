#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/name_hash.h"
#include "engine/navigation/navigation_path.h"

class Agent;
class Animator;
class NavigationObstacle;

// The legs of a character: they know what he is busy with, walk him to a point or along a round, and follow a stick.
// While he stands, his obstacle takes the place of his agent, so that others walk around him.
class BaseMovementController : public Component {
 public:
  MEMBER_ENUM(CharacterState, Idle, Moving, Sneaking, Interacting, Attacking, Arriving, Dead)

  static constexpr NameHash bIsDeadAnimatorHash = "IsDead";
  static constexpr NameHash bMovingAnimatorHash = "Moving";
  static constexpr NameHash fVelocityZAnimatorHash = "Velocity Z";
  static constexpr NameHash MovingSpeedMultiplayerHash = "MovingSpeedMultiplayer";
  static constexpr NameHash tWeaponSwitchAnimatorHash = "InstantSwitchTrigger";
  static constexpr NameHash iWeaponAnimatorHash = "Weapon";
  static constexpr NameHash iWeaponRightAnimatorHash = "RightWeapon";
  static constexpr NameHash iWeaponSubtypeAnimatorHash = "WeaponSubtype";

  virtual void ContinuesMoveTo(Object* /*followObject*/) {}
  virtual void StopContinuesMoveTo() {}
  virtual bool TeleportTo(Vector3 position);
  // True when he is on his way; `OnDestinationReached` tells of his arrival.
  virtual bool MoveTo(Vector3 position, float stoppingDistance);
  virtual void StartPatrol(const std::vector<Vector3>& patrollingPoints, int startPoint);
  void ContinuePatrolling();
  // Leaves the state alone, and drops everybody who waited for his arrival.
  virtual void Stop();
  virtual void Die() { ChangeState(CharacterState::Dead); }
  virtual void ChangeState(CharacterState newState);
  bool IsDead() const { return State == CharacterState::Dead; }

  // Under direct control he turns towards the vector and walks ahead, until it is zero again.
  void Move(Vector3 vector);
  Vector3 movementVector() const { return movementVector_; }
  void setMovementVector(Vector3 vector);
  Vector3 Velocity() const { return velocity_; }
  // On a seat he is in nobody's way, and nobody shoves him off it until he walks again.
  void keepSeat();
  // One frame's turn towards a place, at `haste` times his `TurnSpeed`; or the whole turn at once.
  void turnTo(Vector3 place, float haste = 1);
  void face(Vector3 place);

  void Attack(Object* target, int attackCount);  // plays one of the first `attackHashes`
  void AttackSwitch();
  void UpdateMovingSpeed();
  static bool HasParameter(NameHash hash, Animator* animator);

  // What enemies answer for themselves; it decides how often their way to the survivor is searched.
  virtual bool huntsTheHero() const { return false; }  // at all
  virtual bool isHuntingNow() const { return false; }
  virtual bool isInJump() const { return false; }
  // Whether he is in the air, or takes off because the ground ends before him.
  virtual bool jumpsNow() { return false; }

  void onCreate() override;
  void onFrame() override;

  Event<> OnDestinationReached;

  std::vector<int> attackHashes{NameHash("Attack1Trigger"), NameHash("Attack2Trigger"), NameHash("Attack3Trigger")};
  CharacterState State = CharacterState::Idle;
  float MovingSpeed = 0;
  float MovingSpeedMultiplayer = 1;
  float TurnSpeed = 20;
  float SearchRange = 8;
  float distanceToPlayer = 0;  // in a straight line; subclasses keep it
  Ref<Object> Target;

  Ref<Agent> navAgent;
  Ref<NavigationObstacle> navObstacle;
  Ref<Animator> animator;

  FIELDS(State, MovingSpeed, MovingSpeedMultiplayer, TurnSpeed, SearchRange)
  OPERATIONS(AttackSwitch, Stop)

 protected:
  void walkAlong(const NavigationPath& path, float stopAt);  // which somebody has found before
  Routine CheckRemainingDistance();
  void useAgent();     // to walk
  void useObstacle();  // to stand; who has none keeps his agent
  void hideMarker();

  Vector3 moveToPosition;  // zero: he has no goal
  float stoppingDistance = 0;
  RoutineHandle remainingDistanceRoutine;
  NavigationPath tmpPath;
  std::vector<Vector3> patrolPoints;
  int patrolMoveToPoint = 0;

 private:
  void turnAlongPath();
  Vector3 slideAlongBodies(Vector3 step);
  void giveWay(Vector3 step);

  Vector3 movementVector_;
  Vector3 velocity_;
  bool hasWalked_ = false;  // turrets, barrels and whoever sits have not, and can't be shoved
};
