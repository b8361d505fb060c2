/*
 * Turns stats and worn items into the figures the hero fights, walks and defends with, and copies
 * them to the animator, the movement controller, the HUD and the stats meant for display.
 * followStats ties each stat to its handler and runs every handler once. Equipment changes end in
 * refreshEquipment, which rebuilds the weapon only when it differs from the one held, then goes
 * over armour and pockets. On a weapon change readWeapon must come before CalculateWeaponStats,
 * since the second works from the type and figures that the first leaves behind.
 */
#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/core/scene.h"
#include "engine/looks/on_joint.h"
#include "engine/text/numbers.h"
#include "game/characters/hero/absent_hero.h"
#include "game/characters/hero/player_character_body_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/characters/people/outfit.h"
#include "game/characters/weapon_controller.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/survivor/known_stats.h"
#include "game/inventory/survivor/player_manager.h"
#include "game/ui/hud/status.h"
#include "game/ui/world/world_space_notifications.h"

// What the survivor's stats and equipment make of him: damage, reach, pace and armour, and what is seen of them.

using Item = InventoryItemBase;
using State = BaseMovementController::CharacterState;
using Stats = KnownStats;

namespace {

constexpr int kPistols = 6, kLongGuns = 8;
constexpr float kSpeedOfBoost = 0.3f;
constexpr float kSwitchedOn = 0.5f;  // of a boost that is only on or off
constexpr float kHeightOfNumbers = 2;

// A broken item is returned like a whole one, so callers that need a usable item test IsBroken
// themselves.
Item* worn(EquipmentName place) {
  return InventoryManager::GetCurrentEquippableItem(place, 0);
}

// Whatever is neither of these two families counts as melee in readWeapon, so a new family of guns
// has to be added here as well.
bool isGun(const Grip& grip) {
  return grip.family.FirstType == kPistols || grip.family.FirstType == kLongGuns;
}

// The parts are added, not multiplied: a movement stat of 110 with the boost on and no perk gives
// 0 + 0.3 + 1.1 = 1.4. A stat of 1 or less counts as the normal pace of 1, or he would all but
// stand still. It uses nothing of the hero object, so the figures for an absent hero share it.
float paceOfHim() {
  const float percent = Stats::statMovementSpeed.value();
  const float boost = Stats::statSpeedAccelerator.value() > kSwitchedOn ? kSpeedOfBoost : 0;
  return Stats::zaderadePerk_MovementSpeedIncrease.part() + boost + (percent > 1 ? percent / 100 : 1);
}

// What is broken shows red, and only an empty place looks like a whole one.
void showWear(Status& hud, EquipmentName place, const Item* item) {
  const float left = item ? item->DurabilityPercentage() : 0;
  if (place == EquipmentName::Head) hud.UpdateHeadDurability(left, !item);
  if (place == EquipmentName::Body) hud.UpdateBodyDurability(left, !item);
  if (place == EquipmentName::Legs) hud.UpdateLegsDurability(left, !item);
  if (place == EquipmentName::Boots) hud.UpdateBootsDurability(left, !item);
}

}  // namespace

