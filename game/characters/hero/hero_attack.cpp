#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "engine/navigation/navigation_obstacle.h"
#include "engine/physics/physics.h"
#include "game/characters/camera/camera_controller.h"
#include "game/characters/hero/player_audio_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/characters/hit_feel.h"
#include "game/characters/special_attack.h"
#include "game/characters/weapon_controller.h"
#include "game/core/player/boosts.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/locations/location_settings.h"
#include "game/ui/hud/status.h"
#include "game/world/scene_effects.h"

// The survivor's blows and shots: going for an enemy, what a hit is worth, and what it costs the weapon.

using State = BaseMovementController::CharacterState;

namespace {

constexpr float kHeightOfFire = 1.5f;
constexpr float kStepBack = 0.1f;  // from the enemy, and from the end of the weapon's reach
constexpr float kReachBesideEnemy = 1.2f;
constexpr float kStepAhead = 0.5f;
constexpr float kNearestStop = 0.5f, kFarthestStop = 2;
constexpr float kSlackOfBlows = 0.05f, kSlackOfShots = 0.1f;
constexpr float kSneakFactor = 2.5f;
constexpr int kResetBlows = 8;
constexpr float kKickOfBlows = 0.07f, kKickOfShots = -0.12f;  // metres that the camera gives, along his aim

bool isLineFree(const Object& from, const Object& to, float range) {
  const Vector3 way = to.position() - from.position();
  const auto hit = physics().castRay({from.position() + kUp * kHeightOfFire, way.normalised()},
                                     {.length = range, .areas = Areas::Skip});
  return !hit || hit->distance > way.length() || hit->object().isBelow(to);
}

float radiusOf(const BaseCharacterController& other) {
  return other.navAgent ? other.navAgent->radius : other.navObstacle ? other.navObstacle->reach() : 0;
}

// The heavy blow that is about to fall there.
const SlamAttack* blowOver(Vector3 place) {
  if (!LocationSettings::Instance) return nullptr;
  for (const BaseCharacterController* enemy : LocationSettings::Instance->EnemyBaseControllers) {
    const auto* blow = enemy ? enemy->object().find<SlamAttack>() : nullptr;
    if (blow && blow->threatens(place)) return blow;
  }
  return nullptr;
}

void kickCamera(Vector3 by) {
  if (CameraController::Instance) CameraController::Instance->kick(by);
}

}  // namespace

float PlayerMainCharacterController::gapTo(const BaseCharacterController& other) const {
  return distance(object().position(), other.object().position()) - radiusOf(other);
}

BaseCharacterController* PlayerMainCharacterController::livingTarget() const {
  BaseCharacterController* enemy = enemyTargetCharacterController;
  return enemy && !enemy->isDead() ? enemy : nullptr;
}

void PlayerMainCharacterController::Attack(bool held, bool disableAuto) {
  // Pressed anew while he is still on his way for the last tap, the button counts as held; and so it does when he can
  // move again.
  if (disableAuto) isAttackPressed_ = held;
  if (IsArriving || isDead()) {
    AttackFlag = isAttackPressed_;
    return;
  }
  if (isAttackPressed_) DelayedDisableAttackFlag = false;
  if (is(State::Attacking)) {
    if (!AutoFlag) AttackFlag = held;
    if (held) awaitedUse_.stop();
    return;
  }
  if (!movementController->isRested() && !is(State::Interacting)) {
    if (disableAuto && !awaitedBlow_) awaitedBlow_ = start(strikeOnceRested());
    return;
  }
  StopMovingToInteractable();
  movementController->OnDestinationReached.remove(this);
  if (disableAuto && AutoFlag) DisableAuto();
  if (is(State::Interacting)) {
    if (!AutoFlag) AttackFlag = held;  // and strikes once his work lets him go
    if (!leaveSeat()) InteractionFlag = false;
    return;
  }

  if (AutoFlag) stopSneaking();
  if (!AutoFlag) AttackFlag = held;
  showWeapon(true);
  BaseCharacterController* enemy = livingTarget();
  const bool inReach = enemy && gapTo(*enemy) < currentWeaponRange;
  const bool canStrike = inReach && isLineFree(object(), enemy->object(), currentWeaponRange);
  if (enemy && !canStrike && walkUpTo(*enemy)) return;
  if (AutoFlag && !inReach) return;

  // From where he stands: at the enemy, or else into the air.
  movementController->Stop();
  IsMovingToAttack = false;
  navAgent->avoidance = Avoidance::Low;
  if (inReach) AttackFlag = true;
  movementController->Attack(inReach ? &enemy->object() : nullptr, false);
}

