#include "game/inventory/windows/inventory_window.h"

#include "game/characters/hero/player_main_character_controller.h"
#include "tests/game/inventory/bag_test.h"

namespace {

// Counts what hurts him.
class Hero : public PlayerMainCharacterController {
 public:
  int TakeDamage(int damage, DamageType, bool, bool, float) override { return taken += damage; }
  void onCreate() override { Instance = this; }

  int taken = 0;
};

REGISTER(Hero)

class InventoryWindowTest : public BagTest {
 protected:
  Hero& hero = createObject("Hero").add<Hero>();

  void change(const Framework::Inventory::StatDefinition* stat, float by) {
    window->statOfPlayer(stat)->ChangeCurrentValueRaw(by, true);
  }
};

TEST_F(InventoryWindowTest, TheGamesNumbersAndTheStatsOfItemsStayTheSame) {
  GameManager& game = *GameManager::Instance;
  game.SaveHunger(40, true);
  EXPECT_EQ(window->statOfPlayer(window->statHunger)->currentValue(), 40);
  change(window->statHunger, 25);
  EXPECT_EQ(game.hunger(), 65);
  change(window->statEnergy, -30);
  EXPECT_EQ(game.Energy(), 70);
  game.SaveHP(55, true);
  EXPECT_EQ(window->statOfPlayer(window->statHP)->currentValue(), 55);
  EXPECT_EQ(hero.taken, 0);
}

TEST_F(InventoryWindowTest, HungerThirstAndRaysHurt) {
  struct Case {
    const char* what;
    float hunger, water;
    Framework::Inventory::StatDefinition* stat;
    float by;
    int damage;
  };
  const Case cases[] = {
      {"hunger alone", 0, 50, window->statHunger, -1, 1},      {"hunger and thirst", 0, 0, window->statHunger, -1, 2},
      {"thirst alone", 50, 0, window->statWater, -1, 1},       {"thirst beside hunger", 0, 0, window->statWater, -1, 0},
      {"more rays", 50, 50, window->statRadiation, 12.9f, 12}, {"fewer rays", 50, 50, window->statRadiation, -5, 0}};
  for (const Case& one : cases) {
    SCOPED_TRACE(one.what);
    GameManager::Instance->SaveHunger(one.hunger, true);
    GameManager::Instance->SaveWater(one.water, true);
    hero.taken = 0;
    change(one.stat, one.by);
    EXPECT_EQ(hero.taken, one.damage);
  }
  EXPECT_NEAR(GameManager::Instance->radiation(), 7.9f, 0.001f);
  EXPECT_EQ(GameManager::Instance->hunger(), 50);
}

TEST_F(InventoryWindowTest, ABoostRunsOnWhileTheGameIsClosedAndEndsInTime) {
  const auto strength = [this] { return window->statOfPlayer(window->statSpeedAccelerator)->currentValue(); };
  window->speedAcceleratorTotalTime = 90.7f;
  change(window->statSpeedAccelerator, 30);
  EXPECT_EQ(GameManager::Instance->speedAccelerator, 30);
  EXPECT_EQ(GameManager::Instance->speedAcceleratorDate, GameManager::CurrentDate() + 90);

  restart();
  run().clock.setWall(run().clock.wall() + std::chrono::seconds(80));
  begin();
  window->RestartTinctureTimers();
  EXPECT_EQ(strength(), 30);
  EXPECT_NEAR(window->speedAcceleratorTotalTime, 10, 1);
  advance(11);
  EXPECT_EQ(strength(), 0);
  EXPECT_EQ(GameManager::Instance->speedAccelerator, 0);
  EXPECT_EQ(GameManager::Instance->speedAcceleratorIcon, -1);
}

TEST_F(InventoryWindowTest, OpensWithinAFrame) {
  const auto start = std::chrono::steady_clock::now();
  windowNamed("Character").Show();
  windowNamed("Inventory").Show();
  frame();
  EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(50));
}

}  // namespace
