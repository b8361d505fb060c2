#pragma once

#include <vector>

#include "engine/core/component.h"
#include "game/inventory/items/item_name.h"

// Tops a container up, at every visit, with one of each listed item that it lacks.
class ChestRestock : public Component {
 public:
  void onStart() override;
  int startOrder() const override { return 2; }  // after the container has come back from the save

  std::vector<ItemName> Items;

  FIELDS(Items)
};
