#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

namespace Framework::Inventory {
class InventoryItemBase;
}

namespace Corvane::Inventory {

// The window that mends things with a repair kit.
class RepairKitUI : public Component {
 public:
  static inline PerRun<Ref<RepairKitUI>> Instance;

  Ref<Framework::Inventory::InventoryItemBase> repairItem;  // the kit
};

}  // namespace Corvane::Inventory
