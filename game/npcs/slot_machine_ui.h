#pragma once

#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"
#include "game/inventory/collections/item_collection_base.h"

namespace Corvane::Inventory {

// The window of the one-armed bandit.
class SlotMachineUI : public ItemCollectionBase {
 public:
  static inline PerRun<Ref<SlotMachineUI>> Instance;
};

}  // namespace Corvane::Inventory
