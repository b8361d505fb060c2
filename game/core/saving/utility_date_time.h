#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/text/date_time.h"

// A date as records hold it: the number of its ticks and kind, or the run's one form, "12/26/2026 4:05:09 AM".
// None when it is neither.
std::optional<DateTime> dateFromRecord(std::string_view text);
// The date under that key. None when there is none; one that can't be read is kept aside.
std::optional<DateTime> storedDate(std::string_view key);

// Dates in the saved game, and the countdown texts of timers.
class UtilityDateTime {
 public:
  static DateTime GetDateTimeFromPrefs(std::string_view key);  // the smallest date if there is none
  static void SetDateTimeToPrefs(std::string_view key, const DateTime& dateTime);

  // "1d 02h 03m ", below a day "02:03:04 ", below an hour "03:04 ". Nothing once the time is up.
  static std::string FormatDateTime(double timeLeft);
  static std::string FormatDateTime4Digits(double timeLeft);  // without the seconds from an hour on: "02:03"
};
