#include "game/core/machine_clock.h"

#include "tests/game_test.h"

// Days pass for the game as they do for the machine, whatever its calendar says at a start.
TEST_F(GameTest, ACalendarThatIsSetBetweenTwoStartsMakesNoDay) {
  using namespace std::chrono;
  const auto day = [](int number) { return Clock::WallTime(sys_days{year{2026} / 5 / 1} + days(number)); };
  const struct {
    const char* boot;
    std::chrono::seconds sinceBoot;
    Clock::WallTime calendar, trusted;
  } starts[] = {{"first", minutes(1), day(1), day(1)},
                {"first", minutes(61), day(5), day(1) + hours(1)},
                {"first", hours(50), day(-300), day(1) + hours(50) - minutes(1)},
                {"second", minutes(1), day(4), day(4)},
                // A machine that has forgotten the date, until somebody tells it.
                {"third", minutes(1), day(-9000), day(-9000)},
                {"third", minutes(5), day(6), day(6)},
                {"third", minutes(6), day(9), day(6) + minutes(1)},
                {"", minutes(7), day(9), day(9)}};
  for (const auto& [boot, sinceBoot, calendar, trusted] : starts) {
    EXPECT_EQ(trustedTime({boot, sinceBoot, calendar}), trusted) << boot << ", " << sinceBoot.count();
    restart();
  }
}
