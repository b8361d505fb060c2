/*
 * Walks an agent between random points of real places and checks that a path reported as complete
 * can really be walked to its end. Each pair is walked twice, once on the first path and once
 * asking for a new one in each step.
 */
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "tests/location_test.h"
#include "tests/long_run.h"

namespace {

constexpr float kReach = 35;
constexpr float kThere = 0.3f;

// The ground of the real places has corners, slivers and forks that no fixture would think of.
class WaysTest : public LocationTest, public testing::WithParamInterface<const char*> {
 protected:
  std::optional<Vector3> anywhere() {
    return navigation().nearest({luck_.between(-kReach, kReach), 0, luck_.between(-kReach, kReach)}, 3);
  }

  // A hunter asks for his way anew in every frame.
  static bool arrives(Agent& walker, Vector3 from, Vector3 to, float step, bool asksAgain) {
    NavigationPath way;
    walker.warp(from);
    walker.setVelocity({});
    walker.findPath(to, way);
    walker.setPath(way);
    // Allows half as much time again as the way needs at full speed, plus three seconds: 30 at a
    // speed of 5 gives 12.
    for (float left = way.length() * 1.5f / walker.speed + 3; left > 0; left -= step) {
      if (distance(walker.object().position(), to) < kThere) return true;
      if (asksAgain && walker.findPath(to, way)) walker.setPath(way);
      navigation().update(step);
    }
    return false;
  }

 private:
  Random luck_{seedOr(7)};
};

TEST_P(WaysTest, WhoIsShownAWayArrives) {
  begin(GetParam());
  // Switched off so that nobody stands in the walker's way.
  for (Agent* other : findEvery<Agent>()) other->object().setActive(false);
  Agent& walker = createObject("Walker").add<Agent>();
  int walks = 0;
  for (int tries = 0; tries < shortOrLong(500, 20000); ++tries) {
    const auto from = anywhere(), to = anywhere();
    NavigationPath way;
    // Unreachable pairs and ways with jumps are skipped, so the count of walks at the end guards
    // against a test that tried next to nothing.
    if (!from || !to || !navigation().findPath(*from, *to, way) || !way.complete() || !way.jumps.empty()) continue;
    ++walks;
    for (const bool asksAgain : {false, true}) {
      const float step = tries % 2 ? 1.0f / 60 : 1.0f / 20;
      EXPECT_TRUE(arrives(walker, *from, *to, step, asksAgain))
          << "try " << tries << " ends at " << walker.object().position().x << ", " << walker.object().position().z;
    }
  }
  EXPECT_GT(walks, 50);
}

INSTANTIATE_TEST_SUITE_P(Places, WaysTest,
                         testing::Values("LevelJungleEasy", "LevelRocksEasy", "AbandonedMinersVillage",
                                         "Second_Isle_Behind_the_bridge"));

}  // namespace
