/*
 * Drives a follower's walking speed and animator through the states that the base controller
 * keeps. SetWeapon notes the weapon's family, Attack draws a blow from it and records the time,
 * and onFrame keeps him turned to attackTarget while the state is Attacking. isBackFromAttack
 * compares that time and the animator's pose to tell whether the attack is over.
 */
#include "game/npcs/followers/follower_movement_controller.h"

#include "engine/animation/animator.h"
#include "engine/core/run.h"
#include "engine/navigation/agent.h"
#include "game/characters/people/outfit.h"
#include "game/inventory/items/inventory_item_base.h"

REGISTER(FollowerMovementController)

namespace {

constexpr double kSecondsToBeginABlow = 0.3;

}  // namespace

void FollowerMovementController::onCreate() {
  BaseMovementController::onCreate();
  animator->setValue(fVelocityZAnimatorHash, 1);
  Sneak(false);
}

void FollowerMovementController::onFrame() {
  BaseMovementController::onFrame();
  if (State == CharacterState::Attacking && attackTarget) turnTo(attackTarget->position());
}

void FollowerMovementController::ChangeState(CharacterState newState) {
  BaseMovementController::ChangeState(newState);
  if (newState != CharacterState::Dead) return;
  // A dead follower must neither be steered by the agent nor start a clip from a trigger that was
  // set before he fell.
  navAgent->setEnabled(false);
  animator->resetTriggers();
}

// Also ends a round that he stands in the middle of.
void FollowerMovementController::SetIdle() {
  ChangeState(CharacterState::Idle);
  Stop();
}

void FollowerMovementController::SetWeapon(const InventoryItemBase* weapon) {
  Animator& figure = *object().find<Animator>();
  currentWeaponType = gripOf(weapon).family;
  takeStance(figure, weapon);
  if (State == CharacterState::Attacking) figure.setTrigger(tWeaponSwitchAnimatorHash);
}

void FollowerMovementController::Attack(Object* target, bool ignoreState) {
  attackTarget = target;
  animator->setFlag("Attacking", true);
  if (!ignoreState && State == CharacterState::Attacking) return;
  ChangeState(CharacterState::Attacking);
  attackedAt_ = time().now();
  animator->setTrigger(PlayerMovementController::drawBlow(currentWeaponType));
}

bool FollowerMovementController::isBackFromAttack() const {
  // Just after Attack the animator may still be in its old Idle pose, so an attack begun at 10.0 s
  // is not taken as finished before 10.3 s.
  if (State != CharacterState::Attacking || time().now() < attackedAt_ + kSecondsToBeginABlow) return false;
  const AnimationState* pose = animator->state();
  return pose && pose->tag == "Idle" && !animator->isChanging();
}

void FollowerMovementController::Sneak(bool sneaks) {
  isSneaking = sneaks;
  navAgent->speed = (sneaks ? SneakingSpeed : MovingSpeed) * MovingSpeedMultiplayer;
  animator->setFlag("Sneaking", sneaks);
}
