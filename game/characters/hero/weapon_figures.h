#pragma once

#include "game/core/names/short_names.h"

// What a weapon is worth in a fight.
struct WeaponFigures {
  // The weapon's own, with what is fitted to it.
  static WeaponFigures of(const InventoryItemBase& weapon);
  // The survivor's without one.
  static WeaponFigures ofHisFists();
  // Of something to strike with, by what he has learned.
  WeaponFigures inHisHands() const;

  int damage = 0, stealthDamage = 0;
  float range = 0, attackSpeed = 0;
  float headshotChance = 0;
};
