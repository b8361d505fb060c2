/*
 * Checks dates in three respects: arithmetic on the calendar, reading and writing of text, and
 * conversion between local time and UTC. The fixture starts each test in UTC, so results don't
 * depend on the machine, and tests travel to other zones where the offset matters. Comparison of
 * dates looks at the clock reading and not at the kind, which is why the kind is checked
 * separately.
 */
#include "engine/text/date_time.h"

#include <gtest/gtest.h>

#include <string>

#include "tests/time_zone.h"

namespace {

class DateTimeTest : public testing::Test {
 protected:
  TimeZone zone{"UTC"};
};

// In this notation the sign is reversed: CET-1 is one hour ahead of UTC, and MSK-3 three hours.
constexpr const char* kBerlin = "CET-1CEST,M3.5.0,M10.5.0/3";
constexpr const char* kMoscow = "MSK-3";

}  // namespace

TEST_F(DateTimeTest, KnowsTheCalendar) {
  const DateTime leapDay(2024, 2, 29, 23, 59, 58);
  EXPECT_EQ((leapDay + TimeSpan::ofSeconds(2)), DateTime(2024, 3, 1));
  // Counted from Sunday as 0, so this is a Thursday.
  EXPECT_EQ(leapDay.dayOfWeek(), 4);
  EXPECT_EQ(leapDay.dayOfYear(), 60);
  EXPECT_EQ(DateTime().year(), 1);
  EXPECT_EQ(DateTime::ofUnixSeconds(1'000'000'000), DateTime(2001, 9, 9, 1, 46, 40));
  EXPECT_EQ(DateTime(2001, 9, 9, 1, 46, 40).unixSeconds(), 1'000'000'000);
  EXPECT_THROW(DateTime(2023, 2, 29), TextError);
  // The first of January of year 1 is the earliest date; one tick less has no place.
  EXPECT_THROW(DateTime() - TimeSpan(1), TextError);
}

TEST_F(DateTimeTest, WritesAndReadsTheGeneralForm) {
  EXPECT_EQ(toText(DateTime(2026, 1, 5, 0, 7, 9)), "1/5/2026 12:07:09 AM");
  EXPECT_EQ(toText(DateTime(2026, 12, 26, 16, 5, 9)), "12/26/2026 4:05:09 PM");
  EXPECT_EQ(fromText<DateTime>("12/26/2026 4:05:09 PM"), DateTime(2026, 12, 26, 16, 5, 9));
}

TEST_F(DateTimeTest, ReadsWhatOthersWrite) {
  const DateTime date(2026, 12, 26, 4, 5, 9);
  // The form with +02:00 names an instant, so 6:05 there becomes 4:05 in the fixture's UTC. A year
  // of two digits is read as 2026.
  for (const char* text : {"2026-12-26 04:05:09", "12/26/2026 4:05:09", "Sat, 26 Dec 2026 04:05:09 GMT",
                           " 12/26/26 4:05:09 am ", "2026-12-26T06:05:09.0000000+02:00", "December 26, 2026 4:05:09"}) {
    EXPECT_EQ(fromText<DateTime>(text), date) << text;
  }
  EXPECT_EQ(fromText<DateTime>("1/1/2000"), DateTime(2000, 1, 1));
  for (const char* text :
       {"", "0", "soon", "13/26/2026", "1/2", "12/26/2026 25:00:00", "12/26/2026 13:00 PM", "1/1/2000 дня"}) {
    EXPECT_FALSE(fromText<DateTime>(text)) << text;
  }
}

TEST_F(DateTimeTest, ExactFormsAcceptNothingElse) {
  constexpr std::string_view kForm = "yyyy-MM-dd HH:mm:ss";
  EXPECT_EQ(dateFromText("2026-03-01 08:00:00", kForm), DateTime(2026, 3, 1, 8));
  // A missing leading zero, a missing time and a trailing blank are each enough to refuse the
  // text.
  for (const char* text : {"2026-3-1 08:00:00", "2026-03-01", "2026-03-01 08:00:00 ", "2026-13-01 08:00:00"}) {
    EXPECT_FALSE(dateFromText(text, kForm)) << text;
  }
  EXPECT_EQ(toText(DateTime(2026, 3, 1, 8), kLongDate), "Sunday, March 1, 2026");
}

TEST_F(DateTimeTest, LocalTimeFollowsTheZoneOfItsInstant) {
  zone.travelTo(kBerlin);
  EXPECT_EQ(DateTime(2026, 1, 15, 12, 0, 0, DateKind::Utc).toLocal(), DateTime(2026, 1, 15, 13));
  EXPECT_EQ(DateTime(2026, 7, 15, 12, 0, 0, DateKind::Utc).toLocal(), DateTime(2026, 7, 15, 14));
  // An hour before and an hour after the clocks go forward.
  EXPECT_EQ(DateTime(2026, 3, 29, 1, 30, 0, DateKind::Local).toUtc(), DateTime(2026, 3, 29, 0, 30));
  // The clock shows two hours more than in the line above, but the offset grew from one to two, so
  // one hour has passed.
  EXPECT_EQ(DateTime(2026, 3, 29, 3, 30, 0, DateKind::Local).toUtc(), DateTime(2026, 3, 29, 1, 30));

  const DateTime written(2026, 7, 15, 14, 0, 0, DateKind::Local);
  const std::string iso = toText(written, kIsoDate);
  EXPECT_EQ(iso, "2026-07-15T14:00:00.0000000+02:00");
  zone.travelTo(kMoscow);
  // 14:00 at +02:00 is 12:00 in UTC and 15:00 in Moscow.
  EXPECT_EQ(fromText<DateTime>(iso), DateTime(2026, 7, 15, 15));
}

TEST_F(DateTimeTest, StoredIntegersKeepKindAndInstant) {
  zone.travelTo(kMoscow);
  const DateTime plain(2026, 12, 26, 4);
  EXPECT_EQ(plain.toBinary(), plain.ticks());
  for (const DateKind kind : {DateKind::Unspecified, DateKind::Utc, DateKind::Local}) {
    const DateTime back = DateTime::fromBinary(plain.withKind(kind).toBinary());
    EXPECT_EQ(back, plain);
    EXPECT_EQ(back.kind(), kind);
  }
  // The kind sits above the ticks: nothing is added for an unspecified date, and bit 62 for UTC.
  // Local dates come out negative.
  EXPECT_EQ(plain.withKind(DateKind::Utc).toBinary(), plain.ticks() + (int64_t{1} << 62));

  // Midnight of the first day ever, in a zone ahead of UTC, lies before the first day in UTC.
  const DateTime first(0, DateKind::Local);
  // Three hours are taken off for storing, which gives ticks below zero; they must still be read
  // back as the first midnight.
  EXPECT_EQ(DateTime::fromBinary(first.toBinary()), first);

  const int64_t stored = plain.withKind(DateKind::Local).toBinary();
  EXPECT_LT(stored, 0);
  zone.travelTo("UTC");
  // A local date is stored by its instant, so 4:00 in Moscow reads as 1:00 when the zone is UTC.
  EXPECT_EQ(DateTime::fromBinary(stored), DateTime(2026, 12, 26, 1));
  // No bit for the kind, but far more ticks than a date can have.
  EXPECT_THROW(DateTime::fromBinary((int64_t{1} << 62) - 1), TextError);
}
