#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/maths/rounding.h"
#include "game/core/share_manager.h"
#include "game/events/arena/arena_shop_loot_handler.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/survivor/inventory_player.h"
#include "game/inventory/survivor/player_manager.h"

// What things cost. An item has one price of its own, its coins; every shop makes its own price of that.

namespace Framework::Inventory {

namespace {

using Corvane::Inventory::ShareItem;
using enum ItemNameCategory;

constexpr const char* kTradersPricesPerk = "communicationPerk_TradersPrices";
constexpr std::string_view kCapShop = "Probability CapShop";
constexpr int kCreditsPerCoin = 8;

struct Rate {
  float factor;
  bool byWear;
};

// How many caps a coin is worth, and whether a worn thing costs less.
Rate capRate(const InventoryItemBase& item) {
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

// What is worn to its maximum or beyond is worth nothing, never less.
float conditionOf(const InventoryItemBase& item) {
  return std::max(item.DurabilityPercentage(), 0.0f);
}

// The things of the adventurer's running offer.
std::optional<ShareItem> offered(const ShareManager& shares, uint32_t id) {
  for (const ShareItem& item : shares.CurrentShareItems()) {
    if (item.ID == id) return item;
  }
  return std::nullopt;
}

bool isOfferedWeapon(const ShareManager& shares, const InventoryItemBase& item) {
  const auto kinds = shares.CurrentShareIweapons();
  return item.IsOf(Weapons) && std::count(kinds.begin(), kinds.end(), static_cast<int>(item.WeaponSubtype));
}

}  // namespace

float InventoryItemBase::Coins() const {
  return statValue(stats, "Coins");
}

// Offers 2 to 5 are about certain things, which are for sale whatever their own chance says; 1 and 6 make the cap
// shop's own goods cheaper. Most count only when the player has done their tasks.
int InventoryItemBase::CoinsValueCalculation(std::string_view statName) const {
  const ShareManager* shares = ShareManager::Instance;
  const int offer = shares ? shares->CurrentShare() : 0;
  const bool isOffered = offer >= 2 && offer <= 5 && offered(*shares, _id);
  if (!isOffered && !(statValue(stats, statName) > 0)) return 0;

  const Rate rate = capRate(*this);
  float price = Coins() * rate.factor;
  if (rate.byWear) price *= conditionOf(*this);
  price *= static_cast<float>(currentStackSize);
  const InventoryPlayer* player = PlayerManager::inventoryPlayer();
  const float perk = player ? player->valueOf(kTradersPricesPerk) : 0;
  if (perk > 0) price -= price * perk / 100;
  const int full = roundedUp(price);

  const bool isCheaper = isOffered
                             ? offer == 4 || offer == 5
                             : statName == kCapShop && (offer == 1 || (offer == 6 && isOfferedWeapon(*shares, *this)));
  if (!isCheaper || !shares->CurrentShareTask()) return full;
  return towardZero(shares->CurrentSharePercent() * static_cast<float>(full) / 100);
}

int InventoryItemBase::CreditCoins() const {
  if (creditPrice) return creditPrice;
  return CalculateValueCreditCoins(category ? static_cast<int>(category->ID) : 0) * kCreditsPerCoin;
}

int InventoryItemBase::CalculateValueCreditCoins(int itemNameCategory) const {
  const Rate rate = creditRate(*this, itemNameCategory);
  const float state = rate.byWear && !isRepairKit() ? conditionOf(*this) : 1;
  return roundedUp(state * Coins() * rate.factor * static_cast<float>(currentStackSize));
}

int InventoryItemBase::Arena2CreditCoins() const {
  return std::isinf(Coins()) ? 0 : towardZero(Coins() * 100);
}

float InventoryItemBase::ProbabilityCapShop() const {
  const float own = statValue(stats, kCapShop);
  const ShareManager* shares = ShareManager::Instance;
  const int offer = shares ? shares->CurrentShare() : 0;
  if (!offer) return own;

  // An offer of weapons or medicine leaves only its own things of that kind in the shop.
  const bool isTaskDone = shares->CurrentShareTask();
  const bool isAboutWeapons = IsOf(Weapons) && (offer == 4 || (offer == 3 && isTaskDone));
  const bool isAboutMedicine = own > 0 && IsOf(Heal) && (offer == 5 || (offer == 2 && isTaskDone));
  if ((isAboutWeapons || isAboutMedicine) && !shares->CurrentShareItems().empty()) {
    const auto item = offered(*shares, _id);
    return item ? static_cast<float>(item->weight) : 0;
  }
  if (own > 0 && offer == 6 && isOfferedWeapon(*shares, *this)) return static_cast<float>(shares->CurrentShareWeight());
  return own;
}

float InventoryItemBase::ProbabilityArenaCreditShop() const {
  return ArenaShopLootHandler::GetProbabilityArenaCreditShop(_id);
}

}  // namespace Framework::Inventory
