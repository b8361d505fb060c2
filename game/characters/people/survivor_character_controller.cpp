/*
 * Draws a hostile survivor's body, clothes and weapon, and makes his armour, damage, range and
 * loot from them. onStart dresses him, fills his loot box with worn copies of the same things and
 * saves, so the draws are kept and he looks the same when he is loaded again. From then on the
 * clips call Hit and Shoot, which strike with the values that arm() set. Somebody who is dead at
 * the start is dressed only once his loot container is activated.
 */
#include "game/characters/people/survivor_character_controller.h"

#include "engine/animation/animator.h"
#include "engine/core/calendar.h"
#include "engine/core/run.h"
#include "engine/looks/model.h"
#include "game/characters/combat.h"
#include "game/characters/enemies/enemy_audio_controller.h"
#include "game/characters/hero/defence.h"
#include "game/characters/people/outfit.h"
#include "game/characters/people/survivor_movement_controller.h"
#include "game/characters/ragdoll_die.h"
#include "game/characters/special_attack.h"
#include "game/characters/weapon_controller.h"
#include "game/core/place_saving/saved_record.h"
#include "game/core/saving/shared_values.h"
#include "game/world/boxes/box_trigger.h"

REGISTER(SurvivorPartsHolder)
REGISTER(SurvivorCharacterController)

namespace {

using Equip = SurvivorCharacterController::SurvivorEquip;

constexpr int kNotDrawn = -1;
// Kept apart from kNotDrawn so that a draw that gave nothing is also remembered and isn't repeated
// after loading.
constexpr int kNothing = -2;  // no entry took part in the draw
constexpr float kLeastStartHealth = 0.7f;
constexpr int kWeightOfHeavyBlow = 3;  // common ones
constexpr float kHerosPace = 1.5f;     // he strikes that much faster with the same weapon

// Serves both directions, from him to the record and back, so that the two can't come to differ in
// what they copy.
template <class From, class To>
void copyAppearance(const From& from, To& to) {
  to.randomHeadNum = from.randomHeadNum;
  to.randomBodyNum = from.randomBodyNum;
  to.randomLegsNum = from.randomLegsNum;
  to.randomBootsNum = from.randomBootsNum;
  to.randomWeaponNum = from.randomWeaponNum;
  to.randomAppearanceNum = from.randomAppearanceNum;
}

// The entry at `chosen`, which is drawn first if it hasn't been. None for an empty slot.
const Equip* draw(const std::vector<Equip>& list, int& chosen) {
  // Each entry first passes its own chance, then one is picked from those that did. If places 0
  // and 2 of three pass, the pick is between these two; if none passes, the slot stays empty for
  // good.
  if (chosen == kNotDrawn && !list.empty()) {
    std::vector<int> takingPart;
    for (int place = 0; place < std::ssize(list); ++place) {
      if (dice().between(0, 100) <= list[place].Chance) takingPart.push_back(place);
    }
    chosen = takingPart.empty() ? kNothing : dice().pick(takingPart);
  }
  // The place may come from a record, so it is checked against the list as it is now.
  return chosen >= 0 && chosen < std::ssize(list) && list[chosen].Prefab ? &list[chosen] : nullptr;
}

}  // namespace

struct Survivor_LocationDataSO : Enemy_LocationDataSO {
  // A record that holds no draws leaves them at −1, and he is then drawn afresh.
  int randomHeadNum = kNotDrawn, randomBodyNum = kNotDrawn, randomLegsNum = kNotDrawn, randomBootsNum = kNotDrawn;
  int randomWeaponNum = kNotDrawn, randomAppearanceNum = kNotDrawn;

  FIELDS(randomHeadNum, randomBodyNum, randomLegsNum, randomBootsNum, randomWeaponNum, randomAppearanceNum)
};

void SurvivorCharacterController::onStart() {
  EnemyCharacterController::onStart();
  if (isDie) return;
  carry(dress());
  // Comes after dress(), which makes the draws. Without it they might differ at the next load.
  Save();
}

// Must run once for each survivor: it adds a body and raises Armor each time. Without any variant
// he gets no body, no clothes and no weapon, and keeps the default fighting values.
std::vector<const Equip*> SurvivorCharacterController::dress() {
  if (SurvivorVariant.empty()) return {};
  // Also catches a saved number that the list no longer reaches.
  if (randomAppearanceNum < 0 || randomAppearanceNum >= std::ssize(SurvivorVariant))
    randomAppearanceNum = dice().index(SurvivorVariant.size());
  Object& body = instantiate(*SurvivorVariant[randomAppearanceNum], &object());
  body.setSiblingIndex(0);
  partsHolder = body.find<SurvivorPartsHolder>();
  if (ragdollDie) ragdollDie->loader = body.find<RagdollLoader>();

  std::vector<const Equip*> things;
  const auto wear = [&](const std::vector<Equip>& list, int& chosen, uint32_t& id) {
    const Equip* entry = draw(list, chosen);
    if (!entry) return;
    things.push_back(entry);
    // The IDs are noted for the savers, which store a corpse's clothes by them.
    id = entry->Prefab->ID();
    Armor += towardZero(statValue(entry->Prefab->stats, "Armor"));
    putOn(*body.find<Model>(), *entry->Prefab);
  };
  wear(HeadItems, randomHeadNum, HeadID);
  wear(BodyItems, randomBodyNum, BodyID);
  wear(LegsItems, randomLegsNum, LegsID);
  wear(BootsItems, randomBootsNum, BootsID);

  const Equip* weapon = draw(WeaponItems, randomWeaponNum);
  if (weapon) things.push_back(weapon);
  // Called even without a weapon, since the stance, the animation speed and the heavy blow have to
  // be set for bare hands too.
  arm(weapon ? weapon->Prefab.get() : nullptr);
  return things;
}

