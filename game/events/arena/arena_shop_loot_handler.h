#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/dictionary.h"
#include "game/core/names/short_names.h"
#include "game/core/records/cap_shop_item.h"

class StageLootComplect;

// The ids of the items that the arena's shop may offer at the survivor's stage.
struct ArenaWares {
  std::vector<int> Weapon, Armor, Resources, Repare, Medecine;
};

// Says what an arena's shop may offer, and at what price. The stock goes by the highest stage that the survivor has
// reached there, and by no clock: it is drawn anew for a better tier, and when it is sold out.
class ArenaShopLootHandler {
 public:
  using CapShopItem = Corvane::Inventory::CapShopItem;

  static const StageLootComplect& UpdateCurrentLoot();
  static ArenaWares CurrentWares();

  static bool IsTimeUpdateArenaShop(const Dictionary<int, CapShopItem>& shop);
  static void SaveArenaShopUpdateData();  // the stock has just been drawn
  static void keepTierReached();          // the stages are about to begin again

  static float GetProbabilityArenaCreditShop(uint32_t id);
  static float GetStackSize(int id);
  static int GetDurability(int /*id*/) { return 0; }  // its wear: all is sold new
  static int GetWeaponModificator(int id);
  static void UseModificator(const CapShopItem& offer, InventoryItemBase& item);  // never two parts for one slot
  static int GetPriseWithModification(const InventoryItemBase& item);

 private:
  static const StageLootComplect& CurrentLoot();
};
