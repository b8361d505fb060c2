/*
 * Maps kinds of weapon parts to the places where they are shown. Several kinds can share a place:
 * Barrel and Silencer both go to Barrel.
 */
#include "game/crafting/improving/settings_for_modification_window.h"

#include "engine/audio/sound.h"
#include "engine/core/object.h"

REGISTER(SettingsForModificationWindow)

std::optional<WeaponModificationSlot> SettingsForModificationWindow::matchModSlots(WeaponModification kind) {
  switch (kind) {
    case WeaponModification::Barrel:
    case WeaponModification::Silencer:
      return WeaponModificationSlot::Barrel;
    case WeaponModification::Optics:
    case WeaponModification::Collimator:
      return WeaponModificationSlot::Optics;
    case WeaponModification::Designator:
      return WeaponModificationSlot::Tactical;
    case WeaponModification::Receiver:
      return WeaponModificationSlot::Receiver;
    case WeaponModification::Stock:
      return WeaponModificationSlot::Stock;
    // Kinds not named above have no place, and callers have to expect the empty optional.
    default:
      return std::nullopt;
  }
}
