#pragma once

#include "game/characters/enemies/enemy_character_controller.h"

struct StationaryDevice_DataSO;

// A jammer works for as long as the home's generator has fuel.
class SignalJammerController : public Component {
 public:
  void onStart() override;

  Ref<Component> anim;  // what moves it

  FIELDS(anim)

 private:
  void followGenerator();
};

// One that can be broken. It dies like an enemy, and is saved like a device.
class SignalJammerDamageController : public Saved<StationaryDevice_DataSO, EnemyCharacterController> {
 public:
  std::string Name() const override;
  bool isHarmless() const override { return true; }
  int TakeDamage(int damage, DamageType tDamage, bool playSound, bool isPlayerHit, float headshotChance) override;
  void Die() override;
  void Breaking();
  void BreakSoundStart();

  Ref<Object> BreakingStateOff;
  Ref<Object> BreakingStateOn;
  Ref<Object> Explosion;
  bool isBroken = false;

  FIELDS(BreakingStateOff, BreakingStateOn, Explosion, isBroken)
  OPERATIONS(BreakSoundStart)

 protected:
  bool isUsedUp() const override { return false; }
  void write(StationaryDevice_DataSO& record) const override;
  void read(const StationaryDevice_DataSO& record) override;
};
