/*
 * Splits seconds by whole division; hoursText leaves minutes and seconds to minutesText.
 */
#include "game/core/clock_texts.h"

#include <algorithm>

#include "engine/text/format.h"
#include "game/core/game_clock.h"

// 3725 seconds give "62:05" here and "01:02:05" from hoursText.
std::string minutesText(int seconds) {
  return formatText("{0:D2}:{1:D2}", seconds / kSecondsInMinute, seconds % kSecondsInMinute);
}

std::string hoursText(int seconds) {
  seconds = std::max(seconds, 0);
  return formatText("{0:D2}:{1}", seconds / kSecondsInHour, minutesText(seconds % kSecondsInHour));
}
