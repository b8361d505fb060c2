#pragma once

#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/slots/window_beside_bag.h"

namespace Corvane::Inventory {

ENUM(StandType, None, Armor, Shooting)

// The window of a stand on which things are put on show.
class StandUI : public Framework::Inventory::ItemCollectionBase, public WindowBesideBag {
 public:
  static inline PerRun<Ref<StandUI>> Instance;

  StandUI() : WindowBesideBag(*this, {.drag = 70}) {}

  virtual bool CanPut(const Framework::Inventory::InventoryItemBase& item, int indexTo) const = 0;
  bool AllowsDrag(const SlotDrag& drag) const override;

  StandType standType = StandType::None;
};

}  // namespace Corvane::Inventory
