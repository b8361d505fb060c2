/*
 * Turns items into plain records and keeps them as packed XML under a key that the caller chooses.
 * Save serializes and then packs, so Load has to unpack before it deserializes.
 */
#include "game/events/theft/loot_collection.h"

#include "engine/text/encodings.h"
#include "game/core/saving/stored_record.h"
#include "game/core/saving/xml_helper.h"
#include "game/inventory/items/inventory_item_base.h"

LootCollection LootCollection::Of(const std::vector<Ref<InventoryItemBase>>& items) {
  LootCollection all;
  for (const auto& item : items) {
    // Empty slots are skipped, so the list may be shorter than what was passed in.
    if (!item) continue;
    // The container's name is not set, since these records tell only what the items are.
    all.stolenItems.push_back({.ID = static_cast<int>(item->ID()),
                               .name = item->name(),
                               .amount = item->currentStackSize,
                               .durability = item->durability(),
                               .repair = item->repair,
                               .coins = Framework::Inventory::statValue(item->stats, "Coins"),
                               .weaponModsList = item->InstalledWeaponModifications(),
                               .isBox = true});
  }
  return all;
}

LootCollection LootCollection::Load(std::string_view saveKey) {
  // The empty collection is the fallback, so callers can test stolenItems without asking first
  // whether the key exists.
  return readRecord(saveKey, LootCollection(),
                    [](const std::string& text) { return XMLHelper::Deserialize<LootCollection>(unpacked(text)); });
}

void LootCollection::Save(std::string_view saveKey) const {
  PlayerPrefsExtend::SetString(saveKey, packed(XMLHelper::Serialize(*this)));
}
