/*
 * Shows how long a quest has left by keeping the moment of its end and subtracting the current UTC
 * time each frame, so nothing has to be counted down. StartTimer() sets that moment and shows or
 * hides the widget; onFrame() then redraws the text and has the quests' controller look for what
 * is over. The raiders' panel only works out its own time and wording, and leaves the rest to the
 * button.
 */
#include "game/quests/windows/quest_countdown.h"

#include <fmt/format.h>

#include "engine/core/calendar.h"
#include "engine/localisation/localisation.h"
#include "engine/widgets/label.h"
#include "engine/widgets/layout.h"
#include "game/core/clock_texts.h"
#include "game/core/game_clock.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/stolen_goods/events_return_stolen_controller.h"

REGISTER(QuestButtonTimer)
REGISTER(ToRobberyLeftPanel)

using Thefts = EventsReturnStolenController;

namespace {

constexpr double kSecondsOfGrace = 1;
constexpr double kSecondsToWinBack = 3 * kSecondsInDay;

std::string letter(const std::string& unit) {
  return localisation().textOrTerm("DefaultPattern/" + unit + "_Char");
}

}  // namespace

void QuestCountdown::start(double seconds) {
  endsAt_ = seconds > 0 ? std::optional(trustedUtcNow() + TimeSpan::ofSeconds(seconds)) : std::nullopt;
}

double QuestCountdown::timeLeft() const {
  return endsAt_ ? (*endsAt_ - trustedUtcNow()).totalSeconds() : 0;
}

// A countdown that is off has 0 left, which is not below -1, so it asks nothing. Past its end the
// time left goes on below zero.
void QuestCountdown::expireEventsOnceOver() const {
  if (timeLeft() < -kSecondsOfGrace && QuestsController::Instance) QuestsController::Instance->CheckScenesActivity();
}

void QuestButtonTimer::StartTimer(double timeLeft) {
  countdown_.start(timeLeft);
  object().setActive(countdown_.timerOn());
  auto* row = rowHeight > 0 && countdown_.timerOn() ? object().findAbove<LayoutHint>() : nullptr;
  if (row) row->set({row->wanted.x, rowHeight});
  showTime();
}

void QuestButtonTimer::onFrame() {
  showTime();
  countdown_.expireEventsOnceOver();
}

void QuestButtonTimer::showTime() {
  const double seconds = countdown_.timeLeft();
  timeLeftText->setText(seconds > 0 ? inWords(static_cast<int>(seconds)) : "");
}

std::string QuestButtonTimer::inWords(int seconds) const {
  if (seconds < kSecondsInDay) return hoursText(seconds);
  // 90000 seconds are 1 day with 3600 over, so 1 hour and 0 minutes: "1d 01h 00m". Odd seconds are
  // dropped.
  const int hours = seconds % kSecondsInDay / kSecondsInHour, minutes = seconds % kSecondsInHour / kSecondsInMinute;
  return fmt::format("{}{} {:02}{} {:02}{}", seconds / kSecondsInDay, letter("Day"), hours, letter("Hour"), minutes,
                     letter("Minute"));
}

std::string ToRobberyLeftPanel::inWords(int seconds) const {
  return (seconds < kSecondsInHour ? minutesText(seconds) : QuestButtonTimer::inWords(seconds)) + " ";
}

void ToRobberyLeftPanel::showFor(const std::string& questID) {
  const bool isOperation = std::ranges::count(Thefts::kHomeOperations, questID) > 0;
  const auto robbed = isOperation ? Thefts::kFirstOperationBegan.get() : std::nullopt;
  // A theft one day ago leaves two days. After three days the result is zero or less and the panel
  // hides, as it does when no theft is noted.
  StartTimer(robbed ? kSecondsToWinBack - (trustedUtcNow() - *robbed).totalSeconds() : 0);
}
