/*
 * Works out a weapon's values with its installed parts, and manages further parts chosen for it.
 * Both rest on effectOn, which finds the effect of a kind of part in the weapon's own
 * WeaponModifications, so the same part can act differently on two weapons. PartsChoice collects
 * parts through add, sums their effects in change, and install puts them on the weapon and takes
 * them out of their collections.
 */
#include "game/crafting/improving/weapon_parts.h"

#include <algorithm>

#include "game/inventory/collections/item_collection_base.h"

namespace Framework::Inventory {

namespace {

const WeaponModificationSettings* effectOn(const InventoryItemBase& weapon, WeaponModification kind) {
  const auto found = std::ranges::find(weapon.WeaponModifications, kind, &WeaponModificationSettings::WeaponMod);
  return found == weapon.WeaponModifications.end() ? nullptr : &*found;
}

// Starts from the base stat and adds one field of each installed part's effect, picked by the
// member pointer: a base of 20 with parts of +5 and -2 gives 23. An installed kind without an
// entry on this weapon adds nothing. With an int field the base is cut to a whole number before
// the sum.
template <class Number>
Number withParts(const InventoryItemBase& weapon, std::string_view stat, Number WeaponModificationSettings::*gain) {
  auto value = static_cast<Number>(statValue(weapon.stats, stat));
  for (const WeaponModification kind : weapon.InstalledWeaponModifications()) {
    if (const auto* effect = effectOn(weapon, kind)) value += effect->*gain;
  }
  return value;
}

}  // namespace

int WeaponModificationSettings::GetWeaponDamageStat(const InventoryItemBase& weapon) {
  return withParts(weapon, "Damage", &WeaponModificationSettings::Damage);
}

float WeaponModificationSettings::GetWeaponAttackSpeedStat(const InventoryItemBase& weapon) {
  return withParts(weapon, "Attack Speed", &WeaponModificationSettings::AttackSpeed);
}

float WeaponModificationSettings::GetWeaponRangeStat(const InventoryItemBase& weapon) {
  return withParts(weapon, "Attack Range", &WeaponModificationSettings::Range);
}

int WeaponModificationSettings::GetWeaponFlatDurabilityStat(const InventoryItemBase& weapon) {
  return withParts(weapon, "Durability", &WeaponModificationSettings::Durability);
}

}  // namespace Framework::Inventory

namespace Corvane::Inventory {

using Framework::Inventory::effectOn;
using Framework::Inventory::WeaponModificationSettings;

WeaponStats GetStatsOfWeapon(const InventoryItemBase& weapon) {
  return {.attackRange = WeaponModificationSettings::GetWeaponRangeStat(weapon),
          .damage = static_cast<float>(WeaponModificationSettings::GetWeaponDamageStat(weapon)),
          .durability = static_cast<float>(weapon.MaxDurability() - weapon.durability()),
          .attackSpeed = WeaponModificationSettings::GetWeaponAttackSpeedStat(weapon)};
}

PartsChoice::PartsChoice(Item* weapon) : weapon_(weapon) {}

bool PartsChoice::fits(const Item& part, const Item& weapon) {
  return part.WeaponModificationType != WeaponModification::None && part.rarity == weapon.rarity &&
         weapon.CanInstallWeaponModification(part.WeaponModificationType);
}

std::optional<WeaponModificationSlot> PartsChoice::placeOf(const Item& part) const {
  const auto* effect = effectOn(*weapon_, part.WeaponModificationType);
  return effect ? std::optional(effect->ModificationSlot) : std::nullopt;
}

bool PartsChoice::add(Item& part) {
  if (!weapon_ || !fits(part, *weapon_)) return false;
  // Parts compete for a place, not by kind: two different kinds with the same ModificationSlot
  // exclude each other, and the same part cannot be added twice.
  if (std::ranges::any_of(parts_, [&](const auto& other) { return other && placeOf(*other) == placeOf(part); }))
    return false;
  parts_.emplace_back(&part);
  return true;
}

void PartsChoice::remove(const Item& part) {
  // Matches by address, so an equal part elsewhere in the choice stays; a part that was not chosen
  // changes nothing.
  std::erase_if(parts_, [&](const auto& other) { return other == &part; });
}

WeaponStats PartsChoice::change() const {
  WeaponStats sum;
  for (const auto& part : parts_) {
    const auto* effect = part && weapon_ ? effectOn(*weapon_, part->WeaponModificationType) : nullptr;
    if (!effect) continue;
    sum.attackRange += effect->Range;
    sum.damage += static_cast<float>(effect->Damage);
    sum.durability += static_cast<float>(effect->Durability);
    sum.attackSpeed += effect->AttackSpeed;
  }
  return sum;
}

bool PartsChoice::canInstall() const {
  // Effects on durability may be negative. With 10 left, a change of -9 leaves 1 and passes, while
  // -10 leaves 0 and is refused.
  return weapon_ && !parts_.empty() && GetStatsOfWeapon(*weapon_).durability + change().durability > 0;
}

bool PartsChoice::install() {
  if (!canInstall()) return false;
  // The choice is emptied before the loop, so it is used up even where a part is skipped. A unit
  // is removed only after the weapon has accepted the modification, which the order of the
  // conditions ensures.
  for (const auto& part : std::exchange(parts_, {})) {
    if (part && part->itemCollection && weapon_->AddWeaponModification(part->WeaponModificationType)) {
      part->itemCollection->RemoveUnits(*part, 1);
    }
  }
  return true;
}

}  // namespace Corvane::Inventory
