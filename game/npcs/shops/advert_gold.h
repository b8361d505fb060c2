#pragma once

// Shops pay a little gold for watching an advert: eight times a day, with a pause after each.
namespace Corvane::Inventory::AdvertGold {

constexpr int adsRewardInGold = 5;

int secondsOfPause();
bool isLeftToday();
void GiveReward4Ads();
void ResetData4AdsReward();  // a new day

}  // namespace Corvane::Inventory::AdvertGold
