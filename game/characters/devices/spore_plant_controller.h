#pragma once

#include "game/characters/base_character_controller.h"

class Particles;
class Sound;
class SoundSource;

// A plant that puffs poison at a survivor who comes near. A puff that it has begun finds him wherever he is.
class SporePlantController : public BaseCharacterController {
 public:
  std::string Name() const override;
  std::string GetLocalizationNameKey() const override { return termOfNpc(LocalizationNameKey); }
  void SetStartHealth() override { Health = StartHealth; }
  int TakeDamage(int damage, DamageType tDamage, bool playSound, bool isPlayerHit, float headshotChance) override;
  void Die() override;
  void DeadBody();

  void onStart() override;
  void onFrame() override;

  int sporePlantDamage = 6;
  float TargetingDistance = 10;  // of his way to it
  float minPeriod = 0;           // its rest after a puff
  float maxPeriod = 0;
  float delayTimeShoot = 0;  // it swells for so long
  std::string LocalizationNameKey;
  std::vector<Ref<Particles>> sporaGazzEffect;
  std::vector<Ref<Sound>> sporaAudioClips;  // puff, death, pain
  Ref<Object> bloodFX;
  Ref<SoundSource> sound;

  FIELDS(sporePlantDamage, TargetingDistance, minPeriod, maxPeriod, delayTimeShoot, LocalizationNameKey,
         sporaGazzEffect, sporaAudioClips, bloodFX, sound)

 private:
  enum Cry { kPuff, kDeath, kPain };

  Routine SporePlantShoot();
  void cry(Cry which);

  RoutineHandle cycle_;
  bool hasDied_ = false;
};
