#pragma once

#include <string>

#include "game/core/interaction/hero_area.h"

// An offer as content names it. What follows a slash is a remark.
struct StringOffer {
  std::string id = "MilitaryBag";

  FIELDS(id)
};

// A place where an offer is made to whoever walks into it.
class MilitaryBagOfferTrigger : public HeroArea {
 public:
  void ShowOfferByTrigger();
  void ResetTrigger() { hasTriggered = false; }

  StringOffer offerToShow;
  bool showOnceOnly = true;  // in each visit

  FIELDS(offerToShow, showOnceOnly)
  OPERATIONS(ShowOfferByTrigger, ResetTrigger)

 private:
  void heroEntered() override;

  bool hasTriggered = false;
};
