/*
 * Loads a date without regard to `form`, as storedDate tells both forms apart by the text itself;
 * only writing depends on it.
 */
#include "game/core/saving/stored_value.h"

#include "game/core/saving/utility_date_time.h"

std::optional<DateTime> StoredDate::get() const {
  return storedDate(key);
}

void StoredDate::set(const DateTime& date) const {
  if (form == Form::Text) return PlayerPrefsExtend::SetString(key, toText(date));
  UtilityDateTime::SetDateTimeToPrefs(key, date);
}
