/*
 * Checks that the game's own numbers and the item stats stay equal in both directions, and that
 * hunger, thirst, rays, boosts and healing act on them. live() sets up the managers and a survivor
 * with Vitals and HPManager, and a Sufferer takes the hero's place to add up the damage. Tests
 * that span sessions call restart() and then live() again.
 */
#include "game/inventory/survivor/vitals.h"

#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/event_manager.h"
#include "game/core/game_manager.h"
#include "game/inventory/survivor/hp_manager.h"
#include "game/inventory/survivor/known_stats.h"
#include "tests/game/inventory/survivor.h"

namespace {

// Counts what hurts him.
class Sufferer : public PlayerMainCharacterController {
 public:
  int TakeDamage(int damage, DamageType, bool, bool, float) override { return taken += damage; }
  void onCreate() override {
    // Registers itself as the hero, so damage meant for him lands in taken. It is then disabled,
    // and the base class's onCreate isn't called.
    Instance = this;
    setEnabled(false);
  }

  int taken = 0;
};

REGISTER(Sufferer)

// No window anywhere.
class VitalsTest : public SurvivorTest, protected KnownStats {
 protected:
  VitalsTest() { live(); }

  void live() {
    Object& game = createObject("GameManager");
    game.add<EventManager>();
    game.add<GameManager>();
    // The base constructor has built him the first time. After restart() the reference is empty,
    // and he has to be there before the components go onto him.
    if (!player) begin();
    player->object().add<Vitals>();
    player->object().add<HPManager>();
    hero = &createObject("Hero").add<Sufferer>();
    frame();
  }

  Ref<Sufferer> hero;
};

TEST_F(VitalsTest, TheGamesNumbersAndTheStatsOfItemsStayTheSame) {
  GameManager& game = *GameManager::Instance;
  game.SaveHunger(40, true);
  EXPECT_EQ(statHunger.value(), 40);
  statHunger.change(25);
  EXPECT_EQ(game.hunger(), 65);
  statEnergy.change(-30);
  EXPECT_EQ(game.Energy(), 70);
  game.SaveHP(55, true);
  EXPECT_EQ(statHP.value(), 55);
  EXPECT_EQ(hero->taken, 0);
}

TEST_F(VitalsTest, HungerThirstAndRaysHurt) {
  struct Case {
    const char* what;
    float hunger, water;
    KnownStat stat;
    float by;
    int damage;
  };
  // With both at zero, a drop in hunger hurts for the two of them and a drop in water for neither,
  // so the same need isn't paid twice. Damage from rays is cut to whole points, 12.9 to 12, and
  // falling radiation costs nothing.
  const Case cases[] = {
      {"hunger alone", 0, 50, statHunger, -1, 1},      {"hunger and thirst", 0, 0, statHunger, -1, 2},
      {"thirst alone", 50, 0, statWater, -1, 1},       {"thirst beside hunger", 0, 0, statWater, -1, 0},
      {"more rays", 50, 50, statRadiation, 12.9f, 12}, {"fewer rays", 50, 50, statRadiation, -5, 0}};
  for (const Case& one : cases) {
    SCOPED_TRACE(one.what);
    GameManager::Instance->SaveHunger(one.hunger, true);
    GameManager::Instance->SaveWater(one.water, true);
    hero->taken = 0;
    one.stat.change(one.by);
    EXPECT_EQ(hero->taken, one.damage);
  }
  // The stat keeps the fraction that the damage dropped: 12.9 - 5 = 7.9.
  EXPECT_NEAR(GameManager::Instance->radiation(), 7.9f, 0.001f);
  EXPECT_EQ(GameManager::Instance->hunger(), 50);
}

TEST_F(VitalsTest, ABoostRunsOnWhileTheGameIsClosedAndEndsInTime) {
  const auto strength = [] { return statSpeedAccelerator.value(); };
  // The time is set before the strength changes. The saved date counts whole seconds, so 90.7
  // becomes 90.
  Boost::of(Boost::Speed).secondsLeft = 90.7f;
  statSpeedAccelerator.change(30);
  EXPECT_EQ(GameManager::Instance->speedAccelerator, 30);
  EXPECT_EQ(GameManager::Instance->speedAcceleratorDate, GameManager::CurrentDate() + 90);

  restart();
  // Only the wall clock moves while the game is closed. Of the 90 seconds 80 are gone, which
  // leaves about 10, and the 11 seconds played below outlast them.
  run().clock.setWall(run().clock.wall() + std::chrono::seconds(80));
  live();
  EXPECT_EQ(strength(), 30);
  EXPECT_NEAR(Boost::of(Boost::Speed).secondsLeft, 10, 1);
  advance(11);
  EXPECT_EQ(strength(), 0);
  EXPECT_EQ(GameManager::Instance->speedAccelerator, 0);
  EXPECT_EQ(GameManager::Instance->speedAcceleratorIcon, -1);
}

TEST_F(VitalsTest, MedicineIsPaidOnceHoweverOftenTheGameEndsMeanwhile) {
  GameManager::Instance->SaveHP(10, true);
  HPManager::Instance->StartHealthRegenerator(23, 15, 10);
  // Six sessions of 3.5 seconds, each broken by a pause and a restart. The 15 points must arrive
  // exactly once, 10 + 15 = 25, with none lost or repeated at a break.
  for (int session = 0; session < 6; ++session) {
    advance(3.5);
    run().pause(true);
    run().pause(false);
    restart();
    live();
  }
  EXPECT_FLOAT_EQ(GameManager::Instance->HP(), 25);
  EXPECT_FLOAT_EQ(statHP.value(), 25);
}

TEST_F(VitalsTest, ThePerkThatIsLearnedInPlayAddsExperience) {
  // A perk of 50 turns 10 points into 10 * 1.5 = 15.
  zaderadePerk_ExperienceBoost.change(50);
  GameManager::Instance->AddExperience(10);
  EXPECT_EQ(GameManager::Instance->Experience(), 15);
}

}  // namespace
