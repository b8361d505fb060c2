#include "game/locations/scripts/external_loot_saver_by_key.h"

#include "engine/content/json_records.h"
#include "game/core/place_saving/location_data.h"
#include "game/core/saving/stored_record.h"
#include "game/inventory/items/inventory_item_base.h"

void ExternalLootSaverByKey::SaveByKey(std::string_view key, const std::vector<Ref<InventoryItemBase>>& items) {
  RaidBenchObject_DataSO record;
  for (int place = 0; place < std::ssize(items); ++place) {
    const auto& item = items[place];
    if (!item) continue;
    std::string parts;
    for (WeaponModification part : item->InstalledWeaponModifications())
      parts += (parts.empty() ? "" : ",") + std::to_string(static_cast<int>(part));
    record.itemsList.push_back({item->ID(), item->currentStackSize, item->durability(), item->repair, place, parts});
  }
  PlayerPrefsExtend::SetString(key, toJson(record));
}

std::vector<SaveItem> ExternalLootSaverByKey::LoadByKey(std::string_view key) {
  return readRecord(key, RaidBenchObject_DataSO(), fromJson<RaidBenchObject_DataSO>).itemsList;
}

void ExternalLootSaverByKey::ClearSave(std::string_view key) {
  PlayerPrefsExtend::SetString(key, "");
}
