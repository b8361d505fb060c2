// How a follower keeps beside the survivor, and defends him.
#include <span>

#include "engine/animation/animator.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "game/characters/combat.h"
#include "game/characters/enemies/enemy_audio_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/people/outfit.h"
#include "game/characters/weapon_controller.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_database.h"
#include "game/locations/location_settings.h"
#include "game/npcs/followers/follower_character_controller.h"
#include "game/npcs/followers/follower_movement_controller.h"

namespace {

// He keeps between these two distances from the survivor.
constexpr float kTooNear = 1, kTooFar = 2.2f;
constexpr float kAtHisSide = 2;
constexpr float kStoppingWhenGivingWay = 0.5f;
constexpr float kElbowRoom = 0.6f;  // between two who go with him

constexpr double kSecondsBetweenWays = 0.2;
constexpr int kWaysMissedUntilLost = 15;
constexpr float kOutOfSight = 14;

constexpr float kGuardedAround = 6;  // the survivor
constexpr float kStoppingAtEnemy = 1;

constexpr float kReachOfFists = 1.5f;
constexpr int kDamageOfFists = 5;

bool isAlive(BaseCharacterController* character) {
  return character && !character->isDead();
}

bool isInReach(const BaseCharacterController& foe, const Object& he, float range) {
  const float gap = distance(he.position(), foe.object().position()) - (foe.navAgent ? foe.navAgent->radius : 0);
  return gap < range && !isLineBlocked(he, foe.object(), range);
}

bool isTaken(Vector3 place, std::span<const Ref<BaseCharacterController>> allies) {
  return std::ranges::any_of(
      allies, [&](const auto& ally) { return ally && distance(ally->object().position(), place) < kElbowRoom; });
}

// Two who are brought to one spot don't stay there: the one who has joined him later gives way.
bool standsInAnother(const BaseCharacterController& he) {
  if (!LocationSettings::Instance) return false;
  const std::span allies = LocationSettings::Instance->AlliesBaseControllers;
  const auto self = std::ranges::find(allies, &he, &Ref<BaseCharacterController>::get);
  return isTaken(he.object().position(), allies.first(static_cast<std::size_t>(self - allies.begin())));
}

// At the survivor's side, and behind him if that can be. On a narrow shore there may be ground on one side only.
std::optional<Vector3> groundBeside(const Object& hero) {
  for (const float turn : {180.f, 90.f, 270.f, 0.f}) {
    const Vector3 aside = hero.position() + Rotation::about(kUp, turn) * hero.forward() * kAtHisSide;
    const auto ground = navigation().nearest(aside, kAtHisSide);
    const bool isFree =
        !LocationSettings::Instance || (ground && !isTaken(*ground, LocationSettings::Instance->AlliesBaseControllers));
    if (ground && isFree && distance(*ground, hero.position()) >= kTooNear) return ground;
  }
  return std::nullopt;
}

}  // namespace

Routine FollowerCharacterController::StartFollowCharacter() {
  for (;;) {
    co_await nextFrame();
    const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
    if (!hero) continue;
    navAgent->avoidance = Avoidance::High;
    if (movementController->isBackFromAttack()) beAtEase();

    const bool shoots = inventoryWeapon && inventoryWeapon->weaponType == WeaponType::Range;
    if (!shoots && !canSwitchAttack && !canMove) continue;
    if (hero->HuntingEnemiesCount > 0) {
      FindNewTarget();
    } else {
      enemy = nullptr;
    }

    if (enemy) {
      fight();
      continue;
    }
    animator->setFlag("Attacking", false);
    if (canSwitchAttack && canMove) MoveToCharacter(hero->object());
  }
}

void FollowerCharacterController::MoveToCharacter(const Object& hero) {
  const Vector3 fromHero = object().position() - hero.position();
  const float gap = fromHero.length();
  if (gap > kTooFar) {
    approach(hero.position(), kAtHisSide);
  } else if (const bool givesWay = standsInAnother(*this); givesWay || gap < kTooNear) {
    const Vector3 away = hero.position() + fromHero.normalised() * kAtHisSide;
    const bool hasRoom = !givesWay && gap > 0.01f && navigation().nearest(away, kStoppingWhenGivingWay);
    approach(hasRoom ? away : groundBeside(hero).value_or(away), kStoppingWhenGivingWay);
  }

  // Who was put ashore elsewhere, or shut in behind him, turns up again where nobody sees him leave.
  if (waysMissed_ < kWaysMissedUntilLost || (gap < kOutOfSight && navAgent->isOnMesh())) return;
  const auto ground = groundBeside(hero);
  if (ground && movementController->TeleportTo(*ground)) waysMissed_ = 0;
}

// Whoever is brought to the side of a survivor who still sits on his vehicle has no ground under him, and no way from
// there. Others wait where the story wants them.
Routine FollowerCharacterController::getOffWithHero() {
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  if (!hero || distance(hero->object().position(), object().position()) > kTooFar) co_return;
  co_await until([] { return !PlayerMainCharacterController::IsArriving; });
  NavigationPath way;
  const bool isAshore = navigation().findPath(hero->object().position(), object().position(), way) && way.complete();
  const auto ground = isAshore ? std::nullopt : groundBeside(hero->object());
  if (ground) movementController->TeleportTo(*ground);
}

