/*
 * Finds the recipe that lies in a grid and runs its cycles. needsOf turns a pattern into numbered
 * slots and recipesAt leaves the recipes that can be used; recipeIn matches both against the grid,
 * and produce works with the LaidRecipe that comes out. Room is judged by the full yield, even
 * where a smaller one may be drawn, so what was counted still fits when it is stored.
 */
#include "game/crafting/production/production_rules.h"

#include <algorithm>
#include <limits>

#include "engine/core/run.h"
#include "game/crafting/table/blueprint_rules.h"
#include "game/inventory/collections/open_for_all.h"
#include "game/inventory/items/inventory_item_utility.h"

namespace Corvane::Inventory {

using Framework::Inventory::InventoryItemUtility;
using Framework::Inventory::OpenForAll;
using Rows = ItemCollectionBase::Rows;

namespace {

// Stacks that lie there are filled up first; the rest needs slots of its own.
bool hasRoomIn(const ItemCollectionBase& rewards, const Rows& rows) {
  uint32_t slots = 0;
  // Kind and amount are copied, so counting down leaves the caller's rows as they were. The
  // division rounds up: 45 left in stacks of 20 need 3 slots.
  for (auto [kind, left] : rows) {
    for (const auto& stack : rewards.FindAll(kind->ID())) left -= std::min(left, stack->roomLeft());
    slots += (left + kind->maxStackSize - 1) / kind->maxStackSize;
  }
  return slots <= rewards.GetEmptySlotsCount();
}

Rows drawYield(const CraftingBlueprint& recipe, const CraftingCategory& category) {
  Rows yield = recipe.resultItems;
  const uint32_t least = category.leastCatch;
  for (auto& row : yield) {
    // A least catch of 0, or one not below the row's amount, leaves that amount fixed. With a
    // least of 2 and an amount of 5 the draw gives 2 to 5.
    if (!least || least >= row.amount) continue;
    row.amount = static_cast<uint32_t>(dice().below(static_cast<int>(least), static_cast<int>(row.amount) + 1));
  }
  return yield;
}

void store(const Rows& made, ItemCollectionBase& rewards) {
  const OpenForAll open(rewards);
  // Follows the same order as hasRoomIn, open stacks before new ones; otherwise it could need more
  // slots than were counted.
  for (auto [kind, left] : made) {
    for (const auto& stack : rewards.FindAll(kind->ID())) {
      const uint32_t room = std::min(left, stack->roomLeft());
      if (room) rewards.AddItem(InventoryItemUtility::RowsToItems({{kind, room}}, false).front());
      left -= room;
    }
    for (const auto& stack : InventoryItemUtility::RowsToItems({{kind, left}}, true)) rewards.AddItem(stack);
  }
}

}  // namespace

uint32_t LaidRecipe::cyclesIn(const ItemCollectionBase& grid) const {
  // Without needs the answer must be 0, or the starting maximum would come out as the result.
  // Otherwise the scarcest thing decides: 10 at 3 each and 4 at 2 each last for 2 cycles. A
  // missing or different thing gives 0.
  uint32_t cycles = needs.empty() ? 0 : std::numeric_limits<uint32_t>::max();
  for (const Need& need : needs) {
    const auto* there = grid.itemAt(need.slot);
    cycles = std::min(cycles, there && there->ID() == need.kind->ID() ? there->currentStackSize / need.amount : 0);
  }
  return cycles;
}

std::vector<LaidRecipe::Need> needsOf(const Framework::Inventory::CraftingBlueprintLayout& pattern) {
  std::vector<LaidRecipe::Need> needs;
  if (!pattern.enabled) return needs;
  // Empty cells are counted too, since the number has to agree with the slot in the grid: in rows
  // of three, the second row begins at 3.
  uint32_t slot = 0;
  for (const auto& row : pattern.rows) {
    for (const auto& cell : row.columns) {
      if (cell.item && cell.amount > 0) needs.push_back({slot, cell.item, static_cast<uint32_t>(cell.amount)});
      ++slot;
    }
  }
  return needs;
}

std::vector<CraftingBlueprint*> recipesAt(const CraftingCategory& bench) {
  // A copy, so that the filter does not take recipes away from the category itself.
  std::vector<CraftingBlueprint*> known = bench.blueprints;
  std::erase_if(known, [](const CraftingBlueprint* recipe) {
    return !recipe->playerLearnedBlueprint || recipe->resultItems.empty() || (recipe->isFinding && !isFound(*recipe));
  });
  return known;
}

std::optional<LaidRecipe> recipeIn(const ItemCollectionBase& grid, const CraftingCategory& category) {
  const size_t filled = grid.AllItems().size();
  for (CraftingBlueprint* blueprint : recipesAt(category)) {
    for (const auto& pattern : blueprint->blueprintLayouts) {
      LaidRecipe recipe{blueprint, needsOf(pattern)};
      // As each need has its own slot, equal numbers leave no room for a stray thing. Where
      // several patterns match, the order of the recipes decides. A disabled pattern has no needs
      // and fails by its 0 cycles, even in an empty grid.
      if (recipe.needs.size() == filled && recipe.cyclesIn(grid) > 0) return recipe;
    }
  }
  return std::nullopt;
}

float cycleSeconds(const CraftingBlueprint& recipe, const CraftingCategory& category, const ItemCollectionBase& grid) {
  // One piece of coal in any slot is enough. A share of 0.25 turns 100 seconds into 75.
  const bool hasCoal = category.savedByCoal > 0 && grid.Find(static_cast<uint32_t>(ItemName::Resources_Coal));
  return recipe.craftingTimeDuration - (hasCoal ? recipe.craftingTimeDuration * category.savedByCoal : 0);
}

bool hasRoomForCycle(const CraftingBlueprint& recipe, const ItemCollectionBase& rewards) {
  return hasRoomIn(rewards, recipe.resultItems);
}

Production produce(const LaidRecipe& recipe, const CraftingCategory& category, ItemCollectionBase& grid,
                   ItemCollectionBase* rewards, uint32_t mostCycles) {
  Production done;
  const uint32_t possible = std::min(mostCycles, recipe.cyclesIn(grid));
  // With no rewards all possible cycles count at once, so the loop below is skipped and nothing is
  // listed as made.
  if (!rewards) done.cycles = possible;

  // All is counted first, and then moved once.
  for (const auto& row : rewards ? recipe.blueprint->resultItems : Rows()) done.made.push_back({row.item, 0});
  for (; done.cycles < possible; ++done.cycles) {
    // Adds one more full yield to what has been drawn so far. The rows can be matched by index
    // because made, resultItems and the drawn yield share one order.
    Rows atBest = done.made;
    for (size_t row = 0; row < atBest.size(); ++row) atBest[row].amount += recipe.blueprint->resultItems[row].amount;
    if (!hasRoomIn(*rewards, atBest)) break;
    const Rows yield = drawYield(*recipe.blueprint, category);
    for (size_t row = 0; row < yield.size(); ++row) done.made[row].amount += yield[row].amount;
  }
  // Nothing has been touched up to here. Past this line at least one cycle is possible, so each
  // needed slot holds its thing and itemAt can be dereferenced.
  if (!done.cycles) return {};
  for (const auto& need : recipe.needs) grid.RemoveUnits(*grid.itemAt(need.slot), need.amount * done.cycles);
  if (rewards) store(done.made, *rewards);
  return done;
}

}  // namespace Corvane::Inventory
