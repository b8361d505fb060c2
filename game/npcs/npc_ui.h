#pragma once

#include "game/core/names/short_names.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/slots/window_beside_bag.h"

namespace Corvane::Inventory {

// The window with what a companion carries.
class NpcUI : public ItemCollectionBase, public WindowBesideBag {
 public:
  static inline PerRun<Ref<NpcUI>> Instance;

  NpcUI() : WindowBesideBag(*this, {.drag = 80}) {}

  virtual InventoryItemBase* inventoryWeapon() const = 0;  // none without a weapon
  bool AllowsDrag(const SlotDrag& drag) const override;
  bool HoldsWeaponsUpright() const override { return true; }
};

}  // namespace Corvane::Inventory