void PlayerMainCharacterController::followStats() {
  // Stats that are not live are passed over, but the handler still runs once at the end, so the
  // figures are filled before the first change arrives. A stat that a handler begins to read must
  // also join its list below, or changes to it go unnoticed.
  const auto follow = [this](std::initializer_list<KnownStat> stats, void (PlayerMainCharacterController::*changed)()) {
    for (const KnownStat& stat : stats) {
      if (IStat* live = stat.live()) live->OnValueChanged.add(this, [this, changed](IStat*) { (this->*changed)(); });
    }
    (this->*changed)();
  };
  // StatHPChanged compares with this value, so it is set before that handler first runs. If Health
  // is still 0 here, the first reading shows no number over his head.
  currHP = Health;
  follow({Stats::statHP}, &PlayerMainCharacterController::StatHPChanged);
  follow({Stats::statWeaponType, Stats::statArmor}, &PlayerMainCharacterController::noteEquipmentChange);
  follow(
      {Stats::statArmor, Stats::statRadiationDefense, Stats::statGasDefense, Stats::statDamageResistanceAmplification,
       Stats::endurancePerk_NoArmorDamageReduction, Stats::endurancePerk_MeleeDamageReduction},
      &PlayerMainCharacterController::calculateDefence);
  follow({Stats::statMovementSpeed, Stats::statSpeedAccelerator, Stats::zaderadePerk_MovementSpeedIncrease},
         &PlayerMainCharacterController::CalculateMovementSpeed);
  follow({Stats::statMeleeWeaponDamageAmplification, Stats::statUnarmedDamageAmplification,
          Stats::meleePerk_UnarmedFlatDamageIncrease, Stats::meleePerk_DamageIncrease,
          Stats::meleePerk_AttackSpeedIncrease, Stats::meleePerk_StealthDamageIncrease},
         &PlayerMainCharacterController::CalculateWeaponStats);
  follow({Stats::statInvisibleGenom}, &PlayerMainCharacterController::StatInvisibleGenomChanged);

  const auto* player = PlayerManager::inventoryPlayer();
  // The stats are already followed by now; without a player only the item and pocket events are
  // left out.
  if (!player) return;
  if (player->characterUI) player->characterUI->OnSetItem.add(this, [this](auto...) { noteEquipmentChange(); });
  SkillbarUI* pockets = player->skillbarCollection;
  // The events carry different arguments, and all are dropped, because PocketChange draws every
  // pocket anew anyway.
  const auto showOn = [this](auto&... events) { (events.add(this, [this](auto...) { PocketChange(); }), ...); };
  if (pockets) {
    showOn(pockets->OnAddedItem, pockets->OnRemovedItem, pockets->OnUsedItem, pockets->OnSetItem,
           pockets->OnMergedSlots, pockets->OnUnstackedItem);
  }
}

// A swap tells of its halves one by one; he looks at the outcome, once.
void PlayerMainCharacterController::refreshEquipment() {
  // Cleared before the work rather than after it, so that a change flagged during the steps below
  // is not wiped out.
  equipmentChanged_ = false;
  const Item* weapon = worn(EquipmentName::Weapon);
  const bool isArmed = weapon && !weapon->IsBroken();
  // The second test catches the same item breaking or being mended: the pointer stays equal, but
  // the object in his hand has to go or come back. It also tries again for a whole weapon that got
  // no object because there was no body to hold it.
  if (weapon != currentInventoryWeapon || isArmed != (currentWeaponGO != nullptr)) {
    WeaponSwitch();
  } else {
    showWeaponOnHud();
  }
  StatArmorChanged();
  PocketChange();
}

void PlayerMainCharacterController::WeaponSwitch() {
  // Relax speaks to currentIWeapon, which is still the old weapon here, so it has to come before
  // that object is destroyed.
  Relax();
  ResetAttackTriggers();
  if (is(State::Attacking)) {
    // The swing under way belongs to the old weapon; it is closed before the new figures are read.
    movementController->hitPerformed = true;
    animator->setFlag("Attacking", false);
  }

  // A broken weapon stays in currentInventoryWeapon, so the HUD can show it, while the local
  // pointer below becomes null and he fights with his fists.
  currentInventoryWeapon = worn(EquipmentName::Weapon);
  const Item* weapon =
      currentInventoryWeapon && !currentInventoryWeapon->IsBroken() ? currentInventoryWeapon.get() : nullptr;
  readWeapon(weapon);
  CalculateWeaponStats();

  if (currentWeaponGO) destroyNow(currentWeaponGO);
  if (Object* hand = weapon && currentBodyController ? currentBodyController->WeaponMountSlotPosition.get() : nullptr) {
    WeaponController& held = WeaponController::make(*weapon, *hand);
    currentIWeapon = &held;
    currentWeaponGO = &held.object();
    putInHand(held.object(), *hand);
    // The turn goes on top of the rotation that putInHand has left, so it must follow that call.
    held.object().setLocalRotation(held.object().localRotation() * Rotation::fromEuler(weaponTurn_));
    // The new object takes over the remembered visibility: a weapon changed during a scene that
    // hides it stays hidden.
    showWeapon(weaponIsShown_);
  }
  takeWeaponPose(!is(State::Interacting) && !isDead());
  showWeaponOnHud();
}

