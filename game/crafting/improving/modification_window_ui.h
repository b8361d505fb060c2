#pragma once

#include "engine/core/per_run.h"
#include "game/inventory/collections/item_collection_base.h"

namespace Corvane::Inventory {

// The window in which parts are put on a weapon.
class ModificationWindowUI : public Framework::Inventory::ItemCollectionBase {
 public:
  static inline PerRun<Ref<ModificationWindowUI>> Instance;
};

}  // namespace Corvane::Inventory
