/*
 * Decides when an advert may next earn gold, and books the reward. Two limits work side by side: a
 * pause since the last reward, and a count within a day that starts with its first reward.
 */
#include "game/npcs/shops/advert_gold.h"

#include "engine/storage/stored_settings.h"
#include "game/core/game_clock.h"
#include "game/core/saving/stored_value.h"
#include "game/npcs/purse.h"
#include "game/services/game_analitics_manager.h"

namespace Corvane::Inventory::AdvertGold {

namespace {

constexpr int REWARD_INTERVAL = 180;
constexpr int timesLimitADayToGetAdsReward = 8;
constexpr StoredValue<int> kLastReward{"RewardCapTime"};

// These two belong to the device, and don't travel with the saved game.
constexpr const char* kDayStartKey = "TimeWhenTenCoinsGot";
constexpr const char* kRewardsKey = "TimesAddCoinsADay";

int rewardsToday() {
  const bool isToday = lasts(storedSettings().getInt(kDayStartKey, 0), kSecondsInDay);
  // Once the day is over the stored count no longer matters and reads as 0, so nothing has to
  // clear it at midnight.
  return isToday ? std::clamp(storedSettings().getInt(kRewardsKey, 0), 0, timesLimitADayToGetAdsReward) : 0;
}

}  // namespace

int secondsOfPause() {
  // A clock that was set back begins the pause anew.
  if (kLastReward.get() > currentDate()) kLastReward.set(currentDate());
  // After 50 seconds 130 are left; from 180 on the result stays 0.
  return REWARD_INTERVAL - std::min(secondsBetween(kLastReward.get(), currentDate()), REWARD_INTERVAL);
}

bool isLeftToday() {
  return rewardsToday() < timesLimitADayToGetAdsReward;
}

void GiveReward4Ads() {
  // Read before the day start is rewritten, or an outdated count of 8 would pass for today's.
  const int before = rewardsToday();
  if (before == 0) storedSettings().setInt(kDayStartKey, currentDate());
  storedSettings().setInt(kRewardsKey, before + 1);
  kLastReward.set(currentDate());
  Purse::receive(TypeShopCurrency::Gold, adsRewardInGold);
  GameAnaliticsManager::count(GameAnaliticsManager::ads_viewing_gold, adsRewardInGold);
}

// The pause since the last reward runs on.
void ResetData4AdsReward() {
  storedSettings().setInt(kDayStartKey, 0);
  storedSettings().setInt(kRewardsKey, 0);
}

}  // namespace Corvane::Inventory::AdvertGold