// Null stands for an empty hand or a broken weapon, and gripOf is asked in that case too, so the
// pose always has a family.
void PlayerMainCharacterController::readWeapon(const Item* weapon) {
  const Grip grip = gripOf(weapon);
  currentWeaponFirstType = grip.family.FirstType;
  currentWeaponSecondType = grip.family.SecondType;
  currentWeaponSubtype = grip.subtype;
  weaponTurn_ = grip.turn;
  // With an empty hand the figures of the last weapon remain here, so readers must look at
  // currentWeaponType first. The headshot chance has no such check in deal, hence it is set to 0
  // below.
  if (weapon) weaponFigures_ = WeaponFigures::of(*weapon);
  currentHeadshotChance = weapon ? weaponFigures_.headshotChance : 0;
  currentWeaponType = !weapon ? WeaponType::Unarmed : isGun(grip) ? WeaponType::Range : WeaponType::Melee;
}

void PlayerMainCharacterController::CalculateWeaponStats() {
  const WeaponFigures figures = currentWeaponType == WeaponType::Unarmed ? WeaponFigures::ofHisFists()
                                : currentWeaponType == WeaponType::Melee ? weaponFigures_.inHisHands()
                                                                         : weaponFigures_;
  currentDamage = figures.damage;
  currentStealthDamage = figures.stealthDamage;
  currentAttackSpeed = figures.attackSpeed;
  // A gun lets him fire from as far as ShootingRange, while weaponFigures_.range stays the gun's
  // own range, from which Shoot weakens the damage. With a range of 10, a gap of 15 is half way to
  // the weakest shot.
  currentWeaponRange = currentWeaponType == WeaponType::Range ? ShootingRange : figures.range;
  // The amplifications stay out of currentDamage and of the displayed stat, and Hit applies them.
  // A melee damage of 20 with an amplification of 25 shows 20 and deals 25, or 62 from behind
  // after sneaking (62.5, cut toward zero).
  meleeDamageMultiplayer = 1 + Stats::statMeleeWeaponDamageAmplification.value() / 100;
  unarmedDamageMultiplayer = 1 + Stats::statUnarmedDamageAmplification.value() / 100;

  animator->setValue("AttackSpeed", currentAttackSpeed);
  Stats::statDamage2.set(static_cast<float>(currentDamage), true);
  Stats::statAttackSpeed2.set(currentAttackSpeed, true);
}

void PlayerMainCharacterController::CalculateMovementSpeed() {
  const float pace = paceOfHim();
  movementController->MovingSpeedMultiplayer = pace;
  movementController->UpdateSpeed();
  Stats::statMovementSpeed2.set(pace, true);
}

// Follows the same rules as readWeapon and CalculateWeaponStats without a hero to hold the
// results, so a change to damage or attack speed there has to be made here too.
void showFiguresOfAbsentHero() {
  const Item* weapon = worn(EquipmentName::Weapon);
  if (weapon && weapon->IsBroken()) weapon = nullptr;
  WeaponFigures figures = weapon ? WeaponFigures::of(*weapon) : WeaponFigures::ofHisFists();
  if (weapon && !isGun(gripOf(weapon))) figures = figures.inHisHands();
  Stats::statDamage2.set(static_cast<float>(figures.damage), true);
  Stats::statAttackSpeed2.set(figures.attackSpeed, true);
  Stats::statMovementSpeed2.set(paceOfHim(), true);
}

void PlayerMainCharacterController::calculateDefence() {
  // Halves go to the even neighbour: 12.5 becomes 12 and 13.5 becomes 14. The rounded value serves
  // both the defence and the display.
  currentArmorValue = halfToEven(Stats::statArmor.value());
  defence_ = {.armour = currentArmorValue,
              .radiation = clamp01(Stats::statRadiationDefense.value()),
              .gas = clamp01(Stats::statGasDefense.value()),
              .extraResistance = Stats::statDamageResistanceAmplification.part(),
              .againstBlows = Stats::endurancePerk_MeleeDamageReduction.part(),
              .withoutArmour = Stats::endurancePerk_NoArmorDamageReduction.part()};
  Stats::statArmor2.set(static_cast<float>(currentArmorValue), true);
}

// Runs from refreshEquipment. Broken pieces are entered as null and so count as not worn, while
// UpdateArmorUI reads the places afresh and still shows them as broken. The ghost look is set
// again after dressing, so that it falls on the outfit he has now.
void PlayerMainCharacterController::StatArmorChanged() {
  for (EquipmentName place : {EquipmentName::Body, EquipmentName::Head, EquipmentName::Legs, EquipmentName::Boots}) {
    Item* item = worn(place);
    equippedArmorFactionParts[place] = item && !item->IsBroken() ? item : nullptr;
  }
  UpdateArmorUI();
  if (currentBodyController) currentBodyController->dress();
  StatInvisibleGenomChanged();
  OnArmorEquipped(equippedArmorFactionParts);
}

