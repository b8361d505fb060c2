#pragma once

#include "game/characters/enemies/enemy_character_controller.h"
#include "game/core/names/short_names.h"

struct Survivor_LocationDataSO;

// On each body that a hostile survivor can have.
class SurvivorPartsHolder : public Component {
 public:
  Ref<Object> WeaponEquipTransform;

  FIELDS(WeaponEquipTransform)
};

// Somebody who survives as the player does, and wants what he has. Body, clothes and weapon are drawn when he first
// appears; he fights with what these are worth, and leaves them as his loot.
class SurvivorCharacterController : public Saved<Survivor_LocationDataSO, EnemyCharacterController> {
 public:
  using Item = InventoryItemBase;

  struct SurvivorEquip {
    Ref<Item> Prefab;          // none: he goes without
    int Durability = 50;       // percent that are left of it,
    int DeltaDurability = 20;  // give or take so many points
    float Chance = 50;         // percent that it takes part in the draw

    FIELDS(Prefab, Durability, DeltaDurability, Chance)
  };

  void SetStartHealth() override;
  int TakeDamage(int damage, DamageType tDamage, bool playSound, bool isPlayerHit, float headshotChance) override;
  void Die() override;

  // Clips call these.
  void Hit() override;
  void Shoot() override;
  void Aim();
  void Relax();

  void ActivateHowLootContainer() override;

  void onStart() override;

  std::vector<Ref<Object>> SurvivorVariant;
  std::vector<SurvivorEquip> HeadItems, BodyItems, LegsItems, BootsItems, WeaponItems;

  // What was drawn, as places in the lists; −1 before the draw.
  int randomHeadNum = -1, randomBodyNum = -1, randomLegsNum = -1, randomBootsNum = -1;
  int randomWeaponNum = -1, randomAppearanceNum = -1;
  uint32_t HeadID = 0, BodyID = 0, LegsID = 0, BootsID = 0, WeaponID = 0;

  float currentWeaponRange = 1;
  int currentWeaponDamage = 9;
  float currentAttackSpeed = 0.8f;

  FIELDS(SurvivorVariant, HeadItems, BodyItems, LegsItems, BootsItems, WeaponItems)
  OPERATIONS(Aim, Relax)

 protected:
  void write(Survivor_LocationDataSO& record) const override;
  void read(const Survivor_LocationDataSO& record) override;

  Ref<SurvivorPartsHolder> partsHolder;

 private:
  // Answers the entries of all that he has on.
  std::vector<const SurvivorEquip*> dress();
  void arm(const Item* weapon);
  void carry(const std::vector<const SurvivorEquip*>& things);
};