// Goals move all the time, and a way that is a moment old still leads there.
void FollowerCharacterController::approach(Vector3 goal, float stoppingDistance) {
  if (time().now() < nextWayAt_) return;
  nextWayAt_ = time().now() + kSecondsBetweenWays;
  waysMissed_ = movementController->MoveTo(goal, stoppingDistance) ? 0 : waysMissed_ + 1;
}

// He defends the survivor: of those who hunt, he goes for the one nearest to him, and strikes whoever is in reach on
// the way. In a crowd he would never get there.
void FollowerCharacterController::FindNewTarget() {
  enemy = nullptr;
  if (!LocationSettings::Instance) return;
  std::pair<bool, float> best;
  for (BaseCharacterController* other : LocationSettings::Instance->EnemyBaseControllers) {
    if (!other || other->DistanceToPlayer > kGuardedAround) continue;
    const BaseMovementController* legs = other->MovementController();
    if (!legs || legs->IsDead() || !legs->isHuntingNow()) continue;
    const std::pair rank{!isInReach(*other, object(), weaponRange), other->DistanceToPlayer};
    if (enemy && rank >= best) continue;
    enemy = other;
    best = rank;
  }
}

void FollowerCharacterController::fight() {
  if (!isInReach(*enemy, object(), weaponRange)) {
    animator->setFlag("Attacking", false);
    if (canMove) approach(enemy->object().position(), kStoppingAtEnemy);
  } else if (canSwitchAttack && !animator->isChanging()) {
    // A gun goes on firing by itself, and each blow is begun anew.
    movementController->Attack(&enemy->object(), !inventoryWeapon || inventoryWeapon->weaponType != WeaponType::Range);
    canSwitchAttack = canMove = false;
  }
}

void FollowerCharacterController::strikeTarget(DamageType type) {
  if (isDied || !isAlive(enemy)) return;
  if (weaponController) {
    weaponController->OnHit(true);
  } else if (enemyAudioController) {
    enemyAudioController->PlayAtack(true);
  }

  const Ref<BaseCharacterController> victim = enemy;
  if (inventoryWeapon && !infiniteWeaponDurability) {
    inventoryWeapon->SetDurability(inventoryWeapon->durability() + 1);
    if (inventoryWeapon->IsBroken()) EquipWeaponItem(nullptr);
  }
  strike(*this, *victim, weaponDamage, type);
  if (!isAlive(victim)) FindNewTarget();
}

void FollowerCharacterController::AttackCompleted() {
  if (movementController->State != BaseMovementController::CharacterState::Attacking) return;
  if (!isAlive(enemy)) return beAtEase();
  canSwitchAttack = true;
  canMove = !inventoryWeapon || inventoryWeapon->weaponType != WeaponType::Range;
}

void FollowerCharacterController::Relax() {
  if (weaponController) weaponController->OnRelax();
  if (movementController->State == BaseMovementController::CharacterState::Attacking) beAtEase();
}

void FollowerCharacterController::beAtEase() {
  canSwitchAttack = canMove = true;
  nextWayAt_ = 0;
  animator->setFlag("Attacking", false);
  if (!isDied) movementController->SetIdle();
}

void FollowerCharacterController::EquipWeaponItem(uint32_t itemID) {
  InventoryItemBase* kind = itemID != 0 ? ItemManager::database()->item(int64_t{itemID}) : nullptr;
  EquipWeaponItem(kind ? &kind->CreateCopy(&object()) : nullptr);
}

void FollowerCharacterController::EquipWeaponItem(InventoryItemBase* weapon) {
  if (weapon != inventoryWeapon) SetWeapon(weapon);
  Save();
}

void FollowerCharacterController::SetWeapon(InventoryItemBase* item) {
  using Parts = Framework::Inventory::WeaponModificationSettings;
  if (inventoryWeapon) destroy(&inventoryWeapon->object());
  if (weaponController) destroy(&weaponController->object());
  inventoryWeapon = item;
  weaponController = item && WeaponMountTransform ? &takeInHand(*WeaponMountTransform, *item) : nullptr;
  if (item) item->object().setParent(&object(), Keep::Local);

  // The survivor stays the better fighter: in other hands a weapon does half its damage.
  weaponDamage = item ? Parts::GetWeaponDamageStat(*item) / 2 : kDamageOfFists;
  weaponRange = item ? Parts::GetWeaponRangeStat(*item) : kReachOfFists;
  weaponAttackSpeed = item ? Parts::GetWeaponAttackSpeedStat(*item) : 1;
  animator->setValue("AttackSpeed", weaponAttackSpeed);

  movementController->SetWeapon(item);
  if (movementController->State == BaseMovementController::CharacterState::Attacking) beAtEase();
}
