#include "game/quests/windows/quest_countdown.h"

#include <fmt/format.h>

#include "engine/core/calendar.h"
#include "engine/localisation/localisation.h"
#include "engine/widgets/label.h"
#include "game/core/clock_texts.h"
#include "game/core/game_clock.h"
#include "game/core/saving/utility_date_time.h"
#include "game/quests/controller/quests_controller.h"

REGISTER(QuestCountdown)
REGISTER(QuestButtonTimer)
REGISTER(ToRobberyLeftPanel)

namespace {

constexpr double kSecondsOfGrace = 1;
constexpr double kSecondsToWinBack = 3 * kSecondsInDay;
constexpr const char* kOperations[] = {"OperationDistiller", "OperationElectricGenerator", "OperationSignalJammer"};

std::string letter(const std::string& unit) {
  return localisation().textOrTerm("DefaultPattern/" + unit + "_Char");
}

}  // namespace

void QuestCountdown::StartTimer(double timeLeft) {
  timeLeft_ = timeLeft;
  object().setActive(timeLeft > 0);
  show();
}

void QuestCountdown::onFrame() {
  timeLeft_ -= time().realDelta();
  show();
  if (timeLeft_ < -kSecondsOfGrace && QuestsController::Instance) QuestsController::Instance->CheckScenesActivity();
}

void QuestCountdown::show() {
  timeLeftText->setText(timeLeft_ > 0 ? inWords(timeLeft_) : "");
}

std::string QuestCountdown::inWords(double seconds) const {
  return UtilityDateTime::FormatDateTime4Digits(seconds);
}

std::string QuestButtonTimer::inWords(double seconds) const {
  const int whole = static_cast<int>(seconds);
  const int hours = whole % kSecondsInDay / kSecondsInHour, minutes = whole % kSecondsInHour / kSecondsInMinute;
  if (whole >= kSecondsInDay)
    return fmt::format("{}{} {:02}{} {:02}{}", whole / kSecondsInDay, letter("Day"), hours, letter("Hour"), minutes,
                       letter("Minute"));
  return hours > 0 ? hoursText(whole) : minutesText(whole);
}

void ToRobberyLeftPanel::showFor(const std::string& questID) {
  const auto robbed =
      std::ranges::count(kOperations, questID) ? storedDate("ReturnStolenTimeStartModule") : std::nullopt;
  StartTimer(robbed ? kSecondsToWinBack - (utcNow() - *robbed).totalSeconds() : 0);
}