bool PlayerMainCharacterController::walkUpTo(const BaseCharacterController& enemy) {
  if (AutoFlag) AttackFlag = DelayedDisableAttackFlag = false;
  const Vector3 near = moveTowards(enemy.object().position(), object().position(), kStepBack);
  const auto goal = navigation().nearest(near, kReachBesideEnemy + radiusOf(enemy), navAgent->areas);
  if (!goal) return false;
  if (waitsBesideMark(*goal)) return true;
  // The ground may end before a turret or a barrel.
  const float beyond = std::max(distance(*goal, enemy.object().position()) - radiusOf(enemy), 0.0f);
  if (!movementController->MoveTo(*goal, clamp(currentWeaponRange - kStepBack - beyond, kNearestStop, kFarthestStop)))
    return false;
  navAgent->avoidance = Avoidance::Off;
  IsMovingToAttack = !AutoFlag;
  return true;
}

// Out of a mark that the player has led him from he doesn't run back by himself: he strikes when the blow has fallen.
bool PlayerMainCharacterController::waitsBesideMark(Vector3 goal) {
  const Vector3 place = object().position();
  const SlamAttack* blow = AutoFlag ? nullptr : blowOver(moveTowards(place, goal, kStepAhead));
  if (!blow || blow->threatens(place) || !movementController->hasSteeredSince(blow->raisedAt)) return false;
  if (is(State::Moving)) movementController->Stop();
  movementController->turnTo(goal);
  IsMovingToAttack = true;
  return true;
}

void PlayerMainCharacterController::keepAfterEnemy() {
  if (livingTarget()) return Attack(AttackFlag, false);
  StopMovingToEnemy();
  movementController->Stop();
}

// The button is still held: the one he was going for died on the way, and the next one will do; or the player has run
// him up to somebody.
void PlayerMainCharacterController::goOnToNextEnemy() {
  const BaseCharacterController* enemy = isAttackPressed_ && AttackFlag ? livingTarget() : nullptr;
  if (!enemy) return;
  const bool hasRunUp = is(State::Moving) && !IsMovingToInteract && gapTo(*enemy) < currentWeaponRange;
  const bool isLeaving = movementController->steersAway() || blowOver(object().position());
  if (is(State::Idle) || (hasRunUp && !isLeaving)) Attack(true, true);
}

// He left his last swing early; its rest passes first, and so does his way out of a mark while the button is held. Let
// go on that way, it is no blow any more.
Routine PlayerMainCharacterController::strikeOnceRested() {
  co_await until([this] { return movementController->isRested(); });
  const bool isTap = !isAttackPressed_;
  while (isAttackPressed_ && movementController->steersAway()) co_await nextFrame();
  if (!isTap && !isAttackPressed_) co_return;
  Attack(true, true);
  if (isTap) StopAttack();
}

// A tap is worth one blow, even when he has to walk there first.
void PlayerMainCharacterController::StopAttack() {
  isAttackPressed_ = false;
  DelayedDisableAttackFlag = IsMovingToAttack;
  if (!IsMovingToAttack) AttackFlag = false;
}

void PlayerMainCharacterController::StopMovingToEnemy() {
  IsMovingToAttack = false;
  awaitedBlow_.stop();
  settleReleasedButton();
}

void PlayerMainCharacterController::settleReleasedButton() {
  if (std::exchange(DelayedDisableAttackFlag, false)) AttackFlag = false;
}

void PlayerMainCharacterController::Sneak() {
  if (!IsArriving) movementController->Sneak();
}

// Whoever strikes is seen and heard.
void PlayerMainCharacterController::giveHimselfAway() {
  stopSneaking();
  if (IsInvisibleGenomActive) Boost::of(Boost::Invisibility).stop();
}

