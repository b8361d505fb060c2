/*
 * Counts dates and lengths of time as whole ticks in an int64_t, with 1 January of the year 1 as
 * tick 0. Calendar questions go through std::chrono after a shift to 1970, and the device's zone
 * comes from localtime_r. The DateTime constructors refuse what lies outside the years 1 to 9999,
 * so sums and differences that pass through them raise TextError; toLocal and toUtc clamp instead.
 * toBinary and fromBinary pack ticks and kind into one integer and must agree on its bits.
 */
#include "engine/text/date_time.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>

namespace {

constexpr int64_t kTicksPerMillisecond = 10'000;
constexpr int64_t kTicksPerSecond = 1000 * kTicksPerMillisecond;
constexpr int64_t kTicksPerMinute = 60 * kTicksPerSecond;
constexpr int64_t kTicksPerHour = 60 * kTicksPerMinute;
constexpr int64_t kTicksPerDay = 24 * kTicksPerHour;

constexpr int64_t kDaysToUnixEpoch = 719'162;  // from 1 January of the year 1 to 1970
constexpr int64_t kLastTick = 3'652'059 * kTicksPerDay - 1;

// The last date is about 3.16e18 ticks, below 2^62 (about 4.61e18), so a date leaves the two kind
// bits free.
constexpr int64_t kTicksEnd = int64_t{1} << 62;  // bits 0 to 61 hold ticks, 62 and 63 the kind
constexpr uint64_t kUtcBit = uint64_t{1} << 62;
constexpr uint64_t kLocalBit = uint64_t{1} << 63;

TimeSpan spanOf(double amount, int64_t ticksPerUnit) {
  const double ticks = amount * static_cast<double>(ticksPerUnit);
  // Written as a negation so that NaN fails too; the limit lies just below the largest int64_t,
  // which keeps llround in range.
  if (!(std::abs(ticks) < 9.2e18)) throw TextError("a length of time is out of range");
  return TimeSpan(std::llround(ticks));
}

std::chrono::year_month_day calendarDay(int64_t ticks) {
  return std::chrono::sys_days(std::chrono::days(ticks / kTicksPerDay - kDaysToUnixEpoch));
}

int64_t ticksOf(int year, int month, int day, int hour, int minute, int second) {
  const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)};
  // date.ok() refuses days such as 30 February. Signs are tested on the int, since chrono takes
  // month and day as unsigned.
  const bool valid = year >= 1 && year <= 9999 && month > 0 && day > 0 && date.ok() && hour >= 0 && hour < 24 &&
                     minute >= 0 && minute < 60 && second >= 0 && second < 60;
  if (!valid) throw TextError("there is no such date");
  const int64_t days = std::chrono::sys_days(date).time_since_epoch().count() + kDaysToUnixEpoch;
  return days * kTicksPerDay + hour * kTicksPerHour + minute * kTicksPerMinute + second * kTicksPerSecond;
}

// How far the device's zone is ahead of UTC at an instant, in ticks.
int64_t zoneOffset(int64_t utcTicks) {
  const time_t seconds = utcTicks / kTicksPerSecond - kDaysToUnixEpoch * 24 * 60 * 60;
  tm local{};
  localtime_r(&seconds, &local);
  return local.tm_gmtoff * kTicksPerSecond;
}

// The offset depends on the instant, which isn't known yet, so a first guess finds one nearby.
// Where clocks go from +1 to +2 at 01:00 UTC, local 01:30 first reads +2, giving 23:30 UTC; the
// offset there is +1, and the result is 00:30 UTC.
int64_t toUtcTicks(int64_t localTicks) {
  const int64_t nearby = localTicks - zoneOffset(localTicks);
  return localTicks - zoneOffset(nearby);
}

int64_t withinRange(int64_t ticks) {
  return std::clamp<int64_t>(ticks, 0, kLastTick);
}

}  // namespace

TimeSpan TimeSpan::ofDays(double days) {
  return spanOf(days, kTicksPerDay);
}

TimeSpan TimeSpan::ofHours(double hours) {
  return spanOf(hours, kTicksPerHour);
}

TimeSpan TimeSpan::ofMinutes(double minutes) {
  return spanOf(minutes, kTicksPerMinute);
}

TimeSpan TimeSpan::ofSeconds(double seconds) {
  return spanOf(seconds, kTicksPerSecond);
}

int TimeSpan::days() const {
  return static_cast<int>(ticks_ / kTicksPerDay);
}

