#pragma once

#include "engine/text/date_time.h"

namespace DailyRewardSystem {

// The one clock of all that comes once a day.
class DailyRewardTimeUtils {
 public:
  // The clock that all devices share, in this device's zone.
  static DateTime GetCurrentLocalDateTime();
};

}  // namespace DailyRewardSystem
