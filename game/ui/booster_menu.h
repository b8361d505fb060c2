#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// One boost on the screen, with the time it has left.
class TinctureItem : public Component {
 public:
  virtual void TinctureTimer(float totalSeconds) = 0;
};

// The row of boosts that are at work.
class BoosterMenu : public Component {
 public:
  static inline PerRun<Ref<BoosterMenu>> Instance;

  virtual void ShowMenu() = 0;
  virtual void UpResistanceDamage() = 0;
  virtual void UpDamageColdWeapons() = 0;
  virtual void UpInvisibleGenom() = 0;
  virtual void UpHealthRegenerator() = 0;
  virtual void UpSpeedAccelerator() = 0;
  virtual void UpUnarmedDamage() = 0;
  virtual void UpEnergyRecovery() = 0;

  Ref<TinctureItem> tinctureItem_0;
  Ref<TinctureItem> tinctureItem_1;
  Ref<TinctureItem> invisibleGenomBooster;
  Ref<TinctureItem> healthRegeneratorBooster;
  Ref<TinctureItem> speedAcceleratorBooster;
  Ref<TinctureItem> unarmedDamageBooster;
  Ref<TinctureItem> energyRecoveryBooster;
};
