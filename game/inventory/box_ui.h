#pragma once

#include "game/inventory/item_collection_base.h"

namespace Framework::Inventory {

// The window with what lies in a chest.
class BoxUI : public ItemCollectionBase {
 public:
  static inline PerRun<Ref<BoxUI>> Instance;
};

}  // namespace Framework::Inventory
