#pragma once

#include <functional>
#include <string>

#include "engine/core/enumeration.h"
#include "game/core/saving/stored_value.h"

// What has happened to the player that makes an offer timely. The rest of the game notes it here; an offer's test reads
// it, and uses up a charge when it holds.
class OffersCondition {
 public:
  MEMBER_ENUM(Condition, MillitaryBag, PackForBeginner, Revenge, Unbreakable, XP3Days, EnterTheRaiderPath,
              BunkerResearch, Unshackled, TacticsAndColdCalculation, KillTheShepherd, MaraudersCoordinates, SuperKit_50,
              XP3DAYBOOST_50, SecondChance_50, FortressSet_50, HeadhunterSet_50, Gold_50, ChristmasGift_1,
              ChristmasGift_2, Promotion_1)
  using ActiveDel = std::function<bool()>;

  // None holds before the player's second visit to the map. A condition without a test is an error.
  static ActiveDel Get(Condition offerCondition);

  static int CountEnterOnGlobalMap();
  static void SetCountEnterOnGlobalMap(int count);

  static bool ChargeUnshackled();  // the survivor has died and not yet been brought back
  static void noteDeath();
  static void noteReanimation(int reanimatorsLeft);
  static void noteRaidersPath();       // they have told him where their camp is
  static void noteMaraudersGotAway();  // with a part of what they stole

  static bool WasEnteredInKarstCave();
  static void SetWasEnteredInKarstCave(bool entered);

  static constexpr StoredValue<int> ChargeUnbreakable{"ShowOfferRevenge"};
  static constexpr StoredValue<int> ChargeEnterTheRaiderPath{"ChargeEnterTheRaiderPath"};
  static constexpr StoredValue<int> ChargeMaraudersCoordinates{"ChargeMaraudersCoordinates"};
  static constexpr StoredValue<bool> Promotion_1{"OfferPromotion_pack_183"};  // it has been taken
  // The group of the pack that he has last looked at and left.
  static constexpr StoredValue<std::string> GetUnboughtPurchasers{"GetUnboughtPurchasers"};
  static constexpr StoredDate DateTimeLastOfferAfterPurchase{"DateTimeLastOfferAfterPurchase"};
};
