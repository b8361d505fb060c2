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
  int level = 1;                       // from which on he gets there
  bool everyDay = true;                // it is there whenever he looks for it

  FIELDS(name, templates, loot, level, everyDay)
};

// Those that give it, in the order of their table.
std::vector<const ItemSource*> sourcesOf(const InventoryItemBase& kind);

// Whether a survivor of that level can come by so many within a day: by gathering, by searching or by making them.
bool canComeBy(const InventoryItemBase& kind, int amount, int level);

// In the player's language, the two best ways: gathering comes before making, and making before luck.
std::string whereToFind(const InventoryItemBase& kind);

}  // namespace Corvane::Inventory
