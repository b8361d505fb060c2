/*
 * Runs turrets that wait for prey in range, turn their head to it and fire one shot at a time.
 * ShotTurret holds what they share: damage, death, aiming and the flash. TurretController looks
 * for the survivor on each frame, TurretDefenseController for enemies on each physics step, and
 * both keep the running TurrelShoot in shot_, which holds back the next shot until it ends. The
 * damage is dealt by the routine itself and no bullet has to hit anything.
 */
#include "game/characters/devices/shot_turrets.h"

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "engine/navigation/navigation.h"
#include "game/characters/combat.h"
#include "game/core/if_present.h"
#include "game/core/player/audio_settings.h"
#include "game/locations/location_settings.h"

REGISTER(ShotTurret)
REGISTER(TurretController)
REGISTER(TurretDefenseController)

namespace {

constexpr float kReloadSeconds = 1;
constexpr float kDefenceShotSeconds = 0.3f;
constexpr float kDefenceArc = 22;  // degrees to each side

}  // namespace

void ShotTurret::onStart() {
  BaseCharacterController::onStart();
  if (TurretAudioSource && AudioSettings::Instance) AudioSettings::Instance->SetMixerSound(TurretAudioSource);
  start(StationaryCalculateDistanceToPlayer());
}

int ShotTurret::TakeDamage(int damage, DamageType tDamage, bool, bool, float) {
  takeBare(*this, damage, tDamage);
  return damage;
}

void ShotTurret::Die() {
  // takeBare calls Die for every blow that leaves less than 1 health, and this lets only the first
  // one through. BaseCharacterController::Die is not called from here.
  if (std::exchange(isDestroyed, true)) return;
  retire(*this);
  if (animator) animator->setTrigger("Dead");
  if (TurretAudioSource) TurretAudioSource->playSound(TurretDeadSound);
  setShown(TurretDeadParticles, true);
}

void ShotTurret::lookAt(const Object& prey) {
  // The prey's height is replaced by that of the head, so the head turns sideways but never tips
  // up or down.
  TurretHead->lookAt(prey.position().atHeight(TurretHead->position().y));
}

void ShotTurret::flash(float seconds) {
  if (TurretShootEffect) destroy(&instantiate(*TurretShootEffect, ShootEffectPosition), seconds);
  if (TurretAudioSource) TurretAudioSource->playSound(TurretShootSound);
}

std::string TurretController::Name() const {
  return nameOfNpc(LocalizationNameKey);
}

void TurretController::Die() {
  ShotTurret::Die();
  // A wreck has full health again, so isDestroyed and not Health tells whether this turret still
  // works.
  Health = StartHealth;
}

void TurretController::onFrame() {
  const BaseCharacterController* hero = livingHero();
  if (!hero || isDestroyed) return;
  const Vector3 prey = hero->object().position();
  if (distance(prey, object().position()) >= TargetingDistance) return;
  if (navigation().trace(prey, object().position()).interrupted) return;
  // Comes before the check of shot_, so the head goes on following him during the flight and the
  // reload.
  lookAt(hero->object());
  if (!shot_) shot_ = start(TurrelShoot());
}

// A flight takes 1 / BulletSpeed seconds however far he is: at 10 that is 0.1 seconds, and a frame
// of 0.025 seconds moves flown on by about 0.25. The end point is read anew each frame, so the
// bullet bends after him. With the pause for reloading, shots come about 1.1 seconds apart.
Routine TurretController::TurrelShoot() {
  flash(1 / BulletSpeed);
  const Ref<Object> bullet = TurretBullet ? &instantiate(*TurretBullet, ShootEffectPosition) : nullptr;
  for (float flown = 0; flown < 1; flown += time().delta() * BulletSpeed) {
    const Vector3 muzzle = ShootEffectPosition->position();
    const BaseCharacterController* hero = livingHero();
    if (bullet && hero) bullet->setPosition(lerp(muzzle, hero->object().position().atHeight(muzzle.y), flown));
    co_await nextFrame();
  }
  destroy(bullet);
  hurtHero(TurretDamage);
  co_await seconds(kReloadSeconds);
}

void TurretDefenseController::onStart() {
  ShotTurret::onStart();
  // Takes the turret out of the registered characters once the base classes have done their start.
  UnRegister();
}

void TurretDefenseController::Die() {
  Health = 0;
  // Has to come before ShotTurret::Die, which sets isDestroyed and would keep the trigger from
  // ever being set.
  if (!isDestroyed && StateAnimator) StateAnimator->setTrigger("Dead");
  ShotTurret::Die();
}

void TurretDefenseController::onPhysicsStep() {
  if (isDestroyed || shot_) return;
  if (BaseCharacterController* prey = FindCurrentTarget()) {
    shot_ = start(TurrelShoot(*prey));
  } else if (AnimatedTurret) {
    AnimatedTurret->setFlag("Attack", false);
  }
}

// Returns the first match in the order of the list, which need not be the nearest. The arc is
// measured from the head's parent, because the head itself turns with each shot and would carry
// the arc along. Height counts for the distance but not for the angle: an enemy 4 away and 20
// degrees to the side is taken, one at 25 degrees is not.
BaseCharacterController* TurretDefenseController::FindCurrentTarget() const {
  if (!LocationSettings::Instance) return nullptr;
  for (BaseCharacterController* enemy : LocationSettings::Instance->EnemyBaseControllers) {
    if (!enemy || enemy->Health < 1) continue;
    const Vector3 way = enemy->object().position() - TurretHead->position();
    if (way.length() <= TargetingDistance &&
        angleBetween(TurretHead->parent()->forward(), way.atHeight(0)) < kDefenceArc)
      return enemy;
  }
  return nullptr;
}

// The prey is hurt at once and not touched after the wait, by which time it may be gone. The wait
// only spaces the shots.
Routine TurretDefenseController::TurrelShoot(BaseCharacterController& prey) {
  lookAt(prey.object());
  if (StateAnimator) StateAnimator->setFlag("Attack", true);
  flash(kDefenceShotSeconds);
  prey.TakeDamage(TurretDamage, DamageType::None, true, false, 0);
  co_await seconds(kDefenceShotSeconds);
}
