/*
 * Turns items into rows of an item and an amount and back, splits amounts that exceed the maximum
 * stack, and applies the stats of an item to a character or takes them off again. Rows point to
 * the items they came from, while items made from rows or by splitting are copies. All splitting
 * goes through stacksOf.
 */
#include "game/inventory/items/inventory_item_utility.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "game/inventory/survivor/inventory_player.h"

namespace Framework::Inventory {

namespace {

// 25 of at most 10 are 10, 10 and 5.
std::vector<uint32_t> stacksOf(uint32_t amount, uint32_t maxStackSize) {
  // A maximum of 0 is treated as 1; otherwise amount would never shrink and the loop would not
  // end. An amount of 0 gives no stacks.
  std::vector<uint32_t> stacks;
  while (amount) {
    stacks.push_back(std::min(amount, std::max(maxStackSize, 1u)));
    amount -= stacks.back();
  }
  return stacks;
}

InventoryItemBase* copyWith(InventoryItemBase& item, uint32_t amount) {
  InventoryItemBase& copy = item.CreateCopy();
  copy.currentStackSize = amount;
  return &copy;
}

}  // namespace

InventoryItemUtility::Rows InventoryItemUtility::ItemsToRows(const Items& items) {
  Rows rows;
  for (const auto& item : items) {
    // Empty places are dropped here because the splitting that follows reads row.item without a
    // test.
    if (item) rows.push_back({item, item->currentStackSize});
  }
  return EnforceMaxStackSize(rows);
}

InventoryItemUtility::Rows InventoryItemUtility::EnforceMaxStackSize(const Rows& rows) {
  Rows split;
  for (const ItemAmountRow& row : rows) {
    for (const uint32_t amount : stacksOf(row.amount, row.item->maxStackSize)) split.push_back({row.item, amount});
  }
  return split;
}

// Each row must have an item. Without abideMaxStackSize each row becomes one copy, however large
// its amount.
InventoryItemUtility::Items InventoryItemUtility::RowsToItems(const Rows& rows, bool abideMaxStackSize) {
  Items items;
  for (const ItemAmountRow& row : abideMaxStackSize ? EnforceMaxStackSize(rows) : rows) {
    items.emplace_back(copyWith(*row.item, row.amount));
  }
  return items;
}

InventoryItemUtility::Items InventoryItemUtility::EnforceMaxStackSize(InventoryItemBase* item) {
  if (!item) return {};
  // A stack within its limit comes back as the same object, without a copy.
  if (item->currentStackSize <= item->maxStackSize) return {item};
  Items stacks;
  for (const uint32_t amount : stacksOf(item->currentStackSize, item->maxStackSize)) {
    stacks.emplace_back(copyWith(*item, amount));
  }
  // The copies are made from the item, so it can go only after the loop. The caller's pointer is
  // dead from here on if the item was an instance; anything else is left alone.
  if (item->IsInstanceObject()) destroyNow(&item->object());
  return stacks;
}

InventoryItemUtility::Items InventoryItemUtility::EnforceMaxStackSize(const Items& items) {
  Items all;
  for (const auto& item : items) {
    const Items stacks = EnforceMaxStackSize(item.get());
    all.insert(all.end(), stacks.begin(), stacks.end());
  }
  return all;
}

// Use and UnUse differ only in sign, so taking off reverses what putting on added.
float InventoryItemUtility::GetMultiplier(SetItemPropertiesAction action) {
  return action == SetItemPropertiesAction::UnUse ? -1 : 1;
}

void InventoryItemUtility::SetItemProperty(ICharacterStats* character, const StatDecorator& stat,
                                           SetItemPropertiesAction action) {
  if (character) character->stats().Set(stat, GetMultiplier(action), true);
}

void InventoryItemUtility::SetItemProperties(ICharacterStats* character, const std::vector<StatDecorator>& stats,
                                             SetItemPropertiesAction action) {
  for (const StatDecorator& stat : stats) SetItemProperty(character, stat, action);
}

}  // namespace Framework::Inventory
