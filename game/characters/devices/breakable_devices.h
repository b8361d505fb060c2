#pragma once

#include "game/characters/base_character_controller.h"
#include "game/core/place_saving/saved.h"

struct StationaryDevice_DataSO;

// A machine that the survivor goes for like an enemy. It has no armour, quests count it as a kill when it breaks, and
// it stays broken.
class BreakableDevice : public BaseCharacterController, public Saved<StationaryDevice_DataSO> {
 public:
  std::string Name() const override;
  std::string GetLocalizationNameKey() const override { return termOfNpc(LocalizationNameKey); }
  void SetStartHealth() override { Health = StartHealth; }
  int TakeDamage(int damage, DamageType tDamage, bool playSound, bool isPlayerHit, float headshotChance) override;
  void Die() override;
  // What is seen of it, also when a saved game brings it back broken.
  virtual void Breaking();

  void onStart() override;

  std::string LocalizationNameKey;
  std::string QuestName;
  bool isBroken = false;  // it has told the quests

  FIELDS(LocalizationNameKey, QuestName, isBroken)

 protected:
  void write(StationaryDevice_DataSO& record) const override;
  void read(const StationaryDevice_DataSO& record) override;

  bool looksBroken_ = false;
};

// A charge or a barrel. What its end does to those around it is up to its clip "Die".
class ExplodingDeviceCharacterController : public BreakableDevice {
 public:
  void Breaking() override;

  Ref<Object> objectSolidState;
  float timeDestroyAfterDie = 0;  // 0: the wreck stays

  FIELDS(objectSolidState, timeDestroyAfterDie)
};

// A thing to use against enemies, and none itself: whoever counts those who are left leaves it out.
bool isExplosive(const BaseCharacterController* character);

// A transmitter or a pump, which comes apart in steps.
class StationaryDeviceCharacterController : public BreakableDevice {
 public:
  bool isHarmless() const override { return true; }
  void Breaking() override;

  // The clip of its breaking calls these.
  void SwapContainer();
  void BreakSoundStart();

  void onCreate() override;

  Ref<Animator> BreakingState;
  Ref<Object> BreakingStateOff;
  Ref<Object> BreakingStateOn;
  Ref<Object> BrokenState;
  Ref<Object> Explosion;

  FIELDS(BreakingState, BreakingStateOff, BreakingStateOn, BrokenState, Explosion)
  OPERATIONS(SwapContainer, BreakSoundStart)

 protected:
  void read(const StationaryDevice_DataSO& record) override;
};
