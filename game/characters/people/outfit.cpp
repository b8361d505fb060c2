/*
 * Dresses a figure, puts a weapon into a hand and tells the animator how it is held. gripOf starts
 * from the weapon's own "Weapon Type" stat and lets the fitted parts override it; takeStance
 * writes the result to the animator as three numbers.
 */
#include "game/characters/people/outfit.h"

#include "engine/animation/animator.h"
#include "engine/looks/model.h"
#include "engine/looks/on_joint.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "game/characters/weapon_controller.h"
#include "game/inventory/items/equippable_inventory_item.h"

namespace {

// "7", or "7-13". None for what can't be read.
std::optional<PlayerMovementController::DoubleIntType> readFamily(std::string_view text) {
  const std::vector<std::string> parts = split(text, "-");
  const auto first = fromText<int>(parts.front());
  // A lone number gets 0 as its second.
  const auto second = parts.size() == 2 ? fromText<int>(parts.back()) : 0;
  if (parts.size() > 2 || !first || !second) return std::nullopt;
  // A first number of 0 is passed on as -1: "0" becomes -1 and 0, while "7-13" stays 7 and 13.
  return PlayerMovementController::DoubleIntType{*first == 0 ? -1 : *first, *second};
}

}  // namespace

void putOn(Model& figure, const InventoryItemBase& clothes) {
  const auto* piece = dynamic_cast<const EquippableInventoryItem*>(&clothes);
  // Keyed by the name of the equipment type, so a second piece of the same type takes the place of
  // the first.
  if (piece && piece->equipmentType) figure.worn[piece->equipmentType->name] = piece->icon();
}

WeaponController& takeInHand(Object& hand, const InventoryItemBase& weapon) {
  WeaponController& held = WeaponController::make(weapon, hand);
  putInHand(held.object(), hand);
  return held;
}

Grip gripOf(const InventoryItemBase* weapon) {
  Grip grip;
  if (!weapon) return grip;
  grip.subtype = weapon->WeaponSubtype;
  for (const auto& stat : weapon->stats) {
    // Text that can't be read leaves the family as it was.
    if (stat.isOf("Weapon Type")) grip.family = readFamily(stat.stringValue()).value_or(grip.family);
  }
  for (const WeaponModification installed : weapon->InstalledWeaponModifications()) {
    for (const auto& part : weapon->WeaponModifications) {
      const bool changesGrip = part.WeaponMod == installed && part.SwitchWeaponType;
      const auto family = changesGrip ? readFamily(part.NewWeaponType) : std::nullopt;
      // The part replaces the whole grip, with subtype and turn. If several parts change it, the
      // one installed last in the list wins, and one with an unreadable type changes nothing.
      if (family) grip = {*family, part.NewWeaponSubtype, part.NewWeaponRotation};
    }
  }
  return grip;
}

void takeStance(Animator& animator, const InventoryItemBase* weapon) {
  // Without a weapon the default grip is still written, so the animator doesn't keep the numbers
  // of the last one.
  const Grip grip = gripOf(weapon);
  animator.setNumber(BaseMovementController::iWeaponSubtypeAnimatorHash, static_cast<int>(grip.subtype));
  animator.setNumber(BaseMovementController::iWeaponAnimatorHash, grip.family.FirstType);
  animator.setNumber(BaseMovementController::iWeaponRightAnimatorHash, grip.family.SecondType);
}
