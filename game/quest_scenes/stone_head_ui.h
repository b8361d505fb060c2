#pragma once

#include "engine/core/per_run.h"
#include "game/inventory/collections/item_collection_base.h"

namespace Framework::Inventory {

// The window in which things are handed over for a quest.
class StoneHeadUI : public ItemCollectionBase {
 public:
  static inline PerRun<Ref<StoneHeadUI>> Instance;
};

}  // namespace Framework::Inventory
