/*
 * Plans the notifications that call an absent player back. Going into the background schedules the
 * whole set from the state of that moment, and coming back cancels it, so each pause begins with
 * an empty list and delays count from the pause. Fixed lists serve new players, all players and
 * buyers; the daily reward, the notice board and the trader's offer get delays worked out on the
 * spot. The offer's date alone is stored, so that it outlasts the cancelling.
 */
#include "game/global_map/push_controller.h"

#include <span>

#include "engine/localisation/localisation.h"
#include "engine/platform/services.h"
#include "engine/storage/stored_settings.h"
#include "game/core/game_clock.h"
#include "game/core/saving/shared_values.h"
#include "game/liveops/daily_rewards/daily_reward_controller.h"
#include "game/services/player_rating_manager.h"
#include "game/store/store.h"
#include "game/quests/callboard/callboard_controller.h"

REGISTER(PushController)

namespace {

constexpr const char* kOfferTimeKey = "Notification_SaltWitch_Time";  // of this device alone

constexpr const char* kAlarmTitle = "All_Push_Invasion";
constexpr const char* kNewsTitle = "AllPush_Title";
constexpr int kDailyRewardId = 300;
constexpr int kNoticeBoardId = 310;
constexpr int kOfferId = 320;
constexpr int kTomorrowNoon = 36 * kSecondsInHour;  // from the last midnight

// The delay is in seconds from the moment of scheduling; the text is a term without its
// "Notification_Messages/".
struct Reminder {
  int id;
  int delay;
  const char* text;
};
constexpr Reminder kForNewPlayers[] = {{15, 900, "ZombieAttack_Message_Invasion"},
                                       {30, 1800, "SOSFromAnotherBase_Message"},
                                       {60, 3600, "HumanitarianAid_Message_Invasion"},
                                       {120, 7200, "NightIsComming_Message"}};
constexpr Reminder kForAll[] = {{24, kSecondsInDay, "Starving_Message"},
                                {48, 2 * kSecondsInDay, "MilitaryTruck_Message"},
                                {72, 3 * kSecondsInDay, "FindWeapon_Message"},
                                {96, 4 * kSecondsInDay, "NightIsComming_Message"},
                                {120, 5 * kSecondsInDay, "NightIsComming_Message"}};
constexpr Reminder kForBuyers[] = {
    {8, 28800, "Main_Closed_Message"}, {16, 57600, "Main_Closed_Message"}, {24, 86500, "Main_Closed_Message"}};

void scheduleEach(std::span<const Reminder> reminders) {
  for (const Reminder& reminder : reminders) scheduleReminder(reminder.id, reminder.delay, kAlarmTitle, reminder.text);
}

std::string translated(std::string_view term) {
  return localisation().textOrTerm("Notification_Messages/" + std::string(term));
}

}  // namespace

// Texts are translated now, not when the notification appears, so a later change of language
// doesn't reach those already scheduled.
void scheduleReminder(int id, double delay, std::string_view title, std::string_view text, std::string_view icon) {
  services().notifications->schedule({.id = id,
                                      .delay = delay,
                                      .title = translated(title),
                                      .text = translated(text),
                                      .ticker = "Ticker",
                                      .smallIcon = std::string(icon),
                                      .smallIconColour = {0, 0.5f, 0, 1},
                                      .largeIcon = "app_icon"});
}

void cancelReminders() {
  services().notifications->cancelAll();
}

void PushController::onStart() {
  // Clears what an earlier run has left behind, as no return from a pause comes before a fresh
  // start.
  cancelReminders();
  // Read once, because scheduleAll() clears the stored flag. The copy stays true, so later pauses
  // of this same run still get the reminders for new players, while the next run doesn't.
  ItsFirstTimePlay = Stored::kIsNewGame.get();
}

void PushController::onPause(bool paused) {
  if (!paused) return cancelReminders();
  // Until CountClosed has reached 1, a pause schedules nothing at all.
  if (_Game::Scripts::RatingSystem::PlayerRatingManager::CountClosed.get() >= 1) scheduleAll();
}

void PushController::scheduleAll() {
  if (ItsFirstTimePlay) {
    scheduleEach(kForNewPlayers);
    Stored::kIsNewGame.set(false);
  }
  scheduleEach(kForAll);

  auto* rewards = DailyRewardSystem::DailyRewardController::Instance.get();
  if (rewards && rewards->WasTakenRewardToday()) {
    // The remainder is the time since local midnight, so the call comes at noon of the next day:
    // at 20:00 it is 129600 - 72000 = 57600 seconds, or 16 hours.
    const auto delay = static_cast<int>(kTomorrowNoon - trustedLocalNow().unixSeconds() % kSecondsInDay);
    scheduleReminder(kDailyRewardId, delay, kAlarmTitle, "TakeDailyReward_Message");
  }
  // Without a notice board, -1 stands for no reminder; 0 still passes and means at once.
  const int toNewTasks = CallboardController::Instance ? CallboardController::Instance->NextTimeRefreshTasks() : -1;
  if (toNewTasks >= 0) scheduleReminder(kNoticeBoardId, toNewTasks, kNewsTitle, "NoticeBoard_Message");
  // Zero leaves the stored date alone and schedules what is left of it.
  Notification_SaltWitch(0);

  if (Store::IsPayingPlayer()) scheduleEach(kForBuyers);
}

void PushController::Notification_SaltWitch(int delay) {
  const int now = currentDate();
  // Storing the moment, not the delay, lets later pauses count down to the same point: 600 given
  // at 1000 stores 1600, a pause at 1400 schedules 200 seconds, and one at 1700 nothing.
  if (delay != 0) storedSettings().setInt(kOfferTimeKey, now + delay);
  // If no date was ever stored, the default is now, which leaves 0 and schedules nothing.
  const int left = storedSettings().getInt(kOfferTimeKey, now) - now;
  if (left > 0) scheduleReminder(kOfferId, left, kNewsTitle, "SaltWitch_Share_Message");
}
