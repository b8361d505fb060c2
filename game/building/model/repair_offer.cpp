/*
 * Prices the repair of a group of items and carries it out. The constructor adds up what the group
 * is made of and scales it by the durability that is missing; points turns the bag or the gold
 * into percentage points, and raiseBy spreads such points over the items. raiseBy leaves the needs
 * and the gold as they were, so the next repair takes a new offer.
 */
#include "game/building/model/repair_offer.h"

#include <algorithm>

#include "engine/maths/rounding.h"
#include "game/building/stock.h"
#include "game/core/game_manager.h"
#include "game/inventory/items/crafting_blueprint.h"

namespace {

constexpr float kGoldWithoutPrice = 0.5f;  // for a unit of what no trader buys
constexpr int kMostAlignings = 8;
constexpr double kNoise = 1e-4;  // of sums of floats, which must not cost a whole unit

double fullDurability(const BuildingItems& items) {
  double sum = 0;
  for (const auto& item : items) sum += item->BuildingInventoryItem()->maxDurability;
  return sum;
}

// Far below 0 where walls were smashed to bits.
double openPercent(const BuildingItems& items) {
  double sum = 0;
  for (const auto& item : items) sum += item->Durability();
  const double full = fullDurability(items);
  return full > 0 ? sum * 100 / full : 0;
}

// The items must not be empty, for the total is divided by their number. With maxima of 100 and
// 300, 10 points are 40 in all and 20 for each.
void changeByPoints(const BuildingItems& items, double points) {
  const auto each =
      static_cast<float>(std::fabs(points) * fullDurability(items) / static_cast<double>(items.size()) / 100);
  points > 0 ? RepairOffer::IncreaseDurablity(items, each) : RepairOffer::DecreaseDurablity(items, each);
}

float owned(const InventoryItemBase& item) {
  return static_cast<float>(Stock::inBag().count(item.ID()));
}

}  // namespace

RepairOffer::RepairOffer(BuildingItems group) : items(std::move(group)) {
  for (const auto& item : items) {
    const auto& blueprint = *item->BuildingInventoryItem();
    // What furniture has only one of is its frame, and does not wear.
    const uint32_t least = buildingTypeOf(blueprint) == BuildingType::Furniture ? 2 : 1;
    for (const auto& row : blueprint.requiredItems) {
      if (row.amount >= least) requiredResources[row.item] += static_cast<float>(row.amount);
    }
  }

  double gold = 0;
  for (auto& [item, amount] : requiredResources) {
    // Until here the amount is the full need: at 75 percent, 8 units become 25 * 8 / 100 = 2. The
    // percent is clamped, so smashed walls cost no more than their whole need.
    amount = (100 - GetRealDurabilityPercent(items)) * amount / 100;
    gold += amount * (item->Coins() != 0 ? item->Coins() : kGoldWithoutPrice);
  }
  requiredGold = roundedUp(gold - kNoise);
}

int RepairOffer::GetDurabilityPercent(const BuildingItems& builtItems) {
  return roundedDown(std::clamp(openPercent(builtItems), 0., 100.));
}

float RepairOffer::GetRealDurabilityPercent(const BuildingItems& builtItems) {
  return static_cast<float>(std::clamp(openPercent(builtItems), 0., 100.));
}

void RepairOffer::IncreaseDurablity(BuildingItems repairBuildingItems, float averageDurability) {
  std::stable_sort(repairBuildingItems.begin(), repairBuildingItems.end(),
                   [](const auto& a, const auto& b) { return a->Durability() > b->Durability(); });
  float carry = 0;
  for (const auto& item : repairBuildingItems) {
    const float wanted = item->Durability() + averageDurability + carry;
    item->SetDurability(wanted);
    // What the item did not keep is passed on: if 100 is the limit, items at 95 and 40 that get 20
    // each end at 100 and 40 + 20 + 15 = 75.
    carry = wanted - item->Durability();
  }
}

void RepairOffer::DecreaseDurablity(const BuildingItems& repairBuildingItems, float averageDurability) {
  for (const auto& item : repairBuildingItems) item->SetDurability(item->Durability() - averageDurability);
}

// It aims at the middle of that percent, where no rounding can make it miss.
void RepairOffer::AlignDurabilityValue(const BuildingItems& repairBuildingItems, int alignDurability) {
  if (repairBuildingItems.empty()) return;
  // One change can fall short when items reach a limit, hence several tries.
  for (int tries = 0; tries < kMostAlignings && GetDurabilityPercent(repairBuildingItems) != alignDurability; ++tries) {
    changeByPoints(repairBuildingItems, alignDurability + 0.5 - openPercent(repairBuildingItems));
  }
}

void RepairOffer::raiseBy(int points) const {
  if (items.empty()) return;
  const int target = GetDurabilityPercent(items) + points;
  if (target >= 100) {
    for (const auto& item : items) item->SetDurability(item->BuildingInventoryItem()->maxDurability);
    return;
  }
  changeByPoints(items, points);
  // Smashed walls at -40 percent show as 0, so 5 points bring them only to -35; this adds the
  // other 40.5 to reach 5.5.
  AlignDurabilityValue(items, target);
}

// Also true when nothing is required.
bool RepairOffer::hasSomeOfEach() const {
  return std::all_of(requiredResources.begin(), requiredResources.end(),
                     [](const auto& need) { return owned(*need.first) > 0; });
}

int RepairOffer::points(PriceType priceType) const {
  double share = 0;
  if (priceType == PriceType::Gold) {
    const double gold = std::max(GameManager::Instance->gold(), 0.f);
    // With nothing to pay the share is 1, which also avoids a division by 0.
    share = requiredGold > gold ? gold / requiredGold : 1;
  } else {
    for (const auto& [item, amount] : requiredResources) {
      // Each resource weighs the same, and a surplus of one does not make up for another: needs of
      // 4 and 2, with 2 and 5 in the bag, give 0.5 / 2 + 1 / 2 = 0.75.
      if (amount > 0) share += std::min(amount, owned(*item)) / amount / static_cast<double>(requiredResources.size());
    }
  }
  const double bought = (100 - std::clamp(openPercent(items), 0., 100.)) * share;
  // Any payment buys at least one point, but no more than are missing: at 62.5 percent a full
  // payment is worth 37.5, rounded up to 38, which is 100 - 62.
  return bought > 0 ? std::min(std::max(roundedUp(bought - kNoise), 1), 100 - GetDurabilityPercent(items)) : 0;
}
