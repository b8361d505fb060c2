#pragma once

#include <string>
#include <vector>

#include "engine/core/reflection.h"
#include "game/inventory/items/item_enums.h"
#include "game/inventory/items/item_name.h"

// What kind of goods a pack holds.
ENUM(Group, None, Promo, Offer, Essentials, Equipment, SpeedUp, Gold, Meds, Building, Repair, BattlePass, Halloween,
     Christmas, Subscription)
// The colours of the wheel, from rare to common.
ENUM(SecretItemGroup, none, red, yellow, green, blue)
// The goods that are sold in several sizes.
ENUM(PackForm, normal, first_aid, second_chance, weapon_repair, armor_repair)

// One line of a pack, a box or the wheel.
struct StoreItem {
  static constexpr float kCommon = 99;

  ItemName item = ItemName::Food_WaterBottle;
  int number = 1;             // of double experience, its days
  float chanceBox = kCommon;  // its weight when a box is opened or the wheel is filled
  float chanceWin = 0;        // its weight when the wheel stops
  SecretItemGroup group = SecretItemGroup::none;
  std::vector<WeaponModification> weaponMods;

  const std::string& icon() const;

  FIELDS(item, number, chanceBox, chanceWin, group, weaponMods)
};

// What a pack holds, and how it is shown.
struct PackData {
  std::vector<StoreItem> pack;
  std::string copyOf;  // another pack, which lends it whatever it leaves out of lines, icon and texts
  std::string icon;
  std::string namePack;  // terms
  std::string description;
  Group group = Group::None;
  int number = 0;            // shown on its card, in place of that of its only line
  int gold = 0;              // the price of one that is sold for gold, or the gold that it holds
  std::string fullPriceKey;  // the regular pack that an offer repeats

  std::string namePackEnglish() const;  // for reports

  FIELDS(pack, copyOf, icon, namePack, description, group, number, gold, fullPriceKey)
};
