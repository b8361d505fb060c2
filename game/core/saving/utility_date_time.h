#pragma once

#include <string>
#include <string_view>

#include "engine/text/date_time.h"

// Dates in the saved game, and the countdown texts of timers.
class UtilityDateTime {
 public:
  static DateTime GetDateTimeFromPrefs(std::string_view key);  // the smallest date if there is none; raises TextError
  static void SetDateTimeToPrefs(std::string_view key, const DateTime& dateTime);

  // "1d 02h 03m ", below a day "02:03:04 ", below an hour "03:04 ". Nothing once the time is up.
  static std::string FormatDateTime(double timeLeft);
  static std::string FormatDateTime4Digits(double timeLeft);  // without the seconds from an hour on: "02:03"
};
