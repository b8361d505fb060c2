#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/text/numbers.h"

// A length of time in ticks of 100 nanoseconds, whole parts and totals.
class TimeSpan {
 public:
  constexpr TimeSpan() = default;
  constexpr explicit TimeSpan(int64_t ticks) : ticks_(ticks) {}
  static TimeSpan ofDays(double days);
  static TimeSpan ofHours(double hours);
  static TimeSpan ofMinutes(double minutes);
  static TimeSpan ofSeconds(double seconds);  // out of range raises TextError

  int64_t ticks() const { return ticks_; }
  int days() const;          // whole days, and what is left beside them:
  int hours() const;         // 0 to 23
  int minutes() const;       // 0 to 59
  int seconds() const;       // 0 to 59
  int milliseconds() const;  // 0 to 999
  double totalDays() const;
  double totalHours() const;
  double totalMinutes() const;
  double totalSeconds() const;

  TimeSpan operator+(TimeSpan other) const { return TimeSpan(ticks_ + other.ticks_); }
  TimeSpan operator-(TimeSpan other) const { return TimeSpan(ticks_ - other.ticks_); }
  TimeSpan operator-() const { return TimeSpan(-ticks_); }
  auto operator<=>(const TimeSpan&) const = default;

 private:
  int64_t ticks_ = 0;
};

enum class DateKind { Unspecified, Utc, Local };

// A day and time of the calendar, years 1 to 9999, to the tick. The kind says whose clock it was read from;
// comparing and subtracting look at the time shown alone.
class DateTime {
 public:
  constexpr DateTime() = default;  // the smallest date: 1 January of the year 1
  explicit DateTime(int64_t ticks, DateKind kind = DateKind::Unspecified);  // out of range raises TextError
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
           DateKind kind = DateKind::Unspecified);
  static DateTime ofUnixSeconds(int64_t seconds);  // UTC

  int64_t ticks() const { return ticks_; }
  DateKind kind() const { return kind_; }
  int year() const;
  int month() const;
  int day() const;
  int hour() const { return timeOfDay().hours(); }
  int minute() const { return timeOfDay().minutes(); }
  int second() const { return timeOfDay().seconds(); }
  int dayOfWeek() const;  // Sunday is 0
  int dayOfYear() const;
  DateTime date() const;  // midnight
  TimeSpan timeOfDay() const;
  int64_t unixSeconds() const;  // rounded down; the time shown counts as UTC

  // In the device's zone as it is at that instant. Unspecified counts as the other kind.
  DateTime toLocal() const;
  DateTime toUtc() const;
  DateTime withKind(DateKind kind) const { return DateTime(ticks_, kind); }

  // One integer that keeps ticks and kind. A local time is kept as its instant: it reads back in the zone of that day.
  int64_t toBinary() const;
  static DateTime fromBinary(int64_t value);  // out of range raises TextError

  DateTime operator+(TimeSpan span) const { return DateTime(ticks_ + span.ticks(), kind_); }
  DateTime operator-(TimeSpan span) const { return DateTime(ticks_ - span.ticks(), kind_); }
  TimeSpan operator-(DateTime other) const { return TimeSpan(ticks_ - other.ticks_); }
  bool operator==(const DateTime& other) const { return ticks_ == other.ticks_; }
  auto operator<=>(const DateTime& other) const { return ticks_ <=> other.ticks_; }

 private:
  int64_t ticks_ = 0;
  DateKind kind_ = DateKind::Unspecified;
};

// "12/26/2026 4:05:09 AM"
std::string toText(const DateTime& date);

// Reads that form and most others that people and servers write: without a time, with 24 hours, "2026-12-26 16:05",
// "Sat, 26 Dec 2026 04:05:09 GMT". A text that names its zone comes back in local time.
template <>
std::optional<DateTime> fromText(std::string_view text);

// A form is drawn with yyyy yy MMMM MMM MM M dddd ddd dd d HH H hh h mm m ss s f… tt zzz; 'quoted' text stands as it
// is.
std::string toText(const DateTime& date, std::string_view form);
std::optional<DateTime> dateFromText(std::string_view text, std::string_view form);  // in exactly that form

inline constexpr std::string_view kLongDate = "dddd, MMMM d, yyyy";
inline constexpr std::string_view kLongTime = "h:mm:ss tt";
inline constexpr std::string_view kIsoDate = "yyyy-MM-ddTHH:mm:ss.fffffffzzz";