void PlayerMainCharacterController::Hit() {
  const bool wasSneaking = movementController->isSneaking;
  giveHimselfAway();
  if (is(State::Interacting)) return strokeWithTool();

  movementController->noteHit();
  BaseCharacterController* enemy = is(State::Attacking) ? livingTarget() : nullptr;
  if (is(State::Attacking)) settleReleasedButton();
  const bool lands = enemy && gapTo(*enemy) <= currentWeaponRange + kSlackOfBlows;

  // The sound comes first, for this blow may be the weapon's last.
  if (currentIWeapon && currentWeaponGO->active()) {
    currentIWeapon->OnHit(lands);
  } else if (playerAudioController) {
    playerAudioController->OnHandAttack(lands);
  }
  if (!lands) return;

  const BaseMovementController* legs = enemy->MovementController();
  const bool fromBehind = wasSneaking && legs && legs->huntsTheHero() && !legs->isHuntingNow();
  const float factor = currentWeaponType == WeaponType::Unarmed ? unarmedDamageMultiplayer
                       : currentWeaponType == WeaponType::Melee ? meleeDamageMultiplayer
                                                                : 1;
  HitFeel::of(object()).holdContact();
  kickCamera(object().forward() * kKickOfBlows);
  deal(*enemy, towardZero(factor * static_cast<float>(currentDamage) * (fromBehind ? kSneakFactor : 1)),
       DamageType::Hit, fromBehind);
}

void PlayerMainCharacterController::Shoot() {
  movementController->noteHit();
  giveHimselfAway();
  HitAtEnemy();
  kickCamera(object().forward() * kKickOfShots);
  settleReleasedButton();

  BaseCharacterController* enemy = is(State::Attacking) ? livingTarget() : nullptr;
  if (!enemy || gapTo(*enemy) > currentWeaponRange + kSlackOfShots) return;
  // Beyond the gun's own range a shot weakens, down to a rest at twice as far.
  const float beyond = partOfWay(weaponFigures_.range, 2 * weaponFigures_.range, gapTo(*enemy));
  const float factor = 1 - (1 - ShootingFalloffMultiplayer) * beyond;
  deal(*enemy, towardZero(factor * static_cast<float>(currentDamage)), DamageType::Shoot, false);
}

void PlayerMainCharacterController::deal(BaseCharacterController& enemy, int damage, DamageType type, bool fromBehind) {
  const int taken = enemy.TakeDamage(damage, type, true, true, currentHeadshotChance);
  OnDamageDealtTotal(&enemy, damage, currentInventoryWeapon, fromBehind);
  OnDamageDealtActual(&enemy, taken, currentInventoryWeapon, fromBehind);
  if (Status::Instance) Status::Instance->ShowEnemyTargetStat(&enemy);
  ChangeDurabilityWeapon();
}

void PlayerMainCharacterController::HitAtEnemy() {
  if (currentIWeapon) currentIWeapon->OnHit(false);
}

void PlayerMainCharacterController::ChangeDurabilityWeapon() {
  if (!currentInventoryWeapon || currentInventoryWeapon->IsBroken()) return;
  if (!currentInventoryWeapon->ChangeDurability(-1)) return UpdateWeaponUI();

  OnActiveWeaponBreak();
  drawFromPockets();
  WeaponSwitch();
  if (currentInventoryWeapon && !currentInventoryWeapon->IsBroken()) return;
  const auto isSpare = [](const Item* item) { return item->IsOf(ItemNameCategory::Weapons) && !item->IsBroken(); };
  tellPlayer(std::ranges::any_of(InventoryManager::GetItemInventory(), isSpare) ? "Hud/WeaponBroke_Spare"
                                                                                : "Hud/WeaponBroke");
}

void PlayerMainCharacterController::drawFromPockets() {
  for (Item* item : InventoryManager::GetAllSkillbarItems()) {
    auto* spare = dynamic_cast<EquippableInventoryItem*>(item);
    if (!spare || spare->IsBroken()) continue;
    for (auto* worn : InventoryManager::GetEquipToCollections()) {
      const auto* slot = spare->GetBestEquipSlot(*worn);
      if (slot && slot->IsFor(EquipmentName::Weapon) &&
          spare->itemCollection->SwapOrMerge(spare->index, worn, slot->index()))
        return;
    }
  }
}

void PlayerMainCharacterController::Aim() {
  if (currentIWeapon) currentIWeapon->OnAim();
  animator->setFlag("AttackPrepare", attackPrepare = true);
}

void PlayerMainCharacterController::Relax() {
  if (currentIWeapon) currentIWeapon->OnRelax();
  animator->setFlag("AttackPrepare", attackPrepare = false);
}

void PlayerMainCharacterController::ResetAttackTriggers() {
  for (int blow = 1; blow <= kResetBlows; ++blow) animator->resetTrigger("Attack" + std::to_string(blow) + "Trigger");
}
