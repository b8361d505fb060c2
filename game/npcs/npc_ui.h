#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

namespace Framework::Inventory {
class InventoryItemBase;
}

namespace Corvane::Inventory {

// The window with what a companion carries.
class NpcUI : public Component {
 public:
  static inline PerRun<Ref<NpcUI>> Instance;

  virtual Framework::Inventory::InventoryItemBase* inventoryWeapon() const = 0;  // none without a weapon
};

}  // namespace Corvane::Inventory
