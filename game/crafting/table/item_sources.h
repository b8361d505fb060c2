#pragma once

#include <string>
#include <vector>

#include "engine/core/reflection.h"
#include "game/core/names/short_names.h"

// Where things are to be had. Nobody writes that down item by item: it is read from what trees, boxes, the dead and the
// benches really give.

namespace Corvane::Inventory {

// One kind of place, as the player would name it.
struct ItemSource {
  std::string name;                    // its term is "Inventory/WhereToFind/" and this
  std::vector<std::string> templates;  // of what is felled, mined, picked or picked up
  std::vector<std::string> loot;       // tables

  FIELDS(name, templates, loot)
};

// Those that give it, in the order of their table.
std::vector<const ItemSource*> sourcesOf(const InventoryItemBase& kind);

// In the player's language, the two best ways: gathering comes before making, and making before luck.
std::string whereToFind(const InventoryItemBase& kind);

}  // namespace Corvane::Inventory
