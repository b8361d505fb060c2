/*
 * Checks the count and length of play sessions, where each play() is one run of the game that ends
 * with a restart.
 */
#include "game/start/session_manager.h"

#include "game/core/saving/player_prefs_extend.h"
#include "tests/game_test.h"

namespace {

class SessionManagerTest : public GameTest {
 protected:
  void play(double seconds) {
    createObject("Sessions").add<SessionManager>();
    advance(seconds);
    restart();
  }
};

TEST_F(SessionManagerTest, OnlyLongSessionsCountWithoutTheirPauses) {
  play(400);
  play(100);  // too short
  createObject("Sessions").add<SessionManager>();
  EXPECT_EQ(PlayerPrefsExtend::GetInt("AllCountSession"), 1);
  // Only the 400 seconds are counted, as about 391; the 100 add neither to the count nor to the
  // time.
  EXPECT_NEAR(PlayerPrefsExtend::GetInt("AllTimeSessionInSeconds"), 391, 2);

  const int begun = PlayerPrefsExtend::GetInt("StartSessionInSeconds");
  run().pause(true);
  run().clock.setWall(run().clock.wall() + std::chrono::seconds(600));
  run().pause(false);
  // The beginning moves on by the 600 seconds of the pause, so the pause drops out of the length.
  EXPECT_EQ(PlayerPrefsExtend::GetInt("StartSessionInSeconds"), begun + 600);
}

}  // namespace
