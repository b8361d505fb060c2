/*
 * Turns one worn item back into part of its ingredients. The recipe and the item's condition set a
 * range for each row, the dice pick an amount inside it, and the bag must accept the whole draw
 * before the item is touched.
 */
#include "game/crafting/table/disassembly.h"

#include <algorithm>
#include <cmath>

#include "engine/core/run.h"
#include "game/crafting/table/blueprint_rules.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/inventory_item_utility.h"
#include "game/inventory/survivor/inventory_player.h"
#include "game/inventory/survivor/player_manager.h"

namespace Corvane::Inventory {

using Framework::Inventory::InventoryItemUtility;

namespace {

constexpr float kLeastShare = 0.2f, kBestShare = 0.75f;
constexpr float kWreck = 0.2f, kAsGoodAsNew = 0.8f;  // conditions
constexpr const char* kSalvagingPerk = "craftingPerk_SalvagingWearoutEffectReduction";

}  // namespace

std::pair<int, int> GetDisassembleAmount(const ItemAmountRow& row, float condition, uint32_t made) {
  // A recipe that makes several at once splits its row among them: 10 parts for 4 things is a
  // share of 2.5, and no result then exceeds 2. The `max` keeps a count of 0 from dividing by
  // zero.
  const float share = static_cast<float>(row.amount) / static_cast<float>(std::max(made, 1u));
  // No rounding gives back more than went into it.
  const auto whole = [share](float amount) { return static_cast<int>(std::min(amount, std::floor(share))); };
  // A share of 4 gives low 1 (0.8 rounded up) and best 3.
  const int low = whole(std::ceil(kLeastShare * share)), best = whole(std::nearbyint(kBestShare * share));
  if (condition <= kWreck) return {row.item->isCorePart ? low : 0, low};
  // Only core parts are certain here: with a share of 2, another part's least is 0.4, rounded to
  // 0.
  if (condition < kAsGoodAsNew) return {row.item->isCorePart ? low : whole(std::nearbyint(kLeastShare * share)), best};
  return {best, best};
}

std::vector<Yield> yieldsOf(const InventoryItemBase& item) {
  const Blueprint* blueprint = blueprintOf(item);
  const bool isMendedToPieces = item.maxRepair > 0 && item.repair >= item.maxRepair;
  if (!blueprint || isMendedToPieces) return {};
  const auto* player = PlayerManager::inventoryPlayer();
  // The perk counts in hundredths: 0.5 with a perk of 20 is treated as 0.7.
  const float condition =
      item.DurabilityPercentage() + (player ? std::max(player->valueOf(kSalvagingPerk), 0.0f) / 100 : 0);
  std::vector<Yield> yields;
  for (const auto& row : blueprint->requiredItems) {
    const auto [least, most] = GetDisassembleAmount(row, condition, blueprint->resultItems.front().amount);
    if (most > 0) yields.push_back({row.item, least, most});
  }
  return yields;
}

std::optional<ItemRows> disassemble(InventoryItemBase& item) {
  ItemRows drawn;
  for (const Yield& yield : yieldsOf(item)) {
    drawn.push_back({yield.kind, static_cast<uint32_t>(dice().below(yield.least, yield.most + 1))});
  }
  // This comes before the removal, so a refusal leaves the stack as it was.
  if (!item.itemCollection || !InventoryManager::CanAddItems(InventoryItemUtility::EnforceMaxStackSize(drawn))) {
    return std::nullopt;
  }
  item.itemCollection->RemoveUnits(item, 1);
  InventoryManager::AddItems(InventoryItemUtility::RowsToItems(drawn, true));
  return drawn;
}

}  // namespace Corvane::Inventory
