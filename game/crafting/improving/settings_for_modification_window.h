#pragma once

#include "engine/content/asset.h"
#include "game/inventory/items/item_enums.h"

// What the window for weapon modifications and the marks on item slots have in common.
class SettingsForModificationWindow : public Asset {
 public:
  // The order in which the places for parts are shown.
  static constexpr WeaponModificationSlot sequenceSlots[] = {
      WeaponModificationSlot::Barrel,   WeaponModificationSlot::Tactical, WeaponModificationSlot::Optics,
      WeaponModificationSlot::Receiver, WeaponModificationSlot::Stock,    WeaponModificationSlot::Underbarrel};
};