// Division cuts toward zero, so the parts of a negative span are negative: -90 minutes are -1 hour
// and -30 minutes.
int TimeSpan::hours() const {
  return static_cast<int>(ticks_ / kTicksPerHour % 24);
}

int TimeSpan::minutes() const {
  return static_cast<int>(ticks_ / kTicksPerMinute % 60);
}

int TimeSpan::seconds() const {
  return static_cast<int>(ticks_ / kTicksPerSecond % 60);
}

int TimeSpan::milliseconds() const {
  return static_cast<int>(ticks_ / kTicksPerMillisecond % 1000);
}

double TimeSpan::totalDays() const {
  return static_cast<double>(ticks_) / kTicksPerDay;
}

double TimeSpan::totalHours() const {
  return static_cast<double>(ticks_) / kTicksPerHour;
}

double TimeSpan::totalMinutes() const {
  return static_cast<double>(ticks_) / kTicksPerMinute;
}

double TimeSpan::totalSeconds() const {
  return static_cast<double>(ticks_) / kTicksPerSecond;
}

DateTime::DateTime(int64_t ticks, DateKind kind) : ticks_(ticks), kind_(kind) {
  if (ticks < 0 || ticks > kLastTick) throw TextError("a date lies outside the years 1 to 9999");
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, DateKind kind)
    : ticks_(ticksOf(year, month, day, hour, minute, second)), kind_(kind) {}

DateTime DateTime::ofUnixSeconds(int64_t seconds) {
  return DateTime(seconds * kTicksPerSecond + kDaysToUnixEpoch * kTicksPerDay, DateKind::Utc);
}

int DateTime::year() const {
  return static_cast<int>(calendarDay(ticks_).year());
}

int DateTime::month() const {
  return static_cast<int>(static_cast<unsigned>(calendarDay(ticks_).month()));
}

int DateTime::day() const {
  return static_cast<int>(static_cast<unsigned>(calendarDay(ticks_).day()));
}

int DateTime::dayOfWeek() const {
  // Day 0 is a Monday, hence the 1.
  return static_cast<int>((ticks_ / kTicksPerDay + 1) % 7);
}

int DateTime::dayOfYear() const {
  return (*this - DateTime(year(), 1, 1)).days() + 1;
}

DateTime DateTime::date() const {
  return DateTime(ticks_ - ticks_ % kTicksPerDay, kind_);
}

TimeSpan DateTime::timeOfDay() const {
  return TimeSpan(ticks_ % kTicksPerDay);
}

int64_t DateTime::unixSeconds() const {
  // Divided first, while the count can't be negative, so times before 1970 round down too.
  return ticks_ / kTicksPerSecond - kDaysToUnixEpoch * 24 * 60 * 60;
}

DateTime DateTime::toLocal() const {
  if (kind_ == DateKind::Local) return *this;
  return DateTime(withinRange(ticks_ + zoneOffset(ticks_)), DateKind::Local);
}

DateTime DateTime::toUtc() const {
  if (kind_ == DateKind::Utc) return *this;
  return DateTime(withinRange(toUtcTicks(ticks_)), DateKind::Utc);
}

int64_t DateTime::toBinary() const {
  if (kind_ == DateKind::Unspecified) return ticks_;
  if (kind_ == DateKind::Utc) return static_cast<int64_t>(ticks_ | kUtcBit);
  int64_t instant = toUtcTicks(ticks_);
  // Midnight on 1 January of the year 1 at +2 is two hours before tick 0; adding 2^62 keeps it out
  // of the kind bits.
  if (instant < 0) instant += kTicksEnd;
  // The top bit makes the number negative, which is how fromBinary knows a local time.
  return static_cast<int64_t>(instant | kLocalBit);
}

DateTime DateTime::fromBinary(int64_t value) {
  int64_t ticks = value & (kTicksEnd - 1);
  if (value >= 0) return DateTime(ticks, value & kUtcBit ? DateKind::Utc : DateKind::Unspecified);

  // The first hours of the year 1 lie before it in UTC, and stand just below the end of the range.
  if (ticks > kTicksEnd - kTicksPerDay) ticks -= kTicksEnd;
  ticks += zoneOffset(ticks);
  // Behind UTC the first hours can fall before the year 1; a day more keeps the time of day: tick
  // 0 at -3 becomes 21:00.
  if (ticks < 0) ticks += kTicksPerDay;
  return DateTime(ticks, DateKind::Local);
}
