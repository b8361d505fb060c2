/*
 * Follows a horde from its countdown through the siege to its departure, and checks what the
 * hero's death or a restart does to it. The countdown runs on the wall clock, so tests jump close
 * to the end with `later` and let the last seconds play with `advance`. `takeUp` starts a
 * countdown, while `arrive` brings the horde without one.
 */
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/resurrection.h"
#include "game/events/horde/wave_zombie.h"
#include "game/events/horde/zombie_wave_control.h"
#include "game/global_map/classic/threats.h"
#include "tests/game/raiders/raiders_test.h"

namespace {

class HordeTest : public ThreatenedHomeTest {
 protected:
  // Looked up anew at each call, so it can be used after a change of scene; the scene must have
  // one, since the result is dereferenced.
  static ZombieWaveControl& horde() { return *findFirst<ZombieWaveControl>(); }
  static bool isThere() { return horde().state == ZombieWaveControl::StateOfWave::Began; }

  // Nobody notices him there.
  static void hide() {
    PlayerMainCharacterController::Instance->InTransit = true;
    PlayerMainCharacterController::Instance->MovementController()->TeleportTo({24, 0, 24});
  }
};

TEST_F(HordeTest, ItComesWhenItsDayIsOverBeatsOnWhatStandsAndIsGoneForADay) {
  plan("Floor", {8, 14});
  planWallsRound({8, 14}, "Wall");
  raise();
  hide();
  Classic::Horde::takeUp();
  // Five seconds are left. Two seconds of play leave three, so nobody is there yet; five more take
  // it past the end.
  later(kSecondsInDay - 5);
  advance(2);
  EXPECT_FALSE(isThere());
  advance(5);
  ASSERT_EQ(horde().spawnedEnemies.size(), 18u);

  for (int second = 0; second < 150 && isThere(); ++second) advance(1);
  EXPECT_FALSE(isThere());
  EXPECT_TRUE(std::ranges::any_of(base().GetAllBuildingItems(), [](const auto& piece) { return piece->isRuined(); }));
  // The next day is counted from when the horde leaves, not from when it came.
  EXPECT_NEAR(*Classic::Horde::secondsLeft(), kSecondsInDay, 2);
  go("Home");
  advance(2);
  EXPECT_FALSE(isThere());
}

TEST_F(HordeTest, ItDoesNotRunUpAndDownAFenceForEver) {
  using enum Cell::Positions;
  // The fence follows the outermost cells, which run from 1 to these.
  const int lastI = BuildingAssistant::Instance->maxI, lastJ = BuildingAssistant::Instance->maxJ;
  for (int wave = 0; wave < 4; ++wave) {
    // Each wave meets a whole fence, whatever the last one has broken.
    base().ClearCollection();
    for (int i = 1; i <= lastI; ++i) plan("Fence", {i, 1, Bottom}), plan("Fence", {i, lastJ, Top});
    for (int j = 1; j <= lastJ; ++j) plan("Fence", {1, j, Left}), plan("Fence", {lastI, j, Right});
    for (int i = 5; i <= 15; ++i) plan("Floor", {i, 12});  // whoever has broken in can't get up there
    raise();
    hide();
    Classic::Horde::arrive();
    advance(2);
    ASSERT_TRUE(isThere());
    for (int second = 0; second < 240 && isThere(); ++second) advance(1);
    ASSERT_FALSE(isThere()) << "wave " << wave;
  }
}

TEST_F(HordeTest, OneThatHasArrivedWaitsForHimUntilItHasKilledHim) {
  Classic::Horde::arrive();
  advance(2);
  ASSERT_TRUE(isThere());
  go("MapScene");
  go("Home");
  advance(2);
  ASSERT_TRUE(isThere());

  auto& hero = *PlayerMainCharacterController::Instance;
  // This test doesn't call `hide`, so he can be hurt, and he is put right beside the first of
  // them.
  hero.MovementController()->TeleportTo(horde().spawnedEnemies.front()->position());
  for (int second = 0; second < 60 && !hero.isDead(); ++second) advance(1);
  frame();
  EXPECT_TRUE(hero.isDead());
  EXPECT_FALSE(Classic::Horde::isAtHome());
}

TEST_F(HordeTest, WhoeverWakesAtHomeAfterHisDeathHasItsLastHourToArmHimself) {
  const auto isHeldOffFrom = [this](const char* horde) {
    SCOPED_TRACE(horde);
    go("LevelJungleEasy");
    PlayerMainCharacterController::Instance->TakeDamage(10'000, DamageType::Hit, false, false, 0);
    advance(2);
    Resurrection::wakeAtHome();
    arrive();
    advance(60);
    EXPECT_FALSE(isThere());
    // Of 3600 seconds 60 have been played, so about 3540 remain, well within the margin. A missing
    // countdown counts as 0 and fails.
    EXPECT_NEAR(Classic::Horde::secondsLeft().value_or(0), kSecondsInHour, 100);
  };
  Classic::Horde::takeUp();
  later(kSecondsInDay - 30);
  isHeldOffFrom("on its last steps");
  // About an hour was left after the first case, so three days put the arrival far in the past.
  later(3 * kSecondsInDay);
  isHeldOffFrom("overdue");
  Classic::Horde::arrive();
  isHeldOffFrom("there");

  go("LevelJungleEasy");
  Classic::Horde::arrive();
  PlayerMainCharacterController::Instance->TakeDamage(10'000, DamageType::Hit, false, false, 0);
  advance(2);
  // Here he does not wake through Resurrection: the game restarts while he lies dead, and the same
  // hour must be granted.
  restart();
  begin("Home");
  advance(60);
  EXPECT_NEAR(Classic::Horde::secondsLeft().value_or(0), kSecondsInHour, 100) << "he has quit over his own body";
}

TEST_F(HordeTest, ABloaterBurstsOnWhoeverStandsInHisRingByThen) {
  const auto bring = [](const char* kind, Vector3 place) -> EnemyCharacterController& {
    return *instantiate(*loadTemplate(std::string("raiders/horde/") + kind), place, {})
                .find<EnemyCharacterController>();
  };
  auto &bloater = bring("Bloater", {0, 0, 0}), &leaving = bring("Walker", {1, 0, 0}),
       &coming = bring("Walker", {8, 0, 0});
  advance(0.2);
  bloater.Die();
  advance(0.5);
  // The two change places between death and burst: one goes from 1 to 8 away, the other from 8 to
  // 2. The second alone loses 30, so the ring is measured at the burst.
  leaving.MovementController()->TeleportTo({0, 0, 8});
  coming.MovementController()->TeleportTo({2, 0, 0});
  advance(1);
  EXPECT_EQ(leaving.Health, leaving.StartHealth);
  EXPECT_EQ(coming.Health, coming.StartHealth - 30);
}

}  // namespace
