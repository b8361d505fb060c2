/*
 * Checks how an area changes a stat of whoever stays inside it, and how perks stretch the time
 * between two changes. The fixture gives the player a body and a collider, and area() builds a
 * trigger around the origin that takes one point per interval.
 */
#include "game/inventory/survivor/area_stat_affector.h"

#include <gmock/gmock.h>

#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "tests/game/inventory/survivor.h"

namespace {

class AreaStatAffectorTest : public SurvivorTest {
 protected:
  AreaStatAffectorTest() {
    player->object().add<Body>().isKinematic = true;
    player->object().add<SphereCollider>();
  }

  AreaStatAffector& area(const std::string& stat, float interval) {
    Object& object = createObject("Area");
    object.setActive(false);
    object.add<SphereCollider>().isArea = true;
    auto& affector = object.add<AreaStatAffector>();
    affector.stat = ItemManager::database()->stat(stat);
    // With changes on entering and leaving switched off, only the time spent inside counts.
    affector.changeOnEnter = affector.changeOnExit = false;
    affector.onStayChangeInterval = interval;
    affector.onStayChangeAmount = -1;
    object.setActive(true);
    return affector;
  }

  void perk(const std::string& name, float percent) {
    player->stats().Get(ItemManager::database()->stat(name))->SetCurrentValueRaw(percent, true);
  }
};

TEST_F(AreaStatAffectorTest, FireBurnsAsLongAsOneStandsInIt) {
  AreaStatAffector& fire = area("HP", 1);
  // Three whole intervals fit into 3.5 seconds, so three points are gone. After the way back, 1.5
  // seconds hold just one.
  advance(3.5);
  EXPECT_EQ(player->valueOf("HP"), 97);
  fire.object().setPosition({50, 0, 0});
  advance(3);
  EXPECT_EQ(player->valueOf("HP"), 97);
  fire.object().setPosition({});
  advance(1.5);
  EXPECT_EQ(player->valueOf("HP"), 96);
}

TEST_F(AreaStatAffectorTest, PerksMakeHungerSlowerAndMoreSoAtHome) {
  AreaStatAffector& hunger = area("Hunger", 60);
  frame();
  perk("zaderadePerk_HungerFrequencyReduction", 10);
  perk("zaderadePerk_HomeHungerReduction", 20);
  perk("zaderadePerk_HungerReduction", 50);  // only means thirst
  EXPECT_FLOAT_EQ(hunger.onStayChangeInterval, 66);
  content("scenes/Home.json", "[]");
  // Both must outlive the load, or there would be no interval left to compare.
  keepAcrossScenes(hunger.object());
  keepAcrossScenes(player->object());
  scenes().load("Home");
  for (int wait = 0; wait < 10; ++wait) frame();
  // The percentages add up before they apply: 60 * (1 + 0.10 + 0.20) = 78.
  EXPECT_FLOAT_EQ(hunger.onStayChangeInterval, 78);
}

}  // namespace
