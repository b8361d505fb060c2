#pragma once

#include <vector>

#include "game/crafting/benches/crafting_window_layout_ui.h"
#include "game/inventory/slots/window_beside_bag.h"

namespace Corvane::Inventory {

// The window of a bench that makes things in a grid, by itself and in its time.
class CraftingWindowLayout : public Framework::Inventory::CraftingWindowLayoutUI, public WindowBesideBag {
 public:
  using Item = Framework::Inventory::InventoryItemBase;

  static inline PerRun<Ref<CraftingWindowLayout>> Instance;

  CraftingWindowLayout() : WindowBesideBag(*this, {.drag = 50, .tap = 20}) {}

  bool generator = false;  // burns fuel
  std::vector<Ref<Item>> fuelItems;

  bool AllowsDrag(const SlotDrag& drag) const override;
  bool CarryOutDrag(const SlotDrag& drag) override;
  bool SendTapped(Item& item) override;
  bool LetsUse(const Item&) const override { return false; }
  bool KeepsLastOf(const Item& item) const override;
};

}  // namespace Corvane::Inventory
