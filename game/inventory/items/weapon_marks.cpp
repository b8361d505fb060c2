/*
 * Works out which part places of a weapon are filled, either by the parts installed in it or by a
 * list passed in.
 */
#include "game/inventory/items/weapon_marks.h"

#include <algorithm>

#include "game/crafting/improving/settings_for_modification_window.h"
#include "game/inventory/items/inventory_item_base.h"

namespace Framework::Inventory {

std::vector<bool> weaponMarks(const InventoryItemBase& weapon) {
  return weaponMarks(weapon, weapon.InstalledWeaponModifications());
}

std::vector<bool> weaponMarks(const InventoryItemBase& weapon, const std::vector<WeaponModification>& parts) {
  std::vector<bool> marks;
  for (const WeaponModificationSlot slot : SettingsForModificationWindow::sequenceSlots) {
    // A place that the weapon lacks gets no entry, so indices count its own places only: with the
    // first and third of the sequence and a part in the third, the result is {false, true}.
    if (std::ranges::count(weapon.AvailableWeaponModificationSlots, slot) == 0) continue;
    marks.push_back(std::ranges::any_of(weapon.WeaponModifications, [&](const WeaponModificationSettings& part) {
      return part.ModificationSlot == slot && std::ranges::count(parts, part.WeaponMod) > 0;
    }));
  }
  return marks;
}

}  // namespace Framework::Inventory
