#pragma once

#include "game/characters/base_movement_controller.h"
#include "game/characters/loot_character_controller.h"

struct Fauna_LocationDataSO;

// The legs of an animal that only ever flees.
class FaunaMovementController : public BaseMovementController {
 public:
  void RunAway();
  void StopMoving();
  void ChangeState(CharacterState newState) override;

  // For cutscenes: no animal attacks by itself.
  void LongRangeAttack();
  void CloseRangeAttack(bool value);

  void onStart() override { Stop(); }

  OPERATIONS(RunAway, LongRangeAttack, CloseRangeAttack)
};

// Game: it grazes, flees from whoever doesn't sneak, and leaves meat and hide. Its death brings no experience, and no
// quest hears of it.
class FaunaCharacterController : public Saved<Fauna_LocationDataSO, LootCharacterController> {
 public:
  std::string Name() const override;
  std::string GetLocalizationNameKey() const override { return termOfNpc(LocalizationNameKey); }
  bool isHarmless() const override { return true; }
  void SetStartHealth() override { SetHealth(StartHealth); }
  int TakeDamage(int damage, DamageType tDamage, bool playSound, bool isPlayerHit, float headshotChance) override;
  void Die() override;
  void ActivateHowLootContainer() override { becomeBody(); }

  void onCreate() override;
  void onStart() override;
  void onFrame() override;

  std::string LocalizationNameKey;
  Ref<FaunaMovementController> movementController;

  FIELDS(LocalizationNameKey)

 protected:
  void write(Fauna_LocationDataSO& record) const override;
  void read(const Fauna_LocationDataSO& record) override;
};
