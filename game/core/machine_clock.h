#pragma once

#include <chrono>
#include <string>

#include "engine/core/clock.h"

// A moment as the machine knows it: by its calendar, which anybody can set, and since it was switched on.
struct MachineMoment {
  static MachineMoment now();

  std::string boot;  // another each time that it is switched on; empty where it has none
  std::chrono::seconds sinceBoot{};
  Clock::WallTime calendar;
};

// What time it really is. The calendar is believed once after the machine was switched on: who sets it forward between
// two starts of the game must not gain a day.
Clock::WallTime trustedTime(const MachineMoment& now);
