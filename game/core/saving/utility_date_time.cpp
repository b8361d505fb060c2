/*
 * Converts dates to and from their stored text, and turns remaining seconds into countdowns.
 * Reading goes through dateFromRecord, which tries a whole number first and the written form
 * second; storedDate adds the lookup and keeps a broken text aside. The two countdown formats
 * share one helper and differ only from one hour up to a day.
 */
#include "game/core/saving/utility_date_time.h"

#include <cmath>

#include "engine/localisation/localisation.h"
#include "engine/storage/stored_settings.h"
#include "engine/text/format.h"
#include "game/core/saving/player_prefs_extend.h"

namespace {

std::string countdown(double timeLeft, std::string_view hoursForm) {
  // Written as a negation so that NaN, too, gives an empty text.
  if (!(timeLeft > 0)) return "";
  // Rounds to whole milliseconds first, so 59.9996 counts as 60 seconds and shows "01:00 ".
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

std::optional<DateTime> dateFromRecord(std::string_view text) {
  const auto number = fromText<int64_t>(text);
  if (!number) return fromText<DateTime>(text);
  // A number that fromBinary refuses counts as unreadable, like any other bad text, and does not
  // throw at the caller.
  try {
    return DateTime::fromBinary(*number);
  } catch (const std::exception&) {
    return std::nullopt;
  }
}

std::optional<DateTime> storedDate(std::string_view key) {
  const std::string text = PlayerPrefsExtend::GetString(key);
  const auto date = dateFromRecord(text);
  // An empty text means that there is no date, so there is nothing to keep aside.
  if (!date && !text.empty()) storedSettings().keepAside(key, "it is no date");
  return date;
}

DateTime UtilityDateTime::GetDateTimeFromPrefs(std::string_view key) {
  return storedDate(key).value_or(DateTime());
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
