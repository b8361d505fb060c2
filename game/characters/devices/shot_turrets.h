#pragma once

#include "game/characters/base_character_controller.h"

class Sound;
class SoundSource;

// A simple turret: it has no armour, leaves nothing, and is whole again on the next visit.
class ShotTurret : public BaseCharacterController {
 public:
  void SetStartHealth() override { Health = StartHealth; }
  int TakeDamage(int damage, DamageType tDamage, bool playSound, bool isPlayerHit, float headshotChance) override;
  void Die() override;

  void onStart() override;

  Ref<Object> TurretHead;
  Ref<Object> ShootEffectPosition;
  Ref<Object> TurretShootEffect;  // a template
  Ref<SoundSource> TurretAudioSource;
  Ref<Sound> TurretShootSound;
  Ref<Sound> TurretDeadSound;
  Ref<Object> TurretDeadParticles;
  int TurretDamage = 6;
  float TargetingDistance = 10;

  FIELDS(TurretHead, ShootEffectPosition, TurretShootEffect, TurretAudioSource, TurretShootSound, TurretDeadSound,
         TurretDeadParticles, TurretDamage, TargetingDistance)

 protected:
  void lookAt(const Object& prey);
  void flash(float seconds);

  RoutineHandle shot_;
  bool isDestroyed = false;
};

// Fires slow bullets, which always arrive, at a survivor who could walk straight up to it.
class TurretController : public ShotTurret {
 public:
  std::string Name() const override;
  std::string GetLocalizationNameKey() const override { return termOfNpc(LocalizationNameKey); }
  void Die() override;

  void onFrame() override;

  Ref<Object> TurretBullet;  // a template
  float BulletSpeed = 10;    // flights a second
  std::string LocalizationNameKey;

  FIELDS(TurretBullet, BulletSpeed, LocalizationNameKey)

 private:
  Routine TurrelShoot();
};

// Fires at enemies in a narrow arc before it.
class TurretDefenseController : public ShotTurret {
 public:
  TurretDefenseController() { TargetingDistance = 5; }

  void Die() override;
  BaseCharacterController* FindCurrentTarget() const;

  void onStart() override;
  void onPhysicsStep() override;

  Ref<Animator> StateAnimator;
  Ref<Animator> AnimatedTurret;

  FIELDS(StateAnimator, AnimatedTurret)

 private:
  Routine TurrelShoot(BaseCharacterController& prey);
};
