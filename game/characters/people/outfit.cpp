#include "game/characters/people/outfit.h"

#include "engine/animation/animator.h"
#include "engine/looks/model.h"
#include "engine/looks/on_joint.h"
#include "engine/text/numbers.h"
#include "game/characters/weapon_controller.h"
#include "game/inventory/items/equippable_inventory_item.h"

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
  for (const auto& stat : weapon->stats) {
    if (!stat.isOf("Weapon Type")) continue;
    // "7-2", or the first number alone.
    const std::string_view text = stat.stringValue();
    const std::size_t dash = text.find('-', 1);
    return {fromText<int>(text.substr(0, dash)).value_or(-1),
            dash == std::string_view::npos ? 0 : fromText<int>(text.substr(dash + 1)).value_or(0)};
  }
  return {};
}

void takeStance(Animator& animator, const InventoryItemBase* weapon) {
  const auto family = familyOf(weapon);
  animator.setNumber(BaseMovementController::iWeaponSubtypeAnimatorHash,
                     static_cast<int>(weapon ? weapon->WeaponSubtype : WeaponSubtype::None));
  animator.setNumber(BaseMovementController::iWeaponAnimatorHash, family.FirstType);
  animator.setNumber(BaseMovementController::iWeaponRightAnimatorHash, family.SecondType);
}
