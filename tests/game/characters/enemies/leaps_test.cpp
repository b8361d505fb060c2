/*
 * Sends enemies across the leap links of five real scenes and checks that they arrive on the far
 * side. Every test first clears the scene of its own enemies, turns the links into pairs of
 * standing points, and sets fresh enemies down at or between these points. They then move by
 * direct order or because they hunt the hero, while frames run until they arrive or the time is
 * up.
 */
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "engine/navigation/navigation_link.h"
#include "tests/game/characters/enemies/enemy_test.h"
#include "tests/long_run.h"

namespace {

constexpr float kRunUp = 0.9f;  // from where he takes off
// Larger than kRunUp, so whoever has come level with the far end of the link already counts as
// across.
constexpr float kThere = 1.2f;

constexpr const char* kKinds[] = {"Enemies/Walker", "Enemies/Runner",  "Enemies/Wolf",
                                  "Enemies/Boar",   "Enemies/Giant",   "Enemies/RaiderGunman",
                                  "Enemies/Robot",  "Enemies/Spitter", "cargo/Runner"};

// The fences of the real places over which the dead and the beasts leap.
class LeapsTest : public EnemyTest, public testing::WithParamInterface<const char*> {
 protected:
  // What moves afterwards was sent by the test itself. A scene without a leap fails here, as the
  // loop over the hurdles would otherwise pass with nothing tried.
  void beginWithoutEnemies() {
    begin(GetParam());
    for (Enemy* enemy : findEvery<Enemy>()) destroyNow(&enemy->object());
    ASSERT_FALSE(hurdles().empty());
  }

  EnemyMovementController& send(const char* kind, Vector3 from) {
    Object& made = instantiate(*loadTemplate(kind), from, {});
    frame();
    return *made.find<EnemyMovementController>();
  }

  // Each pair lies on the line of its link, lengthened by kRunUp at both ends: a link from x = 0
  // to x = 2 gives -0.9 and 2.9.
  static std::vector<std::array<Vector3, 2>> hurdles() {
    std::vector<std::array<Vector3, 2>> found;
    for (const NavigationLink* link : findEvery<NavigationLink>()) {
      if (!link->isLeap) continue;
      const Vector3 before = link->object().position(), behind = link->end->position();
      const Vector3 ahead = (behind - before).normalised() * kRunUp;
      found.push_back({before - ahead, behind + ahead});
    }
    return found;
  }
};

TEST_P(LeapsTest, WhoeverIsSentOverThemOnceGetsAcrossFromBothSides) {
  beginWithoutEnemies();
  Hero::IsArriving = true;  // nobody hunts him
  for (const auto& sides : hurdles()) {
    // Crossed with up, the way over the fence becomes a direction along it, on which the lanes lie
    // 0.7 apart.
    const Vector3 along = cross(kUp, (sides[1] - sides[0]).normalised());
    for (const char* kind : kKinds) {
      std::vector<std::pair<Ref<EnemyMovementController>, Vector3>> walks;
      // Three lanes with one enemy at either end put six of a kind on the way at once, and those
      // who share a lane meet head-on.
      for (const float aside : {0.0f, -0.7f, 0.7f}) {
        for (const int side : {0, 1}) {
          auto& legs = send(kind, sides[side] + along * aside);
          const Vector3 goal = sides[1 - side] + along * aside;
          ASSERT_TRUE(legs.MoveTo(goal, 0.4f)) << kind;
          walks.emplace_back(&legs, goal);
        }
      }
      for (const auto& [legs, goal] : walks) {
        EXPECT_TRUE(happensWithin(12, [&] { return distance(legs->object().position(), goal) < kThere; }))
            << kind << " stays at " << legs->object().position().x << ", " << legs->object().position().z;
      }
      for (const auto& [legs, goal] : walks) destroyNow(&legs->object());
    }
  }
}

// As if the game had been quit while he was over the fence.
TEST_P(LeapsTest, WhoBeginsInTheAirComesDown) {
  beginWithoutEnemies();
  const auto sides = hurdles().front();
  // Halfway between the two points and one unit up, so he starts on neither side. It is enough
  // that one of them accepts him as a walker; the second order is given only if the first is
  // refused.
  auto& legs = send("Enemies/Walker", lerp(sides[0], sides[1], 0.5f) + kUp);
  EXPECT_TRUE(legs.MoveTo(sides[0], 0.1f) || legs.MoveTo(sides[1], 0.1f));
}

TEST_P(LeapsTest, NoBlowAndNoOrderInTheAirKeepsAHunterThere) {
  beginWithoutEnemies();
  spareHero();
  dice() = Random(seedOr(5));
  const auto sides = hurdles().front();
  std::vector<EnemyMovementController*> hunters;
  // The size before each push picks the side, so the first, third and fifth start on one side and
  // the other two opposite.
  for (const char* kind : {"Enemies/Walker", "Enemies/Runner", "Enemies/Wolf", "Enemies/Boar", "cargo/Runner"})
    hunters.push_back(&send(kind, sides[hunters.size() % 2]));
  for (const int side : {0, 1, 0}) {
    hero().movementController->TeleportTo(sides[side]);
    for (EnemyMovementController* legs : hunters) legs->HeroSpotted();
    for (double until = time().now() + 6; time().now() < until; frame()) {
      for (EnemyMovementController* legs : hunters) {
        // Only those in mid-leap are disturbed, each with a chance of 3 in 100 per frame.
        if (!legs->isInJump() || !dice().happens(0.03f)) continue;
        const int what = dice().whole(0, 2);
        if (what == 0) legs->ChangeState(State::Idle);
        if (what == 1) legs->animator->setTrigger("Attack1Trigger");
        if (what == 2) legs->animator->setTrigger("SpecialAttack1Trigger");
      }
    }
    // The disturbances have stopped by now, so a hunter who is still far off after this is stuck.
    for (EnemyMovementController* legs : hunters) {
      EXPECT_TRUE(happensWithin(10, [&] { return distance(legs->object().position(), place()) < 3; }))
          << legs->object().name() << " stays at " << legs->object().position().x << ", "
          << legs->object().position().z;
    }
  }
}

INSTANTIATE_TEST_SUITE_P(Places, LeapsTest,
                         testing::Values("Event_AidFromAbove", "LevelJungleEasy", "Taun_City", "Second_Isle_Ghost_town",
                                         "Far_forest"));

}  // namespace
