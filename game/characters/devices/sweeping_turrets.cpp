/*
 * Turns a gun's head, decides when it fires and sets the damage by distance. In each frame
 * target() names the prey and a line check tells whether it is seen; the head then sweeps or aims,
 * and the answer of aimAt() sets isShooting, which keeps ShootingRoutine() going. The second class
 * brings its own choice of prey, looked up at each physics step, and leaves aiming and firing as
 * they are.
 */
#include "game/characters/devices/sweeping_turrets.h"

#include "engine/animation/animator.h"
#include "engine/core/clock.h"
#include "game/characters/combat.h"
#include "game/characters/weapon_controller.h"
#include "game/core/if_present.h"
#include "game/locations/location_settings.h"

REGISTER(EnemyTurretController)
REGISTER(TurretAntiZombieController)

namespace {

constexpr float kOnTargetDegrees = 2;
constexpr float kAtEndDegrees = 0.5f;
constexpr float kSecondsUntilSmoke = 1.5f;

}  // namespace

void EnemyTurretController::onStart() {
  EnemyCharacterController::onStart();
  setShown(laserEffect, false);
}

BaseCharacterController* EnemyTurretController::target() {
  BaseCharacterController* hero = livingHero();
  return hero && distance(object().position(), hero->object().position()) <= ShootRange ? hero : nullptr;
}

void EnemyTurretController::onFrame() {
  BaseCharacterController* prey = isDie ? nullptr : target();
  const bool sees = prey && !isLineBlocked(object(), prey->object(), ShootRange);
  if (!sees && !isDie) sweep();
  const float away = sees ? distance(object().position(), prey->object().position()) : 0;
  setShooting(sees && aimAt(prey->object()));
  setShown(laserEffect, isShooting && away > laserEffectMinDistance);
}

// Answers whether it points at him now.
bool EnemyTurretController::aimAt(const Object& prey) {
  // The part of the way along the head's own up is taken out, so the head turns without tipping
  // towards prey above or below it.
  const Vector3 way = projectedOnPlane(prey.position() - TurretHead->position(), TurretHead->up());
  // Prey straight above or below leaves no direction to turn to and counts as aimed at.
  if (way == Vector3()) return true;
  const Rotation wanted = Rotation::looking(way);
  TurretHead->setRotation(slerp(TurretHead->rotation(), wanted, time().delta() * coefAttackRotation));
  // A running animator could pose the head against this turn. Die() switches it on again for its
  // own trigger.
  if (animator) animator->setEnabled(false);
  return angleBetween(TurretHead->rotation(), wanted) < kOnTargetDegrees;
}

void EnemyTurretController::sweep() {
  const Rotation end = Rotation::about(kUp, sweepSide_ * angleRotationTurretHead);
  // Each step covers a share of what is left, so the head gets ever slower and may not reach the
  // end exactly; within half a degree it turns back.
  if (angleBetween(TurretHead->localRotation(), end) < kAtEndDegrees) sweepSide_ = -sweepSide_;
  TurretHead->setLocalRotation(slerp(TurretHead->localRotation(), end, time().delta() * coefRotation));
}

void EnemyTurretController::setShooting(bool shooting) {
  if (std::exchange(isShooting, shooting) == shooting) return;
  // Losing its aim for a moment does not reload it any faster.
  if (shooting && !firing_) firing_ = start(ShootingRoutine());
  if (!shooting && weaponController) weaponController->OnRelax();
}

Routine EnemyTurretController::ShootingRoutine() {
  // Shots per second become a wait: a speed of 2 gives 0.5 seconds. If the aim is lost and found
  // again within that wait, the same routine goes on.
  const float interval = 1 / HitAttackSpeed;
  while (isShooting) {
    Shoot();
    co_await seconds(interval);
  }
}

int EnemyTurretController::damageAt(float away) const {
  if (away >= ShootRange) return HitDamage;
  if (away < 1) return std::max(HitDamageMax, HitDamage);
  const auto least = static_cast<float>(HitDamage), most = static_cast<float>(HitDamageMax);
  // With HitDamage 10, HitDamageMax 30 and a range of 5, coef_b is -5 and coef_k is 35, so at 3
  // metres it deals 20. A range of 1 does not divide by zero here, since the two returns above
  // then answer every distance.
  const float coef_b = (most - least) / (1 - ShootRange);
  const float coef_k = (least - ShootRange * most) / (1 - ShootRange);
  // The floor matters when HitDamageMax is the smaller one, as with its default of 0: HitDamage
  // then holds at every distance.
  return std::max(towardZero(coef_b * away + coef_k), HitDamage);
}

void EnemyTurretController::Shoot() {
  // Asked again, because isShooting dates from the last frame and the prey may have died or left
  // the range since.
  BaseCharacterController* prey = target();
  if (!prey || isDie) return;
  if (weaponController) weaponController->OnHit(true);
  strike(*this, *prey, damageAt(distance(object().position(), prey->object().position())), DamageType::Hit);
}

void EnemyTurretController::Die() {
  if (isDie) return;
  EnemyCharacterController::Die();
  if (animator) {
    // aimAt() may have switched it off, and the trigger needs it running.
    animator->setEnabled(true);
    animator->setTrigger("Dead");
  }
  setShown(TurretDeadParticles, true);
  setShown(laserEffect, false);
  callLater(this, &EnemyTurretController::SmokeEffect, kSecondsUntilSmoke);
}

void EnemyTurretController::ActivateHowLootContainer() {
  EnemyCharacterController::ActivateHowLootContainer();
  if (animator) animator->setTrigger("Dead");
  // Unlike after Die(), the smoke comes without a wait.
  SmokeEffect();
}

void EnemyTurretController::SmokeEffect() {
  setShown(smokeEffect, true);
}

void TurretAntiZombieController::onStart() {
  EnemyTurretController::onStart();
  UnRegister();
}

void TurretAntiZombieController::onPhysicsStep() {
  currentTarget = isDie ? nullptr : FindCurrentTarget();
}

BaseCharacterController* TurretAntiZombieController::FindCurrentTarget() const {
  if (!LocationSettings::Instance) return nullptr;
  // The first enemy in the list's order that is in range is taken, not the nearest.
  for (BaseCharacterController* enemy : LocationSettings::Instance->EnemyBaseControllers) {
    if (enemy && distance(TurretHead->position(), enemy->object().position()) <= ShootRange) return enemy;
  }
  return nullptr;
}

BaseCharacterController* TurretAntiZombieController::target() {
  // The prey was chosen at a physics step and may have died before this frame asks.
  return currentTarget && !currentTarget->isDead() ? currentTarget.get() : nullptr;
}
