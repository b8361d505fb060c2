#pragma once

#include "game/characters/enemies/enemy_character_controller.h"

// An enemy whom only the survivor's own blows can finish. He may heal, or not die at all. His armour knows no limit:
// above 100, blows do him good.
class EnemySpecialCharacterController : public EnemyCharacterController {
 public:
  int TakeDamage(int clearDamage, DamageType tDamage, bool playSound, bool isPlayerHit, float headshotChance) override;
  void StartPeriodicityHealing();
  void StopPeriodicityHealing() { isHealing = false; }

  bool isImmortal = false;  // below `minHealth` he is whole again
  int minHealth = 0;

  FIELDS(isImmortal, minHealth)
  OPERATIONS(StartPeriodicityHealing, StopPeriodicityHealing)

 private:
  Routine PeriodicityHealing();

  bool isHealing = false;
  RoutineHandle healing_;
};

// His blow is for the survivor alone, who can step out of its way.
class BossCharacterController : public EnemyCharacterController {
 public:
  void Hit() override;
};

// Hurts the survivor when a clip, an area or a cutscene says so.
class DamagePlayer : public Component {
 public:
  void TakeDamage();

  int damage = 1000;

  FIELDS(damage)
  OPERATIONS(TakeDamage)
};
