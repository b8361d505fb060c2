#pragma once

#include <vector>

#include "game/locations/loot_generator_settings.h"

ENUM(ArenaN, I, II)
// The five stocks of an arena's shop.
ENUM(ArenaShopLoot, None, Stage1_3, Stage4_6, Stage7_9, Stage20, Stage41)

// What the shop of one arena may offer at one tier. The lists lie in content/LootGeneratorSettings/ArenaShopLootData/.
class StageLootComplect {
 public:
  using List = std::vector<ItemSettings>;

  static const std::vector<StageLootComplect>& AllStagesLoot();

  StageLootComplect(::ArenaN arena, ::ArenaShopLoot tier);

  int GetStackSize(uint32_t id) const;
  int GetDropWeight(uint32_t id) const;
  int GetWeaponModificator(uint32_t id) const;  // how many parts it comes with; −1 for a thing that takes none
  int GetPriseWithModification(const InventoryItemBase& item) const;

  ::ArenaN ArenaN;
  ::ArenaShopLoot ArenaShopLoot;
  List Weapon, Armor, Resources, Repare, Medecine, Furniture;
  int ModificatorMultiplication;  // the price of each part

 private:
  const ItemSettings* entryOf(uint32_t id) const;
};
