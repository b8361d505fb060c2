#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

namespace Framework::Inventory {
class InventoryItemBase;
}

namespace Corvane::Inventory {

// The window of a stand on which things are put on show.
class StandUI : public Component {
 public:
  static inline PerRun<Ref<StandUI>> Instance;

  virtual bool CanPut(const Framework::Inventory::InventoryItemBase& item, int index) const = 0;

  int standType = 0;  // 2 lets things change places on it
};

}  // namespace Corvane::Inventory
