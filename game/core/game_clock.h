#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>

#include "engine/core/calendar.h"

constexpr int kSecondsInMinute = 60;
constexpr int kSecondsInHour = 60 * kSecondsInMinute;
constexpr int kSecondsInDay = 24 * kSecondsInHour;

// Stamps are whole seconds since 1970, 0 where there is none. Timers add their terms to them, so a year of room is
// left.
constexpr int kLastStamp = std::numeric_limits<int>::max() - 366 * kSecondsInDay;
constexpr bool isStamp(int64_t seconds) {
  return seconds > 0 && seconds <= kLastStamp;
}

// By the clock that a player can't set: the stamp of most timers and saved dates.
inline int currentDate() {
  return static_cast<int>(std::clamp<int64_t>(trustedUtcNow().unixSeconds(), 1, kLastStamp));
}

// From one such stamp to another. A damaged one may lie farther away than an int can tell.
constexpr int secondsBetween(int from, int to) {
  constexpr int64_t kMost = std::numeric_limits<int>::max();
  return static_cast<int>(std::clamp(int64_t{to} - from, -kMost, kMost));
}

// Whether a term that began at that stamp still lasts, and whether an end has yet to pass. What lies farther ahead than
// the term is long was written by a clock that has been set back since, and nobody waits for it.
inline bool lasts(int start, int term) {
  const int since = secondsBetween(start, currentDate());
  return since >= 0 && since < term;
}
inline bool isAhead(int end, int term) {
  const int left = secondsBetween(currentDate(), end);
  return left >= 0 && left <= term;
}
