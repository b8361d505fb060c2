#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/core/names/short_names.h"
#include "game/core/saving/save_item.h"
#include "game/inventory/items/inventory_item_base.h"

namespace Corvane::Inventory {

// One stack as the saved game writes it: "ID=12&index=0&amount=5&durability=0&repair=0". The contents of a bag or box
// are such records joined by ";".
struct ItemRecord {
  int ID = -1;  // −1 for an empty slot
  uint32_t index = 0;
  uint32_t amount = 0;
  int durability = 0;
  int repair = 0;
  std::vector<WeaponModification> weaponMods;

  static ItemRecord of(const InventoryItemBase* item, uint32_t index);
  // Throws TextError when it can't be read, names an unknown item, or a place or an amount that can't be.
  static ItemRecord read(std::string_view text);
  std::string text() const;

  // A new item that lies nowhere; none when there is no item of that number.
  InventoryItemBase* create() const;
};

// The same as locations save it.
SaveItem savedItem(const InventoryItemBase& item, int index);
void requireSound(const SaveItem& saved);              // throws RecordError for what `ItemRecord::read` would refuse
InventoryItemBase* createFrom(const SaveItem& saved);  // none when there is no such item

// "4,17", as containers in locations write the modifications of a weapon.
std::string modificationsText(const std::vector<WeaponModification>& modifications);
std::vector<WeaponModification> readModifications(std::string_view text);

std::string itemsText(const std::vector<ItemRecord>& records);

// The records of a stored text. One that can't be read, or whose item does not exist, counts as an empty slot; then the
// whole text is kept aside.
std::vector<ItemRecord> storedItems(std::string_view key);

}  // namespace Corvane::Inventory
