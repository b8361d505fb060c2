#pragma once

#include <limits>
#include <string>
#include <vector>

#include "engine/content/asset.h"
#include "game/store/offers/data_offer.h"
#include "game/store/offers/offers_condition.h"

ENUM(StatusOffer, canShow, inShop, onCooldown_Bought, onCooldown_NotBought)

// One rung of an offer's ladder: the pack that it proposes from that tier on.
struct OffersTier {
  int level = 1;
  Pack packs = Pack::_unknown;

  FIELDS(level, packs)
};

// A pack that is proposed when it would come in handy. It is shown once, stays in the shop for a while, and has a last
// chance if it leaves unbought; then it rests until its condition holds again.
class Offer {
 public:
  MEMBER_ENUM(IconType, hero, owen, smuggler)  // who proposes it
  static constexpr int kNoLimit = std::numeric_limits<int>::max();

  static int ServerTimeNow();  // the offers' clock

  StatusOffer GetCurrentStatus() const;
  int secondsLeftInShop() const;
  bool IsWaitingForLastChance() const;
  bool CanBeBought() const { return hasPurchasesLeft() && GetCurrentStatus() == StatusOffer::inShop; }
  // Asking uses up what its condition counts, whatever the answer is.
  bool CanBeShow(int maxTierLvl, OfferType type) const;
  int CountShow() const { return state.countShowConversion + state.countShowProgression; }
  int CountBought() const { return state.countBoughtConversion + state.countBoughtProgression; }

  const std::vector<OffersTier>& ladder(OfferType type) const;
  bool ContaintSuitableTier(int maxTierLvl, OfferType type) const;
  Pack GetSuitablePack(int maxTierLvl, OfferType type) const;  // none from an empty ladder

  void Show(Pack pack, OfferType type);
  void putIntoShop(Pack pack);  // for a whole new stay, whatever came before
  void Buy();

  void LoadFromPP();
  void SaveToPP() const;

  std::string idOffer;
  std::string keyLocalizeMessage;
  OffersCondition::Condition condition = OffersCondition::Condition::MillitaryBag;
  std::string groupProgressive;  // those of one group climb their ladders together
  IconType iconType = IconType::hero;
  int maxCountShowSession = 1;
  int maxCountShow = kNoLimit;
  int maxCountBought = kNoLimit;
  int maxTimeLifeInShop = 86400;  // seconds
  int cooldownIfBought = 1;
  int cooldownIfNotBought = 1;
  std::vector<OffersTier> tiersConvert, tiersProgress;

  FIELDS(idOffer, keyLocalizeMessage, condition, groupProgressive, iconType, maxCountShowSession, maxCountShow,
         maxCountBought, maxTimeLifeInShop, cooldownIfBought, cooldownIfNotBought, tiersConvert, tiersProgress)

  DataOffer state;
  int countShowSession = 0;

 private:
  bool hasPurchasesLeft() const { return CountBought() < maxCountBought; }
  bool isUnbought() const { return state.timeLastBought < state.timeAddedToShop; }
  void FixTime();
};

// All offers, in the order in which they are tried: `content/store/offers.json`.
class OffersConfig : public Asset {
 public:
  std::vector<Offer> offers;

  FIELDS(offers)
};
