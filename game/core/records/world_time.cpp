/*
 * Limits, prints and measures a time of day.
 */
#include "game/core/records/world_time.h"

#include <fmt/core.h>

#include <algorithm>

void WorldTime::SetTime(int hours, int minutes) {
  // Each is limited by itself, without carrying: 7:75 becomes 7:60, not 8:15.
  Hours = std::clamp(hours, 0, 24);
  Minutes = std::clamp(minutes, 0, 60);
}

std::string WorldTime::ToString() const {
  return fmt::format("{:02}:{:02}", Hours, Minutes);
}

float WorldTime::partOfDay() const {
  return (static_cast<float>(Hours) + static_cast<float>(Minutes) / 60) / 24;
}
