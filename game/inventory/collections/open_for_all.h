#pragma once

#include "game/inventory/collections/item_collection_base.h"

namespace Framework::Inventory {

// As long as it lives, things can be put even where the player may put none.
class OpenForAll {
 public:
  explicit OpenForAll(ItemCollectionBase& collection)
      : collection_(&collection), before_(std::exchange(collection.canPutItemsInCollection, true)) {}
  OpenForAll(const OpenForAll&) = delete;
  ~OpenForAll() {
    if (collection_) collection_->canPutItemsInCollection = before_;
  }

 private:
  Ref<ItemCollectionBase> collection_;
  bool before_;
};

}  // namespace Framework::Inventory
