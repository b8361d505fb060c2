#pragma once

#include <optional>

#include "engine/core/per_run.h"
#include "engine/navigation/navigation_path.h"
#include "game/characters/base_character_controller.h"

class RagdollDie;

ENUM(Faction, All = -1, Player, Kadavr, Wild, Survivor)

// A second kind of character, for scenes in which others fight among themselves: one component that walks, strikes and
// dies, and whose animator is told patterns by their numbers. The survivor and his enemies know nothing of them.
namespace Character {

// A character as behaviours steer him: his side, his health, his legs and his target.
class BaseCharacterController : public Component {
 public:
  static constexpr float TurnSpeed = 10;
  static constexpr float StoppingDistance = 0.25f;
  static constexpr float MinimumDeltaDistance = 0.25f;

  virtual Faction GetFaction() const = 0;
  virtual int TakeDamage(int damage, DamageType damageType, BaseCharacterController* source, int hitAccuracy,
                         int armorPenetrating, float armoMelting, bool canDismember) = 0;
  virtual void Die() = 0;
  virtual void Attack() {}

  virtual bool Move();  // by `movementVector`, at once
  // False when he is there already, was sent there last, or has no way.
  virtual bool MoveTo(Vector3 destinationPoint);
  virtual void LookAt(Vector3 lookToPosition);
  virtual void Stop();
  std::optional<NavigationPath> CalculatePath(Vector3 targetPosition) const;
  void ActivateNavAgent() { setWalking(true); }
  void DeactivateNavAgent() { setWalking(false); }

  // Clips call these.
  virtual void IdleAnimationCompleted() {}
  virtual void AttackAnimationCompleted() {}
  virtual void AttackAnimationHit() {}
  virtual void AttackAnimationShoot() {}

  void onCreate() override;
  void onStart() override;

  Event<> OnDestinationReached;
  bool IsDead = false;
  int health = 0;
  int armor = 0;
  int dodge = 0;
  float currentVelocity = 0;
  Ref<Object> LootObject;
  int raycastLayers = -1;  // of what blocks his sight
  Ref<BaseCharacterController> AttackTarget;
  float LinearDistanceToAttackTarget = 0;  // at the last search

  FIELDS(IsDead, health, currentVelocity, LootObject, raycastLayers)
  OPERATIONS(IdleAnimationCompleted, AttackAnimationCompleted, AttackAnimationHit, AttackAnimationShoot)

 protected:
  bool collapse();  // false for one without a ragdoll

  Ref<Agent> navAgent;
  Ref<Animator> animator;
  Vector3 movementVector;

 private:
  void setWalking(bool walking);
  Routine CheckDestinationReach(float stoppingDistance);

  Ref<NavigationObstacle> navObstacle;
  Vector3 lastDestinationPosition;
  RoutineHandle destinationReachRoutine;
};

// One of them who follows the stick. Nothing hurts him.
class PlayerCharacterController : public BaseCharacterController {
 public:
  static inline PerRun<Ref<PlayerCharacterController>> Instance;

  Faction GetFaction() const override { return Faction::Player; }
  int TakeDamage(int, DamageType, BaseCharacterController*, int, int, float, bool) override { return 0; }
  void Die() override { collapse(); }
  void BlockUserControls() { isControlsBlocked = true; }
  void EnableUserControls() { isControlsBlocked = false; }

  void onCreate() override;
  void onFrame() override;

  OPERATIONS(BlockUserControls, EnableUserControls)

 private:
  bool isControlsBlocked = false;
};

}  // namespace Character
