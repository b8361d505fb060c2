#pragma once

#include "game/characters/base_movement_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/core/names/short_names.h"

// A follower's legs and blows. He strikes as the survivor does with the same weapon, and stays turned to his foe.
class FollowerMovementController : public BaseMovementController {
 public:
  void ChangeState(CharacterState newState) override;
  void SetIdle();
  void SetWeapon(const InventoryItemBase* weapon);  // none is bare hands
  // Without `ignoreState` an attack that is under way goes on, at the new target.
  void Attack(Object* target, bool ignoreState);
  // His clips have let go of an attack without saying so, as they do when it is cut short.
  bool isBackFromAttack() const;
  void Sneak(bool sneaks);
  int patrolPoint() const { return patrolMoveToPoint; }

  void onCreate() override;
  void onFrame() override;

  float SneakingSpeed = 0.5f;
  bool isSneaking = false;
  PlayerMovementController::DoubleIntType currentWeaponType;

  FIELDS(SneakingSpeed)

 private:
  Ref<Object> attackTarget;
  double attackedAt_ = 0;
};
