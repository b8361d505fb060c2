#pragma once

#include <vector>

#include "game/inventory/collections/item_collection_base.h"

namespace Framework::Inventory {

// Tries out what would happen to a collection without touching it: it starts from what lies there, and takes and gives
// items by the same rules.
class ItemCollectionBaseAddCounter {
 public:
  enum class Start { AsItIs, Empty };

  explicit ItemCollectionBaseAddCounter(const ItemCollectionBase& collection)
      : ItemCollectionBaseAddCounter(collection, collection.collectionSize()) {}
  // As if it had only so many slots, or nothing in them.
  ItemCollectionBaseAddCounter(const ItemCollectionBase& collection, uint32_t size, Start start = Start::AsItIs);

  // Whether the item could lie there, whatever lies in that one slot now.
  bool fits(uint32_t slot, const InventoryItemBase& item) const;
  int slotFor(const InventoryItemBase& item) const;  // the first free one, −1 without one
  uint32_t freeSlots() const;
  // Up to `enough` units.
  uint32_t roomFor(const InventoryItemBase& item, uint32_t enough) const;

  bool take(const InventoryItemBase& item) { return take(item, item.currentStackSize); }
  bool take(const InventoryItemBase& item, uint32_t amount);
  void put(uint32_t slot, const InventoryItemBase& item, uint32_t amount);
  bool give(uint32_t itemID, uint32_t amount);

 private:
  struct Cell {
    const InventoryItemBase* kind = nullptr;
    uint32_t amount = 0;
    bool covered = false;  // by a big item in another slot
    uint32_t room() const { return kind && kind->maxStackSize > amount ? kind->maxStackSize - amount : 0; }
  };

  bool covers(const InventoryItemBase& item) const { return !ignoresSizes_ && item.layoutSize() > 1; }
  void cover(uint32_t slot, const InventoryItemBase& item, bool covered);

  std::vector<Cell> cells_;
  uint32_t columns_;
  bool stacks_;
  bool ignoresSizes_;
};

}  // namespace Framework::Inventory
