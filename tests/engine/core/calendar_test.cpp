/*
 * Checks that the UTC, trusted and local clocks agree and move with the test's own time, and that
 * followSystem() ties them to the device's clock.
 */
#include "engine/core/calendar.h"

#include "tests/game_test.h"

using CalendarTest = GameTest;

TEST_F(CalendarTest, MovesWithTheTestsClock) {
  const DateTime start = trustedUtcNow();
  EXPECT_EQ(start.kind(), DateKind::Utc);
  advance(90);
  EXPECT_EQ((trustedUtcNow() - start).totalSeconds(), 90);
  EXPECT_EQ(utcNow(), trustedUtcNow());
  EXPECT_EQ(localNow().toUtc(), utcNow());
}

TEST_F(CalendarTest, FollowsTheDeviceInTheGame) {
  time().followSystem();
  const auto now =
      std::chrono::duration_cast<std::chrono::seconds>(std::chrono::system_clock::now().time_since_epoch());
  // The tolerance covers a second that turns over between the two readings.
  EXPECT_NEAR(static_cast<double>(utcNow().unixSeconds()), static_cast<double>(now.count()), 1);
  EXPECT_NEAR(static_cast<double>(trustedUtcNow().unixSeconds()), static_cast<double>(now.count()), 1);
}
