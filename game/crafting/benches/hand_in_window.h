#pragma once

#include <limits>
#include <string>

#include "game/core/names/short_names.h"
#include "game/crafting/benches/crafting_window_layout_ui.h"
#include "game/inventory/slots/window_beside_bag.h"

namespace Corvane::Inventory {

// What belongs into one slot of a trader or a broken machine, and how much of it.
struct CurrentBlueprintItems {
  static constexpr uint32_t kNone = std::numeric_limits<uint32_t>::max();

  uint32_t ID = kNone;
  int amount = 0;
  std::string icon;
};

// A window whose slots each wait for so many of one thing, and take no more. What lies there can be taken back.
class HandInWindow : public Framework::Inventory::CraftingWindowLayoutUI, public WindowBesideBag {
 public:
  using Item = InventoryItemBase;
  using Collection = ItemCollectionBase;

  explicit HandInWindow(Turns turns) : WindowBesideBag(*this, turns) {}

  Dictionary<int, CurrentBlueprintItems> currentBlueprintItems;  // by slot

  bool AllowsDrag(const SlotDrag& drag) const override;
  bool SendTapped(Item& item) override;
  Item* AwaitedIn(const Collection& collection, uint32_t slot) const override;
  std::optional<uint32_t> StillWanted(const Collection& collection, uint32_t slot, const Item& item) const override;

 protected:
  void readLayoutOf(const CraftingBlueprint* blueprint);       // one slot for each filled cell of its pattern
  const CurrentBlueprintItems* wantedIn(uint32_t slot) const;  // none where it does not matter
};

}  // namespace Corvane::Inventory
