#pragma once

#include <string>

#include "game/inventory/items/consumable_inventory_item.h"

namespace Corvane::Inventory {

// A note in pieces: whoever uses it puts it together first.
class TornNote_EventOnUse : public Framework::Inventory::EventOnItemUse {
 public:
  std::string ResourcePath;  // of its window
  int ItemIDNew = -1;        // the whole note
  bool isDone = false;       // this is the whole one

  // It is put together out of his own bag, where the whole one takes its place.
  bool comeToHand() override;
  void OnUse() override;
  bool keepsItem() const override { return true; }

  FIELDS(ResourcePath, ItemIDNew, isDone)
};

}  // namespace Corvane::Inventory