void PlayerMainCharacterController::StatInvisibleGenomChanged() {
  if (Stats::statInvisibleGenom.value() > kSwitchedOn) {
    ActivateGenom();
  } else {
    DeactivateGenom();
  }
}

// The flag is set even when there is no body yet; the look is caught up on the next time
// StatArmorChanged runs. Blows and shots read the flag to end the boost.
void PlayerMainCharacterController::ActivateGenom() {
  IsInvisibleGenomActive = true;
  if (currentBodyController) currentBodyController->showAsGhost(true);
}

void PlayerMainCharacterController::DeactivateGenom() {
  IsInvisibleGenomActive = false;
  if (currentBodyController) currentBodyController->showAsGhost(false);
}

void PlayerMainCharacterController::StatHPChanged() {
  const IStat* stat = Stats::statHP.live();
  if (!stat) return;
  // Fractions are cut off, so 0.9 health counts as 0, and negative values are raised to 0.
  Health = std::max(towardZero(stat->currentValue()), 0);
  // Who was only struck down, or gets up again, lives on.
  if (Health < 1 && isDead() && !IsDying && GameManager::Instance) return GameManager::Instance->SaveHP(1, true);
  // The new value is stored before the checks, so silent changes count as well: after a rise from
  // 0 to 50 without a number, a fall to 45 shows -5.
  const int before = std::exchange(currHP, Health);
  if (Health == before || before == 0 || isDead()) return;
  WorldSpaceNotifications::ShowNotification(toText(Health - before), object().position() + kUp * kHeightOfNumbers,
                                            &object(),
                                            Health < before ? NotificationType::HeroDamage : NotificationType::Heal);
  // Poison and bad places take health without a blow.
  if (Health < 1 && !takesDamage_) Die();
}

void PlayerMainCharacterController::takeWeaponPose(bool atOnce) {
  movementController->SetWeapon(currentWeaponFirstType, currentWeaponSecondType, currentWeaponSubtype, atOnce);
}

// The wish is kept even with no weapon in hand, and WeaponSwitch applies it to the next one.
void PlayerMainCharacterController::showWeapon(bool shown) {
  weaponIsShown_ = shown;
  setShown(currentWeaponGO, shown);
}

void PlayerMainCharacterController::showWeaponOnHud() {
  Status* hud = Status::Instance;
  if (!hud) return;
  hud->SetWeaponIcon(currentInventoryWeapon ? currentInventoryWeapon->icon() : NoWeaponSprite, currentInventoryWeapon);
  if (hud->ModificationVisuals) hud->ModificationVisuals->SetModState(currentInventoryWeapon);
  UpdateWeaponUI();
}

void PlayerMainCharacterController::UpdateWeaponUI() {
  if (!Status::Instance) return;
  const Item* weapon = currentInventoryWeapon;
  // Both an empty hand and a broken weapon give 0 here, and the last argument tells them apart.
  // The cast relies on both WeaponType enums keeping the same values; a broken weapon is passed as
  // Unarmed.
  Status::Instance->UpdateWeaponDurability(weapon ? weapon->DurabilityPercentage() : 0,
                                           static_cast<UIWeaponDurabilityController::WeaponType>(currentWeaponType),
                                           !weapon);
}

void PlayerMainCharacterController::UpdateArmorUI() {
  if (!Status::Instance) return;
  for (EquipmentName place : {EquipmentName::Head, EquipmentName::Body, EquipmentName::Legs, EquipmentName::Boots})
    showWear(*Status::Instance, place, worn(place));
}

void PlayerMainCharacterController::PocketChange() {
  if (!Status::Instance) return;
  for (int pocket = 0; pocket < static_cast<int>(SkillbarUI::kPockets); ++pocket) {
    Item* item = InventoryManager::GetCurrentSkillbarItem(pocket);
    // Empty pockets are passed on too, with null and 0, so that an item which has left its pocket
    // does not stay on the HUD.
    Status::Instance->SetPocket(pocket, item, item ? item->currentStackSize : 0);
  }
}
