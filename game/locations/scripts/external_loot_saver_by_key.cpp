/*
 * Keeps one list of items under each key, as a JSON record in the player preferences. Saving is
 * clearing followed by adding, so both ways of writing end in the same code, which reads the whole
 * record, extends it and writes it back.
 */
#include "game/locations/scripts/external_loot_saver_by_key.h"

#include <algorithm>

#include "engine/content/json_records.h"
#include "game/core/place_saving/location_data.h"
#include "game/core/saving/stored_record.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_record.h"

void ExternalLootSaverByKey::SaveByKey(std::string_view key, const std::vector<Ref<InventoryItemBase>>& items) {
  ClearSave(key);
  addByKey(key, items);
}

void ExternalLootSaverByKey::addByKey(std::string_view key, const std::vector<Ref<InventoryItemBase>>& items) {
  auto record = readRecord(key, RaidBenchObject_DataSO(), fromJson<RaidBenchObject_DataSO>);
  int place = 0;
  // New places begin after the highest one kept: with indexes 0 and 4 in the record, the next item
  // gets 5.
  for (const SaveItem& kept : record.itemsList) place = std::max(place, kept.index + 1);
  for (const auto& item : items) {
    if (item) record.itemsList.push_back(Corvane::Inventory::savedItem(*item, place));
    // An empty entry uses up its place too, so the gaps in the given list are kept.
    ++place;
  }
  PlayerPrefsExtend::SetString(key, toJson(record));
}

std::vector<SaveItem> ExternalLootSaverByKey::LoadByKey(std::string_view key) {
  return readRecord(key, RaidBenchObject_DataSO(), fromJson<RaidBenchObject_DataSO>).itemsList;
}

void ExternalLootSaverByKey::ClearSave(std::string_view key) {
  PlayerPrefsExtend::SetString(key, "");
}
