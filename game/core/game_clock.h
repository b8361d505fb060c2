#pragma once

#include "engine/core/calendar.h"

constexpr int kSecondsInMinute = 60;
constexpr int kSecondsInHour = 60 * kSecondsInMinute;
constexpr int kSecondsInDay = 24 * kSecondsInHour;

// Whole seconds since 1970 by the clock that a player can't set: the stamp of most timers and saved dates.
inline int currentDate() {
  return static_cast<int>(trustedUtcNow().unixSeconds());
}
