#include "game/characters/people/outfit.h"

#include "engine/animation/animator.h"
#include "engine/looks/model.h"
#include "engine/looks/on_joint.h"
#include "engine/text/numbers.h"
#include "game/characters/weapon_controller.h"
#include "game/inventory/items/equippable_inventory_item.h"

namespace {

// "7-2", or the first number alone.
PlayerMovementController::DoubleIntType familyNamed(std::string_view text) {
  const std::size_t dash = text.find('-', 1);
  return {fromText<int>(text.substr(0, dash)).value_or(-1),
          dash == std::string_view::npos ? 0 : fromText<int>(text.substr(dash + 1)).value_or(0)};
}

// A stock makes a rifle of a pistol. Of several such parts the last one counts.
const Framework::Inventory::WeaponModificationSettings* partThatChangesGrip(const InventoryItemBase& weapon) {
  const Framework::Inventory::WeaponModificationSettings* last = nullptr;
  for (const WeaponModification installed : weapon.InstalledWeaponModifications()) {
    for (const auto& part : weapon.WeaponModifications) {
      if (part.WeaponMod == installed && part.SwitchWeaponType && !part.NewWeaponType.empty()) last = &part;
    }
  }
  return last;
}

}  // namespace

void putOn(Model& figure, const InventoryItemBase& clothes) {
  const auto* piece = dynamic_cast<const EquippableInventoryItem*>(&clothes);
  if (piece && piece->equipmentType) figure.worn[piece->equipmentType->name] = piece->icon();
}

WeaponController& takeInHand(Object& hand, const InventoryItemBase& weapon) {
  WeaponController& held = WeaponController::make(weapon, hand);
  putInHand(held.object(), hand);
  return held;
}

PlayerMovementController::DoubleIntType familyOf(const InventoryItemBase* weapon) {
  if (!weapon) return {};
  if (const auto* part = partThatChangesGrip(*weapon)) return familyNamed(part->NewWeaponType);
  for (const auto& stat : weapon->stats) {
    if (stat.isOf("Weapon Type")) return familyNamed(stat.stringValue());
  }
  return {};
}

void takeStance(Animator& animator, const InventoryItemBase* weapon) {
  const auto family = familyOf(weapon);
  const auto* part = weapon ? partThatChangesGrip(*weapon) : nullptr;
  const WeaponSubtype subtype = part ? part->NewWeaponSubtype : weapon ? weapon->WeaponSubtype : WeaponSubtype::None;
  animator.setNumber(BaseMovementController::iWeaponSubtypeAnimatorHash, static_cast<int>(subtype));
  animator.setNumber(BaseMovementController::iWeaponAnimatorHash, family.FirstType);
  animator.setNumber(BaseMovementController::iWeaponRightAnimatorHash, family.SecondType);
}
