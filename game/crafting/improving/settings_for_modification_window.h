#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/content/asset.h"
#include "engine/maths/colour.h"
#include "game/inventory/items/item_enums.h"

class Sound;

// How the window for weapon modifications looks and sounds, and what it has in common with the marks on item slots.
class SettingsForModificationWindow : public Asset {
 public:
  // The order in which the places for parts are shown.
  static constexpr WeaponModificationSlot sequenceSlots[] = {
      WeaponModificationSlot::Barrel,   WeaponModificationSlot::Tactical, WeaponModificationSlot::Optics,
      WeaponModificationSlot::Receiver, WeaponModificationSlot::Stock,    WeaponModificationSlot::Underbarrel};
  // In which of them a kind of part is shown.
  static std::optional<WeaponModificationSlot> matchModSlots(WeaponModification kind);

  Ref<Object> cameraPrefab;  // the stage on which the weapon is seen; its first child holds it
  std::string emptyContainerIcon, fillContainerIcon;
  Colour greenColor, redColor;
  std::vector<std::string> weaponModificationSlotDisable;  // what each place shows while it is empty
  Ref<Sound> clipChooseWeapon, clipShowWeapons, clipShowModifications, clipChooseModification, clipCancelModification,
      clipnIstallModification;

  FIELDS(cameraPrefab, emptyContainerIcon, fillContainerIcon, greenColor, redColor, weaponModificationSlotDisable,
         clipChooseWeapon, clipShowWeapons, clipShowModifications, clipChooseModification, clipCancelModification,
         clipnIstallModification)
};
