/*
 * Works out what an item costs in caps, credits and arena credits. Each price starts from the
 * item's Coins stat and multiplies it by a rate chosen by category; for some categories wear
 * lowers it. Caps and credits count the whole stack, while the arena price looks at the coins
 * alone.
 */
#include <algorithm>
#include <cmath>

#include "engine/maths/rounding.h"
#include "game/events/arena_shop_loot_handler.h"
#include "game/inventory/inventory_item_base.h"
#include "game/inventory/inventory_player.h"
#include "game/inventory/player_manager.h"

// What things cost. An item has one price of its own, its coins; every shop makes its own price of that.

namespace Framework::Inventory {

namespace {

using enum ItemNameCategory;

constexpr const char* kTradersPricesPerk = "communicationPerk_TradersPrices";
constexpr int kGrenadePrice = 300;  // in credits
constexpr int kCreditsPerCoin = 8;

struct Rate {
  float factor;
  bool byWear;
};

// How many caps a coin is worth, and whether a worn thing costs less.
Rate capRate(const InventoryItemBase& item) {
  // The first match decides, so a weapon gets 12 even if it also belongs to a later category.
  // Whatever is neither weapon nor clothes gets 5.5, and only things that are used up keep their
  // full price when worn.
  if (item.IsOf(Weapons)) return {12, true};
  if (item.IsOf(Clothes)) return {10, true};
  const bool isUsedUp =
      item.IsOf(Food) || item.IsOf(CollectiveFood) || item.IsOf(CookedFood) || item.IsOf(Heal) || item.IsOf(Trash);
  return {5.5f, !isUsedUp};
}

Rate creditRate(const InventoryItemBase& item, int itemNameCategory) {
  switch (static_cast<ItemNameCategory>(itemNameCategory)) {
    case Weapons:
    case Modifiers:
    case WeaponUnique:
      return {12, true};
    case Clothes:
      return {10, true};
    case Food:
    case CollectiveFood:
    case CookedFood:
    case Resources:
    case MinedResources:
    case Trash:
      // The reanimator gets its higher rate only when the given category is one of this group;
      // under Heal it gets 5 like the rest.
      return {item.Is(ItemName::Heal_Reanimator) ? 10.0f : 5.5f, false};
    case Heal:
    case Furniture:
    case FurnitureCompleted:
    case HomeFurniture:
      return {5, false};
    default:
      return {5.5f, true};
  }
}

}  // namespace

float InventoryItemBase::Coins() const {
  return statValue(stats, "Coins");
}

int InventoryItemBase::CoinsValueCalculation(std::string_view statName) const {
  // The named stat only says whether the thing has a price here; its size does not enter the sum.
  if (!(statValue(stats, statName) > 0)) return 0;

  const Rate rate = capRate(*this);
  float price = Coins() * rate.factor;
  if (rate.byWear) price *= DurabilityPercentage();
  price *= static_cast<float>(currentStackSize);

  const InventoryPlayer* player = Framework::General::PlayerManager::inventoryPlayer();
  const IStat* perk = player ? player->stats().Get(ItemManager::database()->stat(kTradersPricesPerk)) : nullptr;
  // The perk is a discount in percent. A weapon with 10 coins, a durability factor of 0.5 and a
  // stack of 1 comes to 10 * 12 * 0.5 = 60, and a perk of 10 makes that 54.
  if (perk && perk->currentValue() > 0) price -= price * perk->currentValue() / 100;
  return roundedUp(price);
}

int InventoryItemBase::CreditCoins() const {
  // A fixed price, whatever the stack, the wear or the coins.
  if (Is(ItemName::Resources_EMGrenade)) return kGrenadePrice;
  // Rounding comes before the factor of 8, so prices go in steps of 8: 5.5 becomes 6 and then 48,
  // not 44.
  return CalculateValueCreditCoins(category ? static_cast<int>(category->ID) : 0) * kCreditsPerCoin;
}

// The category comes from the caller and may differ from the item's own. Repair kits keep their
// full price however worn they are.
int InventoryItemBase::CalculateValueCreditCoins(int itemNameCategory) const {
  const Rate rate = creditRate(*this, itemNameCategory);
  const bool isRepairKit = Is(ItemName::Resources_ArmorRepairKit) || Is(ItemName::Resources_WeaponRepairKit);
  const float state = rate.byWear && !isRepairKit ? DurabilityPercentage() : 1;
  return roundedUp(state * Coins() * rate.factor * static_cast<float>(currentStackSize));
}

int InventoryItemBase::Arena2CreditCoins() const {
  // Infinite coins can't be turned into an int, so they give 0. Otherwise 2.5 coins make 250, and
  // a remaining fraction is dropped.
  return std::isinf(Coins()) ? 0 : towardZero(Coins() * 100);
}

float InventoryItemBase::ProbabilityCapShop() const {
  return statValue(stats, "Probability CapShop");
}

float InventoryItemBase::ProbabilityArenaCreditShop() const {
  return ArenaShopLootHandler::GetProbabilityArenaCreditShop(_id);
}

}  // namespace Framework::Inventory
