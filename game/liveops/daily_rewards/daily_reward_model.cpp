/*
 * Works out this month's calendar from a saved record and today's date. How many rewards are taken
 * is not stored but counted from the paid days. Whatever changes the record ends in save, which
 * writes it and raises Changed for those who show it. The record is read once and then shared
 * through GameSaver.
 */
#include "game/liveops/daily_rewards/daily_reward_model.h"

#include <algorithm>
#include <chrono>

#include "engine/content/content.h"
#include "engine/core/log.h"
#include "game/core/saving/game_saver.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/stored_record.h"
#include "game/core/saving/xml_helper.h"
#include "game/liveops/daily_reward_time_utils.h"
#include "game/store/reward_delivery.h"

namespace DailyRewardSystem {

namespace {

constexpr std::string_view kCalendarKey = "DailyRewardSaveKey";

const ContentTable<std::vector<CalendarDay>> calendarDays("daily/rewards");

int today() {
  return dayNumber(DailyRewardTimeUtils::GetCurrentLocalDateTime());
}

std::size_t daysOfThisMonth() {
  const DateTime now = DailyRewardTimeUtils::GetCurrentLocalDateTime();
  // The last day of the month follows leap years: February 2024 gives 29.
  return static_cast<unsigned>((std::chrono::year{now.year()} / now.month() / std::chrono::last).day());
}

DR_SavedData& saved() {
  return DailyRewardSaver::Create().data;
}

}  // namespace

DailyRewardSaver& DailyRewardSaver::Create() {
  // Read on first use, and again after Clear; all other calls return the same object.
  if (!GameSaver::dailyRewardSaver) {
    GameSaver::dailyRewardSaver = std::make_shared<DailyRewardSaver>();
    GameSaver::dailyRewardSaver->data = readRecord(kCalendarKey, DR_SavedData(), XMLHelper::Deserialize<DR_SavedData>);
  }
  return *GameSaver::dailyRewardSaver;
}

void DailyRewardSaver::Clear() {
  PlayerPrefsExtend::DeleteKey(kCalendarKey);
  // The copy in memory has to go too, or the next Create would bring the old record back.
  GameSaver::dailyRewardSaver = nullptr;
}

void DailyRewardSaver::Save() const {
  PlayerPrefsExtend::SetString(kCalendarKey, XMLHelper::Serialize(data));
  SavedGame::askForSave();
}

std::span<const CalendarDay> DailyRewardModel::calendar() const {
  // The shorter of the two counts: a table of 31 days gives 30 rewards in April.
  return std::span(calendarDays()).first(std::min(calendarDays().size(), daysOfThisMonth()));
}

int DailyRewardModel::taken() const {
  // Days paid on the 1st, 2nd and 5th of this month make 3, so the fourth reward is next, whatever
  // the date. The cap keeps the count within the calendar.
  const auto paid = std::ranges::count(saved().paid.days, monthOfDay(today()), monthOfDay);
  return static_cast<int>(std::min(paid, std::ssize(calendar())));
}

bool DailyRewardModel::isPremium() const {
  return std::ranges::count(saved().premiumMonths, monthOfDay(today())) > 0;
}

RewardState DailyRewardModel::stateOf(int place, bool onPremiumLine) const {
  if (onPremiumLine && !isPremium()) return RewardState::NotOwned;
  if (place < taken()) return RewardState::Taken;
  // With 3 taken, places 0 to 2 are Taken and place 3 is Waiting; once today's reward is gone,
  // place 3 is Ahead until tomorrow.
  return place == taken() && canTake() ? RewardState::Waiting : RewardState::Ahead;
}

bool DailyRewardModel::wasTakenToday() const {
  // A last day after today blocks as well, so setting the clock back brings no second reward.
  return today() <= saved().lastDay || saved().paid.has(today());
}

bool DailyRewardModel::canTake() const {
  return !wasTakenToday() && taken() < std::ssize(calendar());
}

bool DailyRewardModel::take() {
  if (!canTake()) return false;
  // canTake has made sure that this place exists. The day is picked before today is added to the
  // paid days, because that raises taken().
  const CalendarDay& day = calendar()[taken()];
  RewardDelivery::Send(stackOf(day.free));
  if (isPremium() && day.premium) RewardDelivery::Send(stackOf(*day.premium));
  saved().paid.add(saved().lastDay = today());
  save();
  return true;
}

void DailyRewardModel::ActivatePremiumSubscription() {
  if (std::ranges::none_of(calendar(), [](const CalendarDay& day) { return day.premium.has_value(); }))
    return logWarning("DailyReward: Cannot activate premium, no rewards defined.");
  // A month that is already premium is not entered twice, and its rewards are not sent again.
  if (isPremium()) return;

  saved().premiumMonths.push_back(monthOfDay(today()));
  // With 4 days taken, the premium rewards of those four are sent now; take sends the later ones
  // day by day.
  for (const CalendarDay& day : calendar().first(taken())) {
    if (day.premium) RewardDelivery::Send(stackOf(*day.premium));
  }
  save();
}

void DailyRewardModel::followClock() {
  // If the last day is 105 and today is 100, it becomes 100, and the next reward can come on day
  // 101 instead of 106.
  if (saved().lastDay <= today()) return;
  saved().lastDay = today();
  save();
}

void DailyRewardModel::save() {
  DailyRewardSaver::Create().Save();
  Changed();
}

}  // namespace DailyRewardSystem
