/*
 * Gives the local date and time from the shared clock, or from the game's clock while there is no
 * ShareManager.
 */
#include "game/liveops/daily_reward_time_utils.h"

#include "game/core/game_clock.h"
#include "game/core/share_manager.h"

namespace DailyRewardSystem {

DateTime DailyRewardTimeUtils::GetCurrentLocalDateTime() {
  const ShareManager* shared = ShareManager::Instance;
  return DateTime::ofUnixSeconds(shared ? shared->CurrentDateGlobal() : currentDate()).toLocal();
}

}  // namespace DailyRewardSystem
