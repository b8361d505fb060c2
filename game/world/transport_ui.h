#pragma once

#include "game/crafting/benches/crafting_window_layout_ui.h"
#include "game/inventory/slots/window_beside_bag.h"

namespace Corvane::Inventory {

// The window with the baggage of a vehicle.
class TransportUI : public Framework::Inventory::CraftingWindowLayoutUI, public WindowBesideBag {
 public:
  static inline PerRun<Ref<TransportUI>> Instance;

  TransportUI() : WindowBesideBag(*this, {.drag = 90, .tap = 60}) {}

  int baggageSize = 0;  // slots; 8 are two rows of four

  bool AllowsDrag(const SlotDrag& drag) const override;
  bool SendTapped(Framework::Inventory::InventoryItemBase& item) override;
  bool LetsUse(const Framework::Inventory::InventoryItemBase&) const override { return false; }

 private:
  bool isEndOfRow(int index) const;
};

}  // namespace Corvane::Inventory
