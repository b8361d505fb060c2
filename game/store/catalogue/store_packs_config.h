#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/content/asset.h"
#include "game/core/names/pack.h"

// A pack is bought under its long id, "pack_4_2", and its contents stand under its short one, "pack_4". The last digit
// tells the lots of a box apart; everything else is sold as lot 1. A subscription has one id for both.
std::string shortIdOf(std::string_view idLong);
std::string longIdOf(std::string_view idShort, int lot = 1);

// How one pack is sold.
struct PackConfig {
  Pack pack = Pack::_unknown;
  std::string idLong, idShort;  // follow from `pack`
  std::string idGP;             // its product in the platform's store: the long id, unless content says otherwise
  float priceUSD = 0;
  int discountPercent = 0;  // that the price has already lost
  bool isOffer = false;
  bool isPriceGold = false;
  bool isGift = false;
  bool isPromo = false;

  bool costsMoney() const { return !isPriceGold && !isGift && !isPromo; }

  FIELDS(pack, idGP, priceUSD, discountPercent, isOffer, isPriceGold, isGift, isPromo)
};

// The price list: `content/store/prices.json`.
class StorePacksConfig : public Asset {
 public:
  // One that is not listed is logged, and gets an empty record.
  const PackConfig& Get(Pack pack) const;
  // By its long id or by that of its product; none without a word.
  const PackConfig* find(std::string_view id) const;

  void onLoaded() override;

  std::vector<PackConfig> packs;

  FIELDS(packs)
};
