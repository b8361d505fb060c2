#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/core/names/short_names.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/items/crafting_blueprint.h"

// What a bench makes of the things in its grid, one cycle after the other.

namespace Corvane::Inventory {

// A recipe and that one of its patterns by which the things lie.
struct LaidRecipe {
  // So many of a thing in that slot, for each cycle.
  struct Need {
    uint32_t slot;
    InventoryItemBase* kind;
    uint32_t amount;
  };

  CraftingBlueprint* blueprint = nullptr;
  std::vector<Need> needs;

  // For how many cycles the things in the grid last.
  uint32_t cyclesIn(const ItemCollectionBase& grid) const;
};

std::vector<LaidRecipe::Need> needsOf(const Framework::Inventory::CraftingBlueprintLayout& pattern);

// What he knows of that bench's recipes. Some are taught by a plan that he has to find.
std::vector<CraftingBlueprint*> recipesAt(const CraftingCategory& bench);

// The first of them for which enough of each thing lies in its place, and nothing else.
std::optional<LaidRecipe> recipeIn(const ItemCollectionBase& grid, const CraftingCategory& category);

// Coal hurries a melting plant.
float cycleSeconds(const CraftingBlueprint& recipe, const CraftingCategory& category, const ItemCollectionBase& grid);

// Whether what one more cycle makes finds room, in stacks of the size that they may have.
bool hasRoomForCycle(const CraftingBlueprint& recipe, const ItemCollectionBase& rewards);

struct Production {
  uint32_t cycles = 0;
  ItemCollectionBase::Rows made;
};

// Runs up to so many cycles, as far as the things and the room last. Without `rewards` things are only used up.
Production produce(const LaidRecipe& recipe, const CraftingCategory& category, ItemCollectionBase& grid,
                   ItemCollectionBase* rewards, uint32_t mostCycles);

}  // namespace Corvane::Inventory