void SurvivorCharacterController::arm(const Item* weapon) {
  if (weapon) {
    WeaponID = weapon->ID();
    weaponController = &takeInHand(*partsHolder->WeaponEquipTransform, *weapon);
    currentWeaponRange = statValue(weapon->stats, "Attack Range");
    currentWeaponDamage = towardZero(statValue(weapon->stats, "Damage"));
    // An attack speed of 1.2 becomes 0.8 for him.
    currentAttackSpeed = statValue(weapon->stats, "Attack Speed") / kHerosPace;
  }
  if (auto* heavy = object().find<SlamAttack>()) {
    // Comes after the weapon's values are in. With the default damage of 9 the slam does 27.
    heavy->SlamDamage = kWeightOfHeavyBlow * currentWeaponDamage;
    // True only if his weapon reaches farther than the far edge of the slam.
    heavy->aimsAtSurvivor = currentWeaponRange > heavy->ahead + heavy->radius;
  }
  animator->setValue("AttackSpeed", currentAttackSpeed);
  takeStance(*animator, weapon);
  if (auto* legs = object().find<SurvivorMovementController>()) legs->currentWeaponType = gripOf(weapon).family;
}

void SurvivorCharacterController::carry(const std::vector<const Equip*>& things) {
  if (!boxTrigger || things.empty()) return;
  BoxTrigger::Items items;
  for (const Equip* entry : things) {
    // The wear goes on a copy, so the prefab that others share stays as it is.
    Item& item = entry->Prefab->CreateCopy();
    // With a maximum of 200 and a Durability of 50, 100 points are worn off. A DeltaDurability of
    // 20 then shifts that by up to 20 either way.
    const float worn = static_cast<float>(item.MaxDurability()) * (1 - static_cast<float>(entry->Durability) / 100);
    item.ChangeDurability(-(halfToEven(worn) + dice().below(-entry->DeltaDurability, entry->DeltaDurability)));
    items.push_back(&item);
  }
  // What the box held before is destroyed first, so that his own things replace it.
  boxTrigger->DestroyItems();
  boxTrigger->SetItems(std::move(items));
}

void SurvivorCharacterController::SetStartHealth() {
  // With a StartHealth of 100 he starts with something between 70 and 100.
  SetHealth(dice().below(towardZero(static_cast<float>(StartHealth) * kLeastStartHealth), StartHealth));
}

int SurvivorCharacterController::TakeDamage(int damage, DamageType tDamage, bool, bool, float) {
  bleed(tDamage);
  const int dealt = throughArmour(damage, Armor);
  // A body that is already dead loses no more health, though the blow still bleeds and shows its
  // damage.
  if (!isDie) Health -= dealt;
  if (Health < 1) Die();
  if (!isDie && enemyAudioController) enemyAudioController->PlayTakeDamage();
  Save();
  showDamage(dealt);
  return dealt;
}

void SurvivorCharacterController::Hit() {
  BaseCharacterController* hero = livingHero();
  if (!hero || isDie) return;
  // The hero may die of this very blow, which is why isDead is asked again below and the time of
  // his death by a survivor is stored.
  strike(*this, *hero, currentWeaponDamage, DamageType::Hit);
  const auto* legs = object().find<SurvivorMovementController>();
  // Letting go of the flag here keeps the animation from going on to another blow when the hero is
  // out of reach or behind something.
  if (!legs || !legs->canStrikeAgain()) animator->setFlag("Attacking", false);
  if (hero->isDead()) Stored::kKilledBySurvivorAt.set(trustedLocalNow());
  if (weaponController) weaponController->OnHit(true);
}

void SurvivorCharacterController::Shoot() {
  BaseCharacterController* hero = livingHero();
  if (!hero || isDie) return;
  // He may have moved off while the shot was prepared. With a range of 8, a shot still counts at
  // 8.25 and is dropped beyond that.
  if (MovementController()->distanceToPlayer > currentWeaponRange + SurvivorMovementController::kLeeway) return;
  strike(*this, *hero, currentWeaponDamage, DamageType::Shoot);
  if (weaponController) weaponController->OnHit(false);
}

void SurvivorCharacterController::Aim() {
  if (weaponController) weaponController->OnAim();
}

void SurvivorCharacterController::Relax() {
  if (weaponController) weaponController->OnRelax();
}

void SurvivorCharacterController::Die() {
  EnemyCharacterController::Die();
  Relax();
}

void SurvivorCharacterController::write(Survivor_LocationDataSO& record) const {
  EnemyCharacterController::write(record);
  copyAppearance(*this, record);
}

void SurvivorCharacterController::read(const Survivor_LocationDataSO& record) {
  // The draws come back before the base reads its part, so that anything it sets off finds them. A
  // dress() before this would draw a new look.
  copyAppearance(record, *this);
  EnemyCharacterController::read(record);
}

void SurvivorCharacterController::ActivateHowLootContainer() {
  // onStart leaves the dead undressed, so the body is made here. The test keeps one who was
  // dressed alive from getting a second body and his armour twice.
  if (!partsHolder) dress();
  EnemyCharacterController::ActivateHowLootContainer();
}
