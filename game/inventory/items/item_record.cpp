/*
 * Converts item stacks between live items, the text records of the saved game and the SaveItem of
 * locations. ItemRecord stands in the middle: of() and read() fill it, text() and create() turn it
 * back. Reading a single record is strict and throws, while storedItems() carries on past bad
 * records and keeps the whole text aside. What text() always writes matters to storedItems(),
 * which recognises a cut-off text by it.
 */
#include "game/inventory/items/item_record.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/content/record_values.h"
#include "engine/storage/stored_settings.h"
#include "engine/text/strings.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/stored_fields.h"

namespace Corvane::Inventory {

namespace {

// Far above all that the game makes, and far below what would take long to unpack.
constexpr uint32_t kMostPlaces = 1000;
constexpr uint32_t kLargestAmount = 100000;

// An empty slot passes whatever its other fields say. For the rest, places run from 0 to 999 and
// an amount of exactly 100000 is still accepted.
void requireSound(const ItemRecord& record) {
  if (record.ID == -1) return;
  if (!ItemManager::database()->item(static_cast<int64_t>(record.ID)))
    throw TextError("there is no item " + toText(record.ID));
  if (record.index >= kMostPlaces) throw TextError("there is no place " + toText(record.index));
  if (record.amount > kLargestAmount) throw TextError("no stack holds " + toText(record.amount));
}

// A field that is missing leaves the value as it was, which is the default of ItemRecord. The
// number is read as 64 bits and checked before the cast, so "amount=-1" is refused instead of
// wrapping to 4294967295.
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

// The cast alone would accept any number, so each is looked up among the members: "1,4" gives
// Receiver and Silencer, while 99 throws.
std::vector<WeaponModification> readModifications(std::string_view text) {
  std::vector<WeaponModification> modifications;
  for (const std::string& number : split(text, ",")) {
    const auto modification = static_cast<WeaponModification>(valueOf<int>(number));
    if (!std::ranges::count(membersOf<WeaponModification>(), modification))
      throw TextError("there is no weapon part " + number);
    modifications.push_back(modification);
  }
  return modifications;
}

// Without an item the given index is dropped and the record is the default one, with ID −1.
ItemRecord ItemRecord::of(const InventoryItemBase* item, uint32_t index) {
  if (!item) return {};
  return {static_cast<int>(item->ID()), index,        item->currentStackSize,
          item->durability(),           item->repair, item->InstalledWeaponModifications()};
}

// Empty text is an empty slot. The ID is read before the amount is asked for, because only a real
// item needs one: "ID=-1" alone is accepted, "ID=12" alone throws. Index, durability and repair
// may be missing and are then 0.
ItemRecord ItemRecord::read(std::string_view text) {
  ItemRecord record;
  const StoredFields fields(text);
  if (!text.empty() && !fields.find("ID")) throw TextError("a record names no item");
  readField(fields, "ID", record.ID);
  if (record.ID != -1 && !fields.find("amount")) throw TextError("a stack has no amount");
  readField(fields, "index", record.index);
  readField(fields, "amount", record.amount);
  readField(fields, "durability", record.durability);
  readField(fields, "repair", record.repair);
  if (const auto mods = fields.find("weaponMods")) record.weaponMods = readModifications(*mods);
  requireSound(record);
  return record;
}

// The repairs are written even when 0, and only weaponMods may follow them; storedItems() relies
// on this.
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
  // A live stack holds at least one, so a recorded amount of 0 becomes 1.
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

void requireSound(const SaveItem& saved) {
  try {
    if (!saved.instaledMod.empty()) readModifications(saved.instaledMod);
    // Checked before the cast below, where a larger id could turn into that of another item.
    if (!std::in_range<int>(saved.id)) throw TextError("there is no item " + toText(saved.id));
    // A negative index counts as place 0. Cast as it is, −1 would become 4294967295 and be refused
    // as a place.
    requireSound(ItemRecord{static_cast<int>(saved.id), static_cast<uint32_t>(std::max(saved.index, 0)), saved.amount});
  } catch (const TextError& error) {
    throw RecordError(error.what());
  }
}

// The index is 0 because create() doesn't use it. Unreadable modifications throw TextError here,
// whereas requireSound() reports them as RecordError.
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
    // Stays an empty slot if read() throws, so the records after a bad one keep their position in
    // the list.
    ItemRecord record;
    try {
      record = ItemRecord::read(part);
    } catch (const TextError& error) {
      fault = error.what();
    }
    if (records.size() == kMostPlaces) {
      fault = "it has too many places";
      break;
    }
    records.push_back(std::move(record));
  }
  // Every record is written down to its repairs, so one without them is what is left of a longer text.
  const std::string_view end = std::string_view(text).substr(text.rfind(';') + 1);
  // Catches cuts that still read well: "ID=3&index=1&amount=50" may have lost a digit of its
  // amount, but it lacks the repairs. With no ";" in the text, npos + 1 is 0 and the whole text is
  // the last record. A fault found earlier is kept as the reason.
  if (fault.empty() && !text.empty() && !StoredFields(end).find("repair")) fault = "it is cut off";
  if (!fault.empty()) storedSettings().keepAside(key, fault);
  return records;
}

}  // namespace Corvane::Inventory
