#pragma once

#include "engine/core/reflection.h"
#include "game/core/names/pack.h"

// Whether an offer is made to a player who has never paid, or to one who has.
ENUM(OfferType, conversion = 11, progressive = 22)

// How far one offer has come, as it is saved. Times are by the offers' clock, and 0 is never.
struct DataOffer {
  int countShowConversion = 0;
  int countShowProgression = 0;
  int countBoughtConversion = 0;
  int countBoughtProgression = 0;
  int timeAddedToShop = 0;
  int timeLastBought = 0;
  Pack lastPackShown = Pack::_unknown;
  OfferType lastTypeShown = OfferType::conversion;
  bool takeInTier = false;       // it was shown to a paying player, who has not bought it yet
  bool lastChanceShown = false;  // since it last entered the shop

  FIELDS(countShowConversion, countShowProgression, countBoughtConversion, countBoughtProgression, timeAddedToShop,
         timeLastBought, lastPackShown, lastTypeShown, takeInTier, lastChanceShown)
};
