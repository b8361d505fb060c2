/*
 * Lets tornadoes loose on the hero and on the home, and measures the harm in health and in
 * building durability. Each tornado is held through a Ref, which turns false once the object is
 * gone. The agent is steered by hand where the place matters.
 */
#include "game/environment/tornado.h"

#include "engine/navigation/agent.h"
#include "game/building/building_item_controller.h"
#include "game/building/model/building_item.h"
#include "game/characters/base_character_controller.h"
#include "tests/location_test.h"

namespace {

using TornadoTest = LocationTest;

TEST_F(TornadoTest, ItHurtsOnceASecondWhoeverIsInsideAndLeavesInItsLastMinute) {
  beginWith();
  auto& hero = *findObject("Hero")->find<BaseCharacterController>();
  const Ref<TornadoController> tornado = place<TornadoController>("environment/effects/Tornado");
  // With 1.25 minutes to live, the last minute starts after 15 seconds: the tornado is still there
  // after 2.5 and 12 of them and gone 15 later.
  tornado->lifeTime = 1.25f;
  frame();
  auto& agent = *tornado->object().find<Agent>();
  agent.speed = 0;
  agent.warp(hero.object().position());
  const float before = GameManager::Instance->HP();
  advance(2.5);
  EXPECT_NEAR(GameManager::Instance->HP(), before - 20, 1);

  agent.warp({-14, 0, 14});
  advance(12);
  EXPECT_NEAR(GameManager::Instance->HP(), before - 20, 1);
  ASSERT_TRUE(tornado);
  agent.speed = 5;
  advance(15);
  EXPECT_FALSE(tornado);
}

float strengthOfHome() {
  float sum = 0;
  for (const auto* built : findEvery<BuildingItemController>()) sum += built->buildingItem->durability;
  return sum;
}

TEST_F(TornadoTest, MostOfThemReachTheHutAtHome) {
  begin("Home");
  int count = 0;
  for (int seed = 1; seed <= 6; ++seed) {
    dice() = Random(seed);
    // Taken anew for each seed, since earlier tornadoes may have left harm.
    const float before = strengthOfHome();
    const Ref<TornadoController> tornado = place<TornadoController>("environment/effects/Tornado");
    for (int frames = 0; tornado && frames < 600; ++frames) run().frame(0.5);
    // One left over after 600 frames would otherwise do harm in the next seed's turn.
    if (tornado) destroy(&tornado->object().root());
    count += strengthOfHome() < before;
  }
  EXPECT_GE(count, 4);
}

TEST_F(TornadoTest, WithTooFewPointsItEndsQuietly) {
  beginWith();
  const Ref<TornadoMovement> tornado = place<TornadoMovement>("environment/effects/Tornado");
  tornado->tornadoPoints.resize(2);
  advance(0.1);
  EXPECT_FALSE(tornado);
}

}  // namespace
