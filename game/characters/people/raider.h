#pragma once

#include "game/characters/people/survivor_character_controller.h"
#include "game/characters/people/survivor_movement_controller.h"

class BuildingItemController;

// A raider at the survivor's home. He has come for the walls: his swings are for them alone, and he can't be killed.
class RaiderCharacterController : public SurvivorCharacterController {
 public:
  void SetStartHealth() override { SetHealth(StartHealth); }
  bool canBeKilled() const override { return false; }
  int TakeDamage(int damage, DamageType tDamage, bool playSound, bool isPlayerHit, float headshotChance) override;
  void Hit() override;
  void ActivateWreckingWeapon() { holdTool(true); }
  void DeactivateWreckingWeapon() { holdTool(false); }

  void onStart() override;

  Ref<Item> WrekingWeaponPrefab;

  FIELDS(WrekingWeaponPrefab)

 private:
  void holdTool(bool tool);

  Ref<Object> wreckingWeaponGO;
};

// He goes as far towards the survivor as there is a way, and hacks at whatever he touches where it ends.
class RaiderMovementController : public SurvivorMovementController {
 public:
  void HauntPlayer(BaseCharacterController& characterToHunt, float distanceToHunt) override;
  bool MoveToPlayer(float stoppingDistance) override;
  void PerformAttack() override;
  void PerformWreckingHit();
  // The first piece of the home that he touches and that still stands.
  BuildingItemController* obstacle();

  void onStart() override;
  void onAreaEnter(Collider& other) override;
  void onAreaExit(Collider& other) override;

 protected:
  void afterHerosDeath() override { ChangeState(CharacterState::Idle); }
  void endAttack() override;

 private:
  std::vector<Ref<BuildingItemController>> CollidedDestructableObjects;
};
