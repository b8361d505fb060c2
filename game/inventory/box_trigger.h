#pragma once

#include "game/inventory/inventory_item_base.h"

namespace Framework::Inventory {

// A chest, a crate, a corpse: something in the world that holds items.
class BoxTrigger : public Component {
 public:
  virtual void ChangedBoxCollection() = 0;

  std::string uniqueName;
  std::vector<Ref<InventoryItemBase>> items;
};

}  // namespace Framework::Inventory
