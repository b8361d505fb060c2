#pragma once

#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/enemies/enemy_movement_controller.h"

ENUM(EnemyShootingType, Rifle, Pistol)

// An enemy with a gun. Badly hurt, he either binds his wounds or backs off. He never loses a limb.
class EnemyCharacterControllerShooting : public EnemyCharacterController {
 public:
  int TakeDamage(int clearDamage, DamageType tDamage, bool playSound, bool isPlayerHit, float headshotChance) override;
  void Die() override;

  // Clips call these.
  void Shoot() override;
  void Relax();

  void onStart() override;

  EnemyShootingType shootingType = EnemyShootingType::Rifle;
  float HealPercentage = 0.2f;              // of his full health
  float HealChanse = 30;                    // percent
  std::vector<Ref<Object>> WeaponVariants;  // one of them is switched on

  FIELDS(shootingType, HealPercentage, HealChanse, WeaponVariants)
  OPERATIONS(Relax)
};

// He shoots from as far as his `CloseAttackRange`, and steps aside every few seconds.
class EnemyMovementControllerShooting : public EnemyMovementController {
 public:
  void HauntPlayer(BaseCharacterController& characterToHunt, float distanceToHunt) override;
  void Relax() { AttackCompleted(); }

  float relocationDelay = 3;  // seconds of shooting
  bool CanRunAway = false;    // he backs off after this shot

  FIELDS(relocationDelay)
  OPERATIONS(Relax)

 private:
  void relocateIfDue();
  void relocate(Vector3 step);

  float relocationTimer = 0;
  bool onRelocation = false;
  Ref<BaseCharacterController> prevTargetToHunt;
};
