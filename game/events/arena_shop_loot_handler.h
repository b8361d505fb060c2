/*
 * Answers the arena shop's questions with fixed values: empty wares, a probability of 10, and 0
 * for durability and parts. Two answers depend on what is passed in, namely whether the shop needs
 * new goods and what an item costs.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/dictionary.h"
#include "game/core/not_built.h"
#include "game/core/records/cap_shop_item.h"
#include "game/inventory/items/inventory_item_base.h"

// The ids of the items that the arena's shop may offer at the survivor's stage.
struct ArenaWares {
  std::vector<int> Weapon, Armor, Resources, Repare, Medecine;
};

// Draws what the arena's shop offers.
class ArenaShopLootHandler {
 public:
  using CapShopItem = Corvane::Inventory::CapShopItem;

  static ArenaWares CurrentWares() {
    notBuilt("ArenaShopLootHandler::CurrentWares");
    return {};
  }
  // The contents alone decide, and no clock is asked: a shop with even one cell left is not
  // renewed.
  static bool IsTimeUpdateArenaShop(const Dictionary<int, CapShopItem>& shop) { return shop.empty(); }
  static void SaveArenaShopUpdateData() { notBuilt("ArenaShopLootHandler::SaveArenaShopUpdateData"); }

  static float GetProbabilityArenaCreditShop(uint32_t) {
    notBuilt("ArenaShopLootHandler::GetProbabilityArenaCreditShop");
    return 10;
  }
  static int GetDurability(int /*id*/) { return 0; }
  static int GetWeaponModificator(int /*id*/) { return 0; }
  static void UseModificator(const CapShopItem&, InventoryItemBase&) {
    notBuilt("ArenaShopLootHandler::UseModificator");
  }
  // This is the item's bare price in credits, with nothing added for parts.
  static int GetPriseWithModification(const InventoryItemBase& item) { return item.ArenaCreditCoins(); }
};
