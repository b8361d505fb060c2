#include "game/core/saving/utility_date_time.h"

#include <cmath>

#include "engine/localisation/localisation.h"
#include "engine/text/format.h"
#include "game/core/saving/player_prefs_extend.h"

namespace {

std::string countdown(double timeLeft, std::string_view hoursForm) {
  if (!(timeLeft > 0)) return "";
  const TimeSpan left = TimeSpan::ofSeconds(std::floor(timeLeft * 1000 + 0.5) / 1000);
  if (left.days() >= 1) {
    const auto unit = [](const char* term) { return localisation().textOr(term, ""); };
    return formatText("{0}{1} {2:00}{3} {4:00}{5} ", left.days(), unit("DefaultPattern/Day_Char"), left.hours(),
                      unit("DefaultPattern/Hour_Char"), left.minutes(), unit("DefaultPattern/Minute_Char"));
  }
  const std::string_view form = left.hours() >= 1 ? hoursForm : "{1:00}:{2:00} ";
  return formatText(form, left.hours(), left.minutes(), left.seconds());
}

}  // namespace

DateTime UtilityDateTime::GetDateTimeFromPrefs(std::string_view key) {
  if (!PlayerPrefsExtend::HasKey(key)) return DateTime();
  return DateTime::fromBinary(valueOf<int64_t>(PlayerPrefsExtend::GetString(key, "0")));
}

void UtilityDateTime::SetDateTimeToPrefs(std::string_view key, const DateTime& dateTime) {
  PlayerPrefsExtend::SetString(key, toText(dateTime.toBinary()));
}

std::string UtilityDateTime::FormatDateTime(double timeLeft) {
  return countdown(timeLeft, "{0:00}:{1:00}:{2:00} ");
}

std::string UtilityDateTime::FormatDateTime4Digits(double timeLeft) {
  return countdown(timeLeft, "{0:00}:{1:00}");
}
