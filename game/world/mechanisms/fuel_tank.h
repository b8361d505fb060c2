#pragma once

#include <vector>

#include "game/core/names/short_names.h"
#include "game/core/names/transport.h"
#include "game/inventory/collections/item_collection_base.h"

namespace Corvane::Inventory {

// How much fuel one of an item brings, or holds.
struct ItemCountRow {
  Ref<InventoryItemBase> item;
  float count = 0;

  FIELDS(item, count)
};

// The tank of a vehicle, with the slot in which fuel or empty bottles lie ready.
class FuelTank {
 public:
  using Rows = std::vector<ItemCountRow>;

  FuelTank(Transport vehicle, ItemCollectionBase& slot, const Rows& fuels, const Rows& bottles);

  float fuel() const;
  float level() const;  // 0 to 1
  bool holdsBottles() const { return bottle_; }

  bool canFillUp() const;
  bool canPourOut() const;
  // Each goes on as long as it can.
  void fillUp();
  void pourOut();

 private:
  Transport vehicle_;
  ItemCollectionBase& slot_;
  const ItemCountRow* fuel_;
  const ItemCountRow* bottle_;
  Ref<InventoryItemBase> fullBottle_;  // what an empty one becomes
};

}  // namespace Corvane::Inventory
