#pragma once

#include "game/inventory/item_collection_base.h"

namespace Corvane::Inventory {

// A bench that makes things by itself, from what was put into it.
class CraftingLayout : public Component {
 public:
  Ref<Framework::Inventory::ItemCollectionBase> craftingItemsCollection;
  Ref<Framework::Inventory::ItemCollectionBase> craftingRewardItemsCollection;

  FIELDS(craftingItemsCollection, craftingRewardItemsCollection)
};

}  // namespace Corvane::Inventory
