#include "game/inventory/items/item_record.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/core/log.h"
#include "engine/storage/stored_settings.h"
#include "engine/text/strings.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/stored_fields.h"

namespace Corvane::Inventory {

using Framework::Inventory::InventoryItemBase;
using Framework::Inventory::ItemManager;

namespace {

template <class T>
void readField(const StoredFields& fields, std::string_view name, T& value) {
  const auto text = fields.find(name);
  if (!text) return;
  const auto number = valueOf<int64_t>(*text);
  if (!std::in_range<T>(number)) throw TextError(std::string(name) + " can't be " + std::string(*text));
  value = static_cast<T>(number);
}

}  // namespace

std::string modificationsText(const std::vector<WeaponModification>& modifications) {
  std::string text;
  for (const WeaponModification mod : modifications) text += (text.empty() ? "" : ",") + toText(static_cast<int>(mod));
  return text;
}

std::vector<WeaponModification> readModifications(std::string_view text) {
  std::vector<WeaponModification> modifications;
  for (const std::string& number : split(text, ",")) {
    modifications.push_back(static_cast<WeaponModification>(valueOf<int>(number)));
  }
  return modifications;
}

ItemRecord ItemRecord::of(const InventoryItemBase* item, uint32_t index) {
  if (!item) return {};
  return {static_cast<int>(item->ID()), index,        item->currentStackSize,
          item->durability(),           item->repair, item->InstalledWeaponModifications()};
}

ItemRecord ItemRecord::read(std::string_view text) {
  ItemRecord record;
  const StoredFields fields(text);
  readField(fields, "ID", record.ID);
  readField(fields, "index", record.index);
  readField(fields, "amount", record.amount);
  readField(fields, "durability", record.durability);
  readField(fields, "repair", record.repair);
  if (const auto mods = fields.find("weaponMods")) record.weaponMods = readModifications(*mods);
  return record;
}

std::string ItemRecord::text() const {
  std::string text =
      fmt::format("ID={}&index={}&amount={}&durability={}&repair={}", ID, index, amount, durability, repair);
  if (!weaponMods.empty()) text += "&weaponMods=" + modificationsText(weaponMods);
  return text;
}

InventoryItemBase* ItemRecord::create() const {
  InventoryItemBase* kind = ItemManager::database()->item(static_cast<int64_t>(ID));
  if (!kind) return nullptr;
  InventoryItemBase& item = kind->CreateCopy();
  item.currentStackSize = std::max(amount, 1u);
  item.SetDurability(durability);
  item.repair = repair;
  item.SetInstalledWeaponModifications(weaponMods);
  return &item;
}

SaveItem savedItem(const InventoryItemBase& item, int index) {
  return {item.ID(),
          item.currentStackSize,
          item.durability(),
          item.repair,
          index,
          modificationsText(item.InstalledWeaponModifications())};
}

InventoryItemBase* createFrom(const SaveItem& saved) {
  ItemRecord record{static_cast<int>(saved.id), 0, saved.amount, saved.durability, saved.repair, {}};
  if (!saved.instaledMod.empty()) record.weaponMods = readModifications(saved.instaledMod);
  return record.create();
}

std::string itemsText(const std::vector<ItemRecord>& records) {
  std::string text;
  for (const ItemRecord& record : records) text += (text.empty() ? "" : ";") + record.text();
  return text;
}

std::vector<ItemRecord> storedItems(std::string_view key) {
  const std::string text = PlayerPrefsExtend::GetString(key);
  std::vector<ItemRecord> records;
  std::string fault;
  for (const std::string& part : text.empty() ? std::vector<std::string>() : split(text, ";")) {
    ItemRecord record;
    try {
      record = ItemRecord::read(part);
      if (record.ID >= 0 && !ItemManager::database()->item(static_cast<int64_t>(record.ID))) {
        throw TextError("there is no item " + toText(record.ID));
      }
    } catch (const TextError& error) {
      fault = error.what();
      record = {};
    }
    records.push_back(std::move(record));
  }
  if (!fault.empty()) storedSettings().keepAside(key, fault);
  return records;
}

}  // namespace Corvane::Inventory
