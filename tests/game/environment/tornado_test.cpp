#include "game/environment/tornado.h"

#include "engine/navigation/agent.h"
#include "game/characters/base_character_controller.h"
#include "tests/location_test.h"

namespace {

using TornadoTest = LocationTest;

TEST_F(TornadoTest, ItHurtsOnceASecondWhoeverIsInsideAndLeavesInItsLastMinute) {
  beginWith();
  auto& hero = *findObject("Hero")->find<BaseCharacterController>();
  const Ref<TornadoController> tornado = place<TornadoController>("environment/effects/Tornado");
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

TEST_F(TornadoTest, WithTooFewPointsItEndsQuietly) {
  beginWith();
  const Ref<TornadoMovement> tornado = place<TornadoMovement>("environment/effects/Tornado");
  tornado->tornadoPoints.resize(2);
  advance(0.1);
  EXPECT_FALSE(tornado);
}

}  // namespace
