/*
 * Turns the clock's wall and trusted times into dates, counted in ticks of 100 nanoseconds from
 * the Unix epoch; the local forms are converted from UTC.
 */
#include "engine/core/calendar.h"

#include "engine/core/clock.h"

namespace {

DateTime dateOf(Clock::WallTime time) {
  using Ticks = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;
  return DateTime::ofUnixSeconds(0) + TimeSpan(std::chrono::duration_cast<Ticks>(time.time_since_epoch()).count());
}

}  // namespace

DateTime utcNow() {
  return dateOf(time().wall());
}

DateTime localNow() {
  return utcNow().toLocal();
}

DateTime trustedUtcNow() {
  return dateOf(time().trusted());
}

DateTime trustedLocalNow() {
  return trustedUtcNow().toLocal();
}
