#pragma once

#include <algorithm>
#include <vector>

#include "engine/core/per_run.h"
#include "game/inventory/crafting_blueprint.h"
#include "game/inventory/inventory_item_base.h"

namespace Corvane::Inventory {

// The window of a bench that makes things in a grid, by itself and in its time.
class CraftingWindowLayout : public Component {
 public:
  static inline PerRun<Ref<CraftingWindowLayout>> Instance;

  bool generator = false;  // burns fuel
  std::vector<Ref<Framework::Inventory::InventoryItemBase>> fuelItems;
  Ref<Framework::Inventory::CraftingCategory> currentCategory;
  Ref<Framework::Inventory::ItemCollectionBase> mainItemsCollection;

  bool IsFuel(const Framework::Inventory::InventoryItemBase& item) const {
    return std::any_of(fuelItems.begin(), fuelItems.end(),
                       [&](const auto& fuel) { return fuel && fuel->ID() == item.ID(); });
  }
};

}  // namespace Corvane::Inventory
