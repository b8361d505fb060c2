#pragma once

#include <string_view>
#include <vector>

#include "game/core/names/short_names.h"
#include "game/inventory/collections/object_saver_loader.h"

// What was stolen from the survivor, until he wins it back.
class LootCollection {
 public:
  std::vector<Corvane::Inventory::ItemsLooting> stolenItems;

  static LootCollection Of(const std::vector<Ref<InventoryItemBase>>& items);
  static LootCollection Load(std::string_view saveKey);  // an empty one where nothing is stored
  void Save(std::string_view saveKey) const;

  FIELDS(stolenItems)
  REQUIRED(stolenItems)
};
