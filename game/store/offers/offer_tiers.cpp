/*
 * Works out the tiers that pick a rung of an offer's ladder: by shows that led to no purchase for
 * conversion, and by the money paid for progressive offers, whose tier is also saved for each
 * group.
 */
#include "game/store/offers/offer_tiers.h"

#include <algorithm>

#include "game/core/saving/player_prefs_extend.h"
#include "game/store/offers/offer.h"

namespace {

// The dollars from which the second, third, fourth and fifth tier begin.
constexpr float progressiveTierScale[] = {2, 3, 5, 8};
constexpr int kHighestTier = std::ssize(progressiveTierScale) + 1;

}  // namespace

int GetTierLvlConversion(std::span<const Offer> offers) {
  int passed = 0;
  for (const Offer& offer : offers) {
    // Shown 3 times, bought once and now in the shop: 3 - 1 - 1 leaves 1, which makes tier 2.
    passed += offer.state.countShowConversion - offer.state.countBoughtConversion;
    if (offer.GetCurrentStatus() == StatusOffer::inShop) --passed;
  }
  return 1 + std::max(passed, 0);
}

int CalculateLvlProgressiveTier(float sum) {
  // The bounds are inclusive: 5 gives tier 4, and 4.99 gives tier 3.
  return 1 + static_cast<int>(std::ranges::count_if(progressiveTierScale, [sum](float from) { return sum >= from; }));
}

int GetTierProgressiveGroup(const std::string& groupProgressive) {
  return PlayerPrefsExtend::GetInt(groupProgressive);
}

void SetTierProgressiveGroup(const std::string& groupProgressive, int value) {
  // Offer::Buy adds 1 without looking at the limit, so the clamp keeps a group within 1 to 5.
  PlayerPrefsExtend::SetInt(groupProgressive, std::clamp(value, 1, kHighestTier));
}
