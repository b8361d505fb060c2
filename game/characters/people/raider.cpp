/*
 * Lets a raider attack the survivor where the line is clear and hack through the home where it
 * isn't. HauntPlayer chooses between an attack, a blow at a piece he touches, and walking on along
 * the path. The clip's Hit then damages whatever obstacle() answers, from a list that the trigger
 * areas fill and empty. The inherited attacking flag holds back walking and new blows until
 * endAttack clears it.
 */
#include "game/characters/people/raider.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "game/building/building_assistant.h"
#include "game/building/building_item_controller.h"
#include "game/building/model/building_item.h"
#include "game/characters/combat.h"
#include "game/characters/enemies/enemy_audio_controller.h"
#include "game/characters/hero/defence.h"
#include "game/characters/people/outfit.h"
#include "game/characters/weapon_controller.h"
#include "game/core/if_present.h"
#include "game/inventory/items/inventory_item_base.h"

REGISTER(RaiderCharacterController)
REGISTER(RaiderMovementController)

namespace {

constexpr float kShareOfRange = 0.6f;
constexpr int kSecondWind = 50;
constexpr float kWreckingDamage = 50;
// How near the end of his path he stops.
constexpr float kNearEnd = 0.2f;

// The tag is read from the object that was touched, but the controller may sit on one above it.
BuildingItemController* pieceOf(const Collider& collider) {
  return collider.object().tag() == "Destructible" ? collider.object().findAbove<BuildingItemController>() : nullptr;
}

}  // namespace

void RaiderCharacterController::onStart() {
  SurvivorCharacterController::onStart();
  // Has to follow the base onStart, which takes the range from the drawn weapon. A range of 2
  // becomes 1.2, so he comes closer before he attacks.
  currentWeaponRange *= kShareOfRange;
  // There is no partsHolder if no body was put on him, and then no hand for the tool.
  if (!WrekingWeaponPrefab || !partsHolder) return;
  wreckingWeaponGO = &takeInHand(*partsHolder->WeaponEquipTransform, *WrekingWeaponPrefab).object();
  DeactivateWreckingWeapon();
}

void RaiderCharacterController::holdTool(bool tool) {
  setShown(wreckingWeaponGO, tool);
  setShown(weaponController, !tool);
}

int RaiderCharacterController::TakeDamage(int damage, DamageType tDamage, bool, bool, float) {
  bleed(tDamage);
  const int dealt = throughArmour(damage, Armor);
  // Health stops at 0 and is then topped up if it is 50 or less. From 60, a blow of 30 leaves 30,
  // which becomes 80; a blow of 200 leaves 0, which becomes 50. So he comes out of each blow with
  // at least 50, and Die isn't called here.
  Health = std::max(Health - dealt, 0);
  if (enemyAudioController) enemyAudioController->PlayTakeDamage();
  if (Health <= kSecondWind) {
    Health += kSecondWind;
    showHealing(object(), "+" + std::to_string(kSecondWind));
  }
  showDamage(dealt);
  return dealt;
}

void RaiderCharacterController::Hit() {
  // Asked anew when the blow lands, because the piece he swung at may be ruined or left behind by
  // then. The next one in the list takes the damage, or none does.
  BuildingItemController* piece = object().find<RaiderMovementController>()->obstacle();
  if (!piece || !BuildingAssistant::Instance) return;
  if (wreckingWeaponGO) wreckingWeaponGO->call("OnHit", true);
  BuildingAssistant::Instance->BringDamageBuilding(*piece->buildingItem, kWreckingDamage);
}

void RaiderMovementController::onStart() {
  SurvivorMovementController::onStart();
  // The base HauntPlayer calls this as he hunts, but the override below doesn't, so it is done
  // once here.
  HeroSpotted();
}

void RaiderMovementController::HauntPlayer(BaseCharacterController& prey, float) {
  faceAhead(prey.object());
  if (hasClearLine(prey.object())) {
    face(prey.object().position());
    // A partial path means that something closes the way. He hacks only if he also touches a piece
    // that still stands; otherwise he walks on to where the path ends.
    if (!attacking) PerformAttack();
  } else if (characterController->PathToPlayer().status == PathStatus::Partial && obstacle()) {
    PerformWreckingHit();
  } else {
    MoveToPlayer(kNearEnd);
  }
}

bool RaiderMovementController::MoveToPlayer(float stopAt) {
  if (IsDead() || attacking) return false;
  const NavigationPath& path = characterController->PathToPlayer();
  // Measured to the last corner and not to the survivor, since a partial path ends short of him.
  if (path.corners.empty() || distance(object().position(), path.corners.back()) < stopAt) {
    ChangeState(CharacterState::Idle);
    return false;
  }
  follow(path, stopAt);
  return true;
}

void RaiderMovementController::PerformAttack() {
  // The last attack may have been on a wall, so the tool and its flag are put away before the
  // weapon is used.
  object().find<RaiderCharacterController>()->DeactivateWreckingWeapon();
  animator->setFlag("Interacting", false);
  SurvivorMovementController::PerformAttack();
}

void RaiderMovementController::PerformWreckingHit() {
  if (attacking) return;
  ChangeState(CharacterState::Attacking);
  // Set by hand because ChangeState returns early if the state is still Attacking from the blow
  // before, and endAttack has cleared the flag since.
  attacking = true;
  noteAttack();
  object().find<RaiderCharacterController>()->ActivateWreckingWeapon();
  animator->setFlag("Interacting", true);
  animator->setTrigger("AxeWreckingTrigger");
  // Relies on the caller having found an obstacle: HauntPlayer checks it just before the call.
  face(obstacle()->object().position());
}

void RaiderMovementController::endAttack() {
  SurvivorMovementController::endAttack();
  // The base clears the flags of a weapon attack and this one that of the tool, so one call ends
  // either kind.
  animator->setFlag("Interacting", false);
}

BuildingItemController* RaiderMovementController::obstacle() {
  // Pieces that are gone or ruined are dropped on each call. The rest keep their order, so the
  // front is the one he touched first.
  std::erase_if(CollidedDestructableObjects,
                [](const auto& piece) { return !piece || piece->buildingItem->isRuined(); });
  return CollidedDestructableObjects.empty() ? nullptr : CollidedDestructableObjects.front().get();
}

void RaiderMovementController::onAreaEnter(Collider& other) {
  BuildingItemController* piece = pieceOf(other);
  // Pieces that can't be ruined are left out, or he would hack at them without end.
  if (piece && piece->buildingItem && piece->buildingItem->canBeRuined()) CollidedDestructableObjects.push_back(piece);
}

void RaiderMovementController::onAreaExit(Collider& other) {
  std::erase_if(CollidedDestructableObjects,
                [left = pieceOf(other)](const auto& piece) { return piece.get() == left; });
}
