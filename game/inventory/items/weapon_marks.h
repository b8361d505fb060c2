#pragma once

#include <vector>

#include "game/inventory/items/item_enums.h"

namespace Framework::Inventory {

class InventoryItemBase;

// For each place of a weapon that takes a part, in the order in which they are shown: whether a part is there.
std::vector<bool> weaponMarks(const InventoryItemBase& weapon);
// The same for a weapon that would carry these parts.
std::vector<bool> weaponMarks(const InventoryItemBase& weapon, const std::vector<WeaponModification>& parts);

}  // namespace Framework::Inventory
