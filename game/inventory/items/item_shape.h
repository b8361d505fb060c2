#pragma once

#include "engine/core/component.h"
#include "game/core/names/short_names.h"

namespace Framework::Inventory {

// What an item is when it is out of the bag: a bench on the floor, a weapon in a hand, a can on the ground. The
// "shapes" of content/items tell; this component stands at the root of each and knows which item it is.
class ItemShape : public Component {
 public:
  // The template of that kind of item. One that content says nothing of is just the look of its name, and so is every
  // model in a shape that has no look of its own.
  static Object& of(const InventoryItemBase& item);
  static bool isGiven(const InventoryItemBase& item);  // content says something of it

  Ref<InventoryItemBase> item;  // of the database

  FIELDS(item)
};

}  // namespace Framework::Inventory
