#include "game/quests/windows/quest_countdown.h"

#include <fmt/format.h>

#include "engine/core/calendar.h"
#include "engine/core/run.h"
#include "engine/localisation/localisation.h"
#include "engine/widgets/label.h"
#include "game/core/saving/utility_date_time.h"
#include "game/quests/quests_controller.h"

REGISTER(QuestCountdown)
REGISTER(QuestButtonTimer)
REGISTER(ToRobberyLeftPanel)

namespace {

constexpr int kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;
constexpr double kSecondsOfGrace = 1;
constexpr double kSecondsToWinBack = 3 * kDay;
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
  const int hours = whole % kDay / kHour, minutes = whole % kHour / kMinute;
  if (whole >= kDay)
    return fmt::format("{}{} {:02}{} {:02}{}", whole / kDay, letter("Day"), hours, letter("Hour"), minutes,
                       letter("Minute"));
  return (hours > 0 ? fmt::format("{:02}:", hours) : "") + fmt::format("{:02}:{:02}", minutes, whole % kMinute);
}

void ToRobberyLeftPanel::showFor(const std::string& questID) {
  const auto robbed = std::ranges::count(kOperations, questID) ? storedDate("ReturnStolenTimeStartModule") : std::nullopt;
  StartTimer(robbed ? kSecondsToWinBack - (utcNow() - *robbed).totalSeconds() : 0);
}
