#pragma once

#include <vector>

#include "game/core/names/short_names.h"
#include "game/inventory/items/item_enums.h"

class Object;

namespace Framework::Inventory {

constexpr const char* kWeaponMarksTemplate = "UI/Modifications/ItemModParent";  // the row that holds them

// For each place of a weapon that takes a part, in the order in which they are shown: whether a part is there.
std::vector<bool> weaponMarks(const InventoryItemBase& weapon);
// The same for a weapon that would carry these parts.
std::vector<bool> weaponMarks(const InventoryItemBase& weapon, const std::vector<WeaponModification>& parts);
// One dot in the row for each mark, lit where a part is.
void addWeaponMarks(Object& row, const std::vector<bool>& marks);

}  // namespace Framework::Inventory
