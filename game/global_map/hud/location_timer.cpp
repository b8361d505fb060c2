/*
 * Counts a label down to a given date. Init or stop sets the state, onFrame writes the time left,
 * and once the date has passed the timer halts and has the map's dynamic locations checked.
 */
#include "game/global_map/hud/location_timer.h"

#include "engine/localisation/localisation.h"
#include "engine/text/format.h"
#include "engine/widgets/label.h"
#include "game/core/clock_texts.h"
#include "game/core/game_clock.h"
#include "game/global_map/global_map.h"
#include "game/global_map/timed/dynamic_location_controller.h"

REGISTER(LocationTimer)

namespace {

constexpr int kLongestInHours = 3 * kSecondsInDay;
constexpr int kNothingShown = -1;

}  // namespace

// 277629 seconds are 3 days, 5 hours and 429 seconds, hence "3d 5:07:09"; hours under a day stay
// unpadded there.
std::string LocationTimer::textOf(int seconds) {
  const std::string minutes = minutesText(seconds % kSecondsInHour);
  if (seconds < kSecondsInHour) return minutes;
  if (seconds < kLongestInHours) return hoursText(seconds);
  return formatText("{0}{1} {2}:{3}", seconds / kSecondsInDay, localisation().textOrTerm("DefaultPattern/Day_Char"),
                    seconds % kSecondsInDay / kSecondsInHour, minutes);
}

void LocationTimer::Init(int time, bool isNeedTurnOffTimer) {
  lifeTime_ = time;
  isNeedTurnOffTimer_ = isNeedTurnOffTimer;
  isWork_ = true;
  // Time left is not negative, so -1 makes the first frame write its text.
  shownLeft_ = kNothingShown;
  showPanel(time > currentDate() || !isNeedTurnOffTimer);
}

void LocationTimer::stop() {
  isWork_ = false;
  showPanel(false);
}

void LocationTimer::onFrame() {
  if (!isWork_) return;
  const int now = currentDate(), left = lifeTime_ > now ? lifeTime_ - now : 0;
  if (std::exchange(shownLeft_, left) != left) timer->setText("<mspace=.4em>" + textOf(left) + "</mspace>");
  if (left == 0 && isNeedTurnOffTimer_) showPanel(false);

  // The last second is seen before the place goes.
  if (now <= lifeTime_) return;
  // Cleared before the call, so an Init made during it is not undone.
  isWork_ = false;
  const auto* map = GlobalMap::GlobalMap::Instance.get();
  if (map && map->DynamicLocationController) map->DynamicLocationController->CheckDynamicLocation();
}

void LocationTimer::showPanel(bool shown) {
  timer->object().parent()->setActive(shown);
}
