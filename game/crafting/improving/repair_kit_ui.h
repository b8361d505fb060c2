#pragma once

#include "game/inventory/collections/item_collection_base.h"

namespace Corvane::Inventory {

// The window that mends things with a repair kit.
class RepairKitUI : public Framework::Inventory::ItemCollectionBase {
 public:
  static inline PerRun<Ref<RepairKitUI>> Instance;

  Ref<Framework::Inventory::InventoryItemBase> repairItem;  // the kit
};

}  // namespace Corvane::Inventory
