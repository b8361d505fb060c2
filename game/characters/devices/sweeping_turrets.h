#pragma once

#include "game/characters/enemies/enemy_character_controller.h"

// A gun that sweeps to and fro until it sees the survivor, swings round to him and fires; the nearer he is, the more it
// hurts. In all else it is an enemy.
class EnemyTurretController : public EnemyCharacterController {
 public:
  void Shoot() override;
  void Die() override;
  void ActivateHowLootContainer() override;
  void SmokeEffect();
  // On the straight line from `HitDamageMax` at one metre to `HitDamage` at the end of its range.
  int damageAt(float distance) const;

  void onStart() override;
  void onFrame() override;

  Ref<Object> TurretHead;
  Ref<Object> TurretDeadParticles;
  float ShootRange = 5;
  int HitDamageMax = 0;
  bool isShooting = false;
  Ref<Object> laserEffect;
  float laserEffectMinDistance = 0;
  Ref<Object> smokeEffect;
  float coefAttackRotation = 0;        // how fast it turns when it aims,
  float coefRotation = 0;              // and when it sweeps
  float angleRotationTurretHead = 45;  // to each side

  FIELDS(TurretHead, TurretDeadParticles, ShootRange, HitDamageMax, isShooting, laserEffect, laserEffectMinDistance,
         smokeEffect, coefAttackRotation, coefRotation, angleRotationTurretHead)

 protected:
  // Whom it would shoot at now; whether it sees him is asked afterwards.
  virtual BaseCharacterController* target();

 private:
  bool aimAt(const Object& prey);
  void sweep();
  void setShooting(bool shooting);
  Routine ShootingRoutine();

  float sweepSide_ = -1;
  RoutineHandle firing_;
};

// The same gun on the survivor's side.
class TurretAntiZombieController : public EnemyTurretController {
 public:
  BaseCharacterController* FindCurrentTarget() const;

  void onStart() override;
  void onPhysicsStep() override;

 protected:
  BaseCharacterController* target() override;

 private:
  Ref<BaseCharacterController> currentTarget;
};
