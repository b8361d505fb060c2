/*
 * Works out which places of a weapon hold a part and shows the answer as a row of dots. Marks
 * carry no slot, only a position, so their order is that of sequenceSlots without the slots this
 * weapon lacks.
 */
#include "game/inventory/slots/weapon_marks.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "engine/widgets/image.h"
#include "game/crafting/improving/settings_for_modification_window.h"
#include "game/inventory/items/inventory_item_base.h"

namespace Framework::Inventory {

std::vector<bool> weaponMarks(const InventoryItemBase& weapon) {
  return weaponMarks(weapon, weapon.InstalledWeaponModifications());
}

std::vector<bool> weaponMarks(const InventoryItemBase& weapon, const std::vector<WeaponModification>& parts) {
  std::vector<bool> marks;
  for (const WeaponModificationSlot slot : SettingsForModificationWindow::sequenceSlots) {
    if (std::ranges::count(weapon.AvailableWeaponModificationSlots, slot) == 0) continue;
    // A part counts only where the weapon lists it for this very slot: with two places and only
    // the second filled, the result is {false, true}.
    marks.push_back(std::ranges::any_of(weapon.WeaponModifications, [&](const WeaponModificationSettings& part) {
      return part.ModificationSlot == slot && std::ranges::count(parts, part.WeaponMod) > 0;
    }));
  }
  return marks;
}

void addWeaponMarks(Object& row, const std::vector<bool>& marks) {
  Object* const dot = loadTemplate("UI/Modifications/Item_Mod_Pic");
  if (!dot) return;
  // Dots join whatever the row already holds, so filling it twice doubles them.
  for (const bool isInstalled : marks) {
    instantiate(*dot, &row).find<Image>()->setSprite(isInstalled ? "weapon-point-act" : "weapon-point");
  }
}

}  // namespace Framework::Inventory
