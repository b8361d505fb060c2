#pragma once

#include "engine/core/component.h"

class SoundSource;

// The places on which the gun tower's rockets come down.

// Shows one of four patterns.
class AttackPointSettings : public Component {
 public:
  void ShowAttackArea(int type);  // in the order of the fields

  void onCreate() override;

  Ref<Object> OneShootArea, TwoShootsArea, FourShootsArea, LineShootArea;

  FIELDS(OneShootArea, TwoShootsArea, FourShootsArea, LineShootArea)
};

// First a warning, then the blast.
class ShootAreaSettings : public Component {
 public:
  void ShowEffects() { start(warnAndBlast()); }

  Ref<Object> Area;
  Ref<Object> Effect;
  Ref<SoundSource> sound;
  float ExplosiveDelay = 1;

  FIELDS(Area, Effect, sound, ExplosiveDelay)

 private:
  Routine warnAndBlast();
};

// Hurts the survivor if he is still in its area a moment after it was switched on.
class AttackDamage : public Component {
 public:
  void onEnable() override;
  void onAreaEnter(Collider& other) override;
  void onAreaExit(Collider& other) override;

  int Damage = 30;
  float ExplosiveDelay = 0.75f;

  FIELDS(Damage, ExplosiveDelay)

 private:
  bool playerEnter = false;
};
