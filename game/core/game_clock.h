#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>

#include "engine/core/calendar.h"

constexpr int kSecondsInMinute = 60;
constexpr int kSecondsInHour = 60 * kSecondsInMinute;
constexpr int kSecondsInDay = 24 * kSecondsInHour;

// Whole seconds since 1970 by the clock that a player can't set: the stamp of most timers and saved dates.
inline int currentDate() {
  return static_cast<int>(trustedUtcNow().unixSeconds());
}

// From one such stamp to another. A damaged one may lie farther away than an int can tell.
constexpr int secondsBetween(int from, int to) {
  constexpr int64_t kMost = std::numeric_limits<int>::max();
  return static_cast<int>(std::clamp(int64_t{to} - from, -kMost, kMost));
}
