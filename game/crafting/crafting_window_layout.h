#pragma once

#include <algorithm>
#include <vector>

#include "game/crafting/benches/crafting_window_base.h"

namespace Corvane::Inventory {

// The window of a bench that makes things in a grid, by itself and in its time.
class CraftingWindowLayout : public Framework::Inventory::CraftingWindowLayoutUI {
 public:
  static inline PerRun<Ref<CraftingWindowLayout>> Instance;

  bool generator = false;  // burns fuel
  std::vector<Ref<Framework::Inventory::InventoryItemBase>> fuelItems;

  bool IsFuel(const Framework::Inventory::InventoryItemBase& item) const {
    return std::any_of(fuelItems.begin(), fuelItems.end(),
                       [&](const auto& fuel) { return fuel && fuel->ID() == item.ID(); });
  }
};

}  // namespace Corvane::Inventory
