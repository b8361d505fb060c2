/*
 * Checks how dates are kept among the stored settings and how a number of seconds turns into
 * countdown text.
 */
#include "game/core/saving/utility_date_time.h"

#include <cmath>

#include "game/core/saving/player_prefs_extend.h"
#include "tests/game_test.h"

using UtilityDateTimeTest = GameTest;

TEST_F(UtilityDateTimeTest, StoresDatesInTheSavedGame) {
  EXPECT_EQ(UtilityDateTime::GetDateTimeFromPrefs("BP_StartDate"), DateTime());
  const DateTime date(2026, 12, 26, 4, 5, 9, DateKind::Utc);
  UtilityDateTime::SetDateTimeToPrefs("BP_StartDate", date);
  EXPECT_EQ(UtilityDateTime::GetDateTimeFromPrefs("BP_StartDate"), date);
  EXPECT_EQ(PlayerPrefsExtend::ListOfKeyString(), std::vector<std::string>{"BP_StartDate"});
  PlayerPrefsExtend::SetString("BP_StartDate", "tomorrow");
  // Text that is no date reads as the default date, just like a missing one, but is kept aside
  // under a key of its own.
  EXPECT_EQ(UtilityDateTime::GetDateTimeFromPrefs("BP_StartDate"), DateTime());
  EXPECT_EQ(PlayerPrefsExtend::GetString("BP_StartDate.unreadable1"), "tomorrow");
}

TEST_F(UtilityDateTimeTest, CountdownsShowWhatMatters) {
  // Seconds are rounded before they are split, so 59.9996 shows a full minute. 93784 is 1 day, 2
  // hours, 3 minutes and 4 seconds: the full form drops seconds from a day on, the four-digit form
  // from an hour on.
  struct {
    double seconds;
    const char* full;
    const char* fourDigits;
  } const cases[] = {
      {0, "", ""},
      {-1, "", ""},
      {NAN, "", ""},
      {75, "01:15 ", "01:15 "},
      {59.9996, "01:00 ", "01:00 "},
      {3600, "01:00:00 ", "01:00"},
      {3725, "01:02:05 ", "01:02"},
      {86400, "1d 00h 00m ", "1d 00h 00m "},
      {93784, "1d 02h 03m ", "1d 02h 03m "},
  };
  for (const auto& [seconds, full, fourDigits] : cases) {
    EXPECT_EQ(UtilityDateTime::FormatDateTime(seconds), full);
    EXPECT_EQ(UtilityDateTime::FormatDateTime4Digits(seconds), fourDigits);
  }
  EXPECT_THROW(UtilityDateTime::FormatDateTime(1e13), TextError);
}
