/*
 * Checks that energy grows by one in 72 seconds up to 100, whether the game runs, is closed or the
 * device sleeps. The wall clock can be moved apart from the frames, which is how closing and
 * sleeping are played.
 */
#include "game/core/energy_generator_behaviour.h"
#include "game/core/event_manager.h"
#include "game/core/game_manager.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/share_manager.h"
#include "tests/game_test.h"

namespace {

class EnergyGeneratorTest : public GameTest {
 protected:
  EnergyGeneratorTest() { begin(); }

  // Also called after a restart, when the objects have to be built again. The frame lets them
  // start.
  void begin() {
    createObject("GameManager").add<GameManager>();
    createObject("ShareManager").add<ShareManager>();
    createObject("Energy").add<EnergyGeneratorBehaviour>();
    frame();
  }

  // The game is closed for a while and started again.
  void closeFor(int seconds) {
    // Saved before the clock moves, so that the gap lies after the stored moment.
    PlayerPrefsExtend::Save();
    run().clock.setWall(run().clock.wall() + std::chrono::seconds(seconds));
    restart();
    begin();
  }

  float energy() const { return GameManager::Instance->Energy(); }
};

TEST_F(EnergyGeneratorTest, ClosedGameIsCreditedToTheSecond) {
  GameManager::Instance->SetEnergy(20);
  closeFor(3600);
  // 3600 / 72 is 50, added to 20.
  EXPECT_NEAR(energy(), 70, 0.01);
  GameManager::Instance->SetEnergy(20);
  closeFor(100);
  // 100 / 72 is 1.3889: the fraction is kept.
  EXPECT_NEAR(energy(), 21.3889, 0.01);
  // Three hours would bring 150, but it stops at 100.
  closeFor(3 * 3600);
  EXPECT_EQ(energy(), 100);
}

TEST_F(EnergyGeneratorTest, GrowsByOneEvery72SecondsFromTheMomentItIsSpent) {
  // These 50 seconds must not count towards the next point, or it would come before the 71 are
  // over.
  advance(50);
  GameManager::Instance->SetEnergy(90);
  advance(71);
  EXPECT_EQ(energy(), 90);
  advance(2);
  EXPECT_NEAR(energy(), 91, 0.02);
  EXPECT_GT(EnergyGeneratorBehaviour::Instance->TimeNextEnergy, GameManager::CurrentDate());
  // A slowed game does not slow it.
  time().setScale(0.01f);
  GameManager::Instance->SetEnergy(50);
  run().clock.setWall(run().clock.wall());
  advance(72);
  EXPECT_GT(energy(), 50);
}

TEST_F(EnergyGeneratorTest, SleepOfTheDeviceIsCreditedAsItWakes) {
  GameManager::Instance->SetEnergy(20);
  advance(10);
  run().clock.setWall(run().clock.wall() + std::chrono::hours(1));
  advance(2);
  // The 12 seconds of frames add about 0.17 to the 50 of the hour, hence the wider tolerance.
  EXPECT_NEAR(energy(), 70, 0.2);
}

TEST_F(EnergyGeneratorTest, SecondGeneratorCreditsNothing) {
  GameManager::Instance->SetEnergy(10);
  createObject("Later").add<EnergyGeneratorBehaviour>();
  frame();
  EXPECT_EQ(findEvery<EnergyGeneratorBehaviour>().size(), 1u);
  EXPECT_EQ(energy(), 10);
}

}  // namespace
