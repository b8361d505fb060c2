/*
 * Turns an item's stats, the parts fitted to it and the survivor's own stats into the numbers for
 * a fight. WeaponFigures::of gives the figures before his melee perks, and inHisHands returns a
 * copy with those perks applied. ofHisFists has its damage perk applied already, so sending its
 * result through inHisHands would count that perk twice.
 */
#include "game/characters/hero/weapon_figures.h"

#include <algorithm>

#include "engine/maths/rounding.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/survivor/known_stats.h"

namespace {

constexpr float kHeadshotPerModification = 0.1f;

// What the weapon does not say, his own stat does.
float figureOf(const InventoryItemBase& weapon, const KnownStat& stat) {
  const auto own = std::ranges::find_if(weapon.stats, [&](const auto& one) { return one.isOf(stat.get()); });
  return own == weapon.stats.end() ? stat.value() : own->floatValue();
}

// A perk part of 0.25 on a damage of 10 makes 12.5, which is cut to 12.
int strengthened(int damage, const KnownStat& perk) {
  return towardZero((1 + perk.part()) * static_cast<float>(damage));
}

void ApplyWeaponModifications(const InventoryItemBase& weapon, WeaponFigures& figures) {
  for (WeaponModification installed : weapon.InstalledWeaponModifications()) {
    const auto part = std::ranges::find(weapon.WeaponModifications, installed,
                                        &Framework::Inventory::WeaponModificationSettings::WeaponMod);
    // An installed part that the weapon does not list adds nothing, not even to the headshot
    // chance.
    if (part == weapon.WeaponModifications.end()) continue;
    figures.damage += part->Damage;
    figures.attackSpeed += part->AttackSpeed;
    figures.range += part->Range;
    figures.headshotChance += kHeadshotPerModification;
  }
}

}  // namespace

WeaponFigures WeaponFigures::of(const InventoryItemBase& weapon) {
  // Damage is cut to a whole number before the parts add theirs. Stealth damage is read without
  // the fallback on his own stat that the other three have.
  WeaponFigures figures{.damage = towardZero(figureOf(weapon, KnownStats::statDamage)),
                        .stealthDamage = towardZero(statValue(weapon.stats, KnownStats::statStealthDamage.get())),
                        .range = figureOf(weapon, KnownStats::statAttackRange),
                        .attackSpeed = figureOf(weapon, KnownStats::statAttackSpeed)};
  ApplyWeaponModifications(weapon, figures);
  return figures;
}

WeaponFigures WeaponFigures::ofHisFists() {
  using Hero = PlayerMainCharacterController;
  // Halves go to the even number, so 2.5 counts as 2, and a negative value counts as 0. It is
  // added before the perk multiplies, which therefore strengthens the training too.
  const int training = std::max(halfToEven(KnownStats::meleePerk_UnarmedFlatDamageIncrease.value()), 0);
  return {
      .damage = strengthened(Hero::BaseUnarmedDamage + training, KnownStats::meleePerk_DamageIncrease),
      .stealthDamage = strengthened(Hero::BaseUnarmedStealthDamage + training, KnownStats::meleePerk_DamageIncrease),
      .range = Hero::BaseUnarmedRange,
      .attackSpeed = Hero::BaseUnarmedAttackSpeed};
}

WeaponFigures WeaponFigures::inHisHands() const {
  WeaponFigures figures = *this;
  figures.damage = strengthened(damage, KnownStats::meleePerk_DamageIncrease);
  figures.stealthDamage = strengthened(stealthDamage, KnownStats::meleePerk_StealthDamageIncrease);
  figures.attackSpeed *= 1 + KnownStats::meleePerk_AttackSpeedIncrease.part();
  return figures;
}
