#pragma once

#include <string>

#include "game/inventory/items/consumable_inventory_item.h"

namespace Corvane::Inventory {

// A note in pieces: whoever uses it puts it together first.
class TornNote_EventOnUse : public Framework::Inventory::EventOnItemUse {
 public:
  std::string ResourcePath;
  int ItemIDNew = -1;
  bool isDone = false;

  void OnUse() override;

  FIELDS(ResourcePath, ItemIDNew, isDone)
};

}  // namespace Corvane::Inventory
