#pragma once

#include <optional>
#include <utility>

#include "game/core/names/short_names.h"
#include "game/crafting/table/products.h"

// Taking things apart: one gives back a share of what it was made of, less when it is worn.

namespace Corvane::Inventory {

struct Yield {
  Ref<InventoryItemBase> kind;
  int least = 0;
  int most = 0;
};

// The least and the most of one row of a recipe that makes `made` things at once. `condition` is 1 for a new one.
std::pair<int, int> GetDisassembleAmount(const ItemAmountRow& row, float condition, uint32_t made = 1);
// With the survivor's skill at it; nothing for what has no blueprint, or can't be mended any more.
std::vector<Yield> yieldsOf(const InventoryItemBase& item);

// One piece of that stack in the bag. Answers what came of it, in the order of its yields; none where that finds no
// room, and nothing has changed.
std::optional<ItemRows> disassemble(InventoryItemBase& item);

}  // namespace Corvane::Inventory
