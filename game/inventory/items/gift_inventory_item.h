#pragma once

#include "game/core/names/pack.h"
#include "game/inventory/items/inventory_item_base.h"

namespace Framework::Inventory {

// A wrapped present: opened, it puts its pack into the shop, where it is taken for nothing.
class GiftInventoryItem : public InventoryItemBase {
 public:
  Pack pack = Pack::_unknown;

  void unwrap();

  FIELDS(pack)
};

}  // namespace Framework::Inventory
