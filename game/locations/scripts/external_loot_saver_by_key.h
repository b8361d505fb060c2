#pragma once

#include <string_view>
#include <vector>

#include "game/core/names/short_names.h"
#include "game/core/saving/save_item.h"

// Keeps things under a key of their own, outside every location: what the survivor's captors have taken from him.
class ExternalLootSaverByKey {
 public:
  static void SaveByKey(std::string_view key, const std::vector<Ref<InventoryItemBase>>& items);
  static void addByKey(std::string_view key, const std::vector<Ref<InventoryItemBase>>& items);
  static std::vector<SaveItem> LoadByKey(std::string_view key);
  static void ClearSave(std::string_view key);
};
