/*
 * Tests whether an offer is timely against stored counters and flags. The note functions and
 * setters change these as things happen in the game, and Get wraps a condition in a closure that
 * checks the map visits and then calls holds. Many of the tests spend what they find: a true
 * answer uses up a charge or clears the remembered group, so asking twice can give two different
 * answers. Ask only when the offer will be made on a yes.
 */
#include "game/store/offers/offers_condition.h"

#include <stdexcept>

#include "engine/core/calendar.h"
#include "game/core/capped_sum.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/store/catalogue/pack_data.h"
#include "game/store/store.h"

namespace {

constexpr StoredValue<int> kMapVisits{"CountEnterOnGlobalMap"};
constexpr StoredValue<int> kDeaths{"WasDied"};
// Goes from -1 to 1 at the first reanimation and to 0 once spent. As 0 isn't below 0,
// noteReanimation can't arm it a second time.
constexpr StoredValue<int> ChargeUseFirstReanimator{"UseFirstReanimator", -1};  // below 0 before the first
constexpr StoredValue<int> ChargeUseLastReanimator{"UseLastReanimator"};
constexpr StoredValue<bool> kWasInKarstCave{"WasEnteredInKarstCave"};
constexpr StoredValue<int> WereHomesEnemiesKilled{"HomesEnemiesWereKilled"};
constexpr int kHomeIsCleaned = 1, kExperienceWasOffered = 2;

constexpr int kMapVisitsBeforeOffers = 2;
constexpr int kLevelForExperience = 10, kLevelForPromotion = 2;
constexpr uint32_t kSlotsOfRegularBag = 10;
constexpr double kDaysOfEnoughExperience = 11;

// The test is for below 1, not for 0, so the -1 of an unused first reanimator counts as no charge.
bool useCharge(const StoredValue<int>& charges) {
  if (charges.get() < 1) return false;
  charges.set(charges.get() - 1);
  return true;
}

// One group is remembered at a time, and a match clears it, so a view makes one offer timely.
// Another group's view is left for its own condition.
bool useUnboughtView(Group group) {
  if (OffersCondition::GetUnboughtPurchasers.get() != textOf(group)) return false;
  OffersCondition::GetUnboughtPurchasers.remove();
  return true;
}

// The state only climbs, from 0 through 1 to 2. A player who finishes the quest at level 9 waits
// at 1 and gets the offer on reaching level 10; at 2 it can't hold again.
bool ActivateXP3Days() {
  if (WereHomesEnemiesKilled.get() == 0 && isQuestSuccessful("Main_OperationCleaning"))
    WereHomesEnemiesKilled.set(kHomeIsCleaned);
  if (GameManager::Instance->LVL() < kLevelForExperience || WereHomesEnemiesKilled.get() != kHomeIsCleaned)
    return false;
  WereHomesEnemiesKilled.set(kExperienceWasOffered);
  return true;
}

bool ActivateXP3DAYBOOST_50() {
  const TimeSpan left = GameManager::Instance->ExperienceTime() - trustedLocalNow();
  // The time left is compared first, so that with 11 days or more the view isn't spent. A boost
  // that has run out gives a negative number and passes.
  return left.totalDays() < kDaysOfEnoughExperience && useUnboughtView(Group::SpeedUp);
}

bool ActivateTacticsAndColdCalculation() {
  const auto* bag =
      dynamic_cast<EquippableInventoryItem*>(InventoryManager::GetCurrentEquippableItem(EquipmentName::Bag, 0));
  return bag && bag->extendBySlots == kSlotsOfRegularBag && InventoryManager::GetCountEmptySlotsInventory() == 0;
}

bool holds(OffersCondition::Condition condition) {
  using enum OffersCondition::Condition;
  switch (condition) {
    case MillitaryBag:
      return kWasInKarstCave.get();
    case PackForBeginner:
      return false;
    case Revenge:
      // The second charge is touched only when the first is empty, so one yes costs one charge.
      return useCharge(ChargeUseFirstReanimator) || useCharge(ChargeUseLastReanimator);
    case Unbreakable:
      return useCharge(OffersCondition::ChargeUnbreakable);
    case XP3Days:
      return ActivateXP3Days();
    case EnterTheRaiderPath:
      return useCharge(OffersCondition::ChargeEnterTheRaiderPath);
    case Unshackled:
      return useCharge(kDeaths);
    case TacticsAndColdCalculation:
      return ActivateTacticsAndColdCalculation();
    case MaraudersCoordinates:
      return useCharge(OffersCondition::ChargeMaraudersCoordinates);
    case SuperKit_50:
      return useUnboughtView(Group::Repair);
    case XP3DAYBOOST_50:
      return ActivateXP3DAYBOOST_50();
    case SecondChance_50:
      return useUnboughtView(Group::Meds);
    case FortressSet_50:
      return useUnboughtView(Group::Building);
    case HeadhunterSet_50:
      return useUnboughtView(Group::Equipment);
    case Gold_50:
      return useUnboughtView(Group::Gold);
    case ChristmasGift_1:
      return Store::GiftWaits.get("pack_181_1");
    case ChristmasGift_2:
      return Store::GiftWaits.get("pack_182_1");
    case Promotion_1:
      return GameManager::Instance->LVL() >= kLevelForPromotion && !OffersCondition::Promotion_1.get();
    // BunkerResearch and KillTheShepherd end here. Get accepts them without complaint; the throw
    // comes when the closure runs after enough map visits.
    default:
      throw std::invalid_argument("Unknow type offer`s condition");
  }
}

}  // namespace

OffersCondition::ActiveDel OffersCondition::Get(Condition offerCondition) {
  // The visits must be checked first: holds may spend a charge, which would be lost on a player
  // who can't be shown offers yet.
  return [offerCondition] { return kMapVisits.get() >= kMapVisitsBeforeOffers && holds(offerCondition); };
}

int OffersCondition::CountEnterOnGlobalMap() {
  return kMapVisits.get();
}

void OffersCondition::SetCountEnterOnGlobalMap(int count) {
  kMapVisits.set(count);
}

bool OffersCondition::ChargeUnshackled() {
  return kDeaths.get() != 0;
}

void OffersCondition::noteDeath() {
  kDeaths.set(cappedSum(kDeaths.get(), 1));
}

// If the very first reanimation also uses the last reanimator, both charges of Revenge are armed
// and it can hold twice. They are set to 1, not added to, so unspent ones don't pile up.
void OffersCondition::noteReanimation(int reanimatorsLeft) {
  kDeaths.set(kDeaths.get() - 1);
  if (ChargeUseFirstReanimator.get() < 0) ChargeUseFirstReanimator.set(1);
  if (reanimatorsLeft == 0) ChargeUseLastReanimator.set(1);
  ChargeUnbreakable.set(1);
}

void OffersCondition::noteRaidersPath() {
  ChargeEnterTheRaiderPath.set(cappedSum(ChargeEnterTheRaiderPath.get(), 1));
}

void OffersCondition::noteMaraudersGotAway() {
  ChargeMaraudersCoordinates.set(1);
}

bool OffersCondition::WasEnteredInKarstCave() {
  return kWasInKarstCave.get();
}

void OffersCondition::SetWasEnteredInKarstCave(bool entered) {
  kWasInKarstCave.set(entered);
}
