/*
 * Lets raiders attack the home and checks that the fight can be ended and that walls do not keep
 * them out. The attack is spawned straight from its template, and the hero is kept unhurt
 * meanwhile, so a test fails by its time limit and not by his death.
 */
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/events/raider_event/raid_leader.h"
#include "game/locations/location_manager.h"
#include "game/locations/location_spawn_settings.h"
#include "game/locations/spawners/extra_enemies.h"
#include "tests/game/raiders/raiders_test.h"

namespace {

constexpr float kHeightOfFloor = 0.5f;
constexpr float kArmsLength = 1.6f;

// Cheated raiders come while he is at home. Nothing hurts him here.
class AttackAtHomeTest : public ThreatenedHomeTest {
 protected:
  AttackAtHomeTest() { hero().InTransit = true; }

  static PlayerMainCharacterController& hero() { return *PlayerMainCharacterController::Instance; }

  static void attack() {
    LocationManager::Instance->GenerateDynamicObjects(
        loadTemplate("raiders/HomeAttack")->find<LocationSpawnSettings>());
  }

  // He stands in the middle of three by three cells.
  void shutHimInto(const char* wall) {
    using enum Cell::Positions;
    base().ClearCollection();
    // The middle floor is planned apart from the loop because its record gives the spot to stand
    // on; the loop leaves that cell out.
    const auto middle = plan("Floor", {12, 12});
    for (int i = 11; i <= 13; ++i) {
      for (int j = 11; j <= 13; ++j) {
        if (i != 12 || j != 12) plan("Floor", {i, j});
      }
      // Three passes over four sides give twelve pieces, a closed ring.
      plan(wall, {i, 11, Bottom});
      plan(wall, {i, 13, Top});
      plan(wall, {11, i, Left});
      plan(wall, {13, i, Right});
    }
    raise();
    // The piece has an object to stand on after `raise`, so this can't move up.
    const Vector3 spot = BuildingAssistant::Instance->recordOf(*middle)->buildingItemGO->position();
    ASSERT_TRUE(hero().movementController->TeleportTo(spot + kUp * kHeightOfFloor));
  }
};

TEST_F(AttackAtHomeTest, EndsForWhoeverHoldsTheButton) {
  attack();
  advance(1);
  ASSERT_TRUE(findFirst<RaidLeader>());
  EXPECT_TRUE(happensWithin(120, [] {
    // The condition also acts: he strikes whenever it is asked.
    hero().Attack();
    return !findFirst<RaidLeader>();
  }));
}

TEST_F(AttackAtHomeTest, ReachesHimBehindDoorsAndWalls) {
  for (const char* wall : {"Wall", "Door"}) {
    shutHimInto(wall);
    attack();
    EXPECT_TRUE(happensWithin(60, [] {
      return std::ranges::any_of(findEvery<HomesEnemyAggressiveHelper>(), [](const Component* man) {
        return distance(man->object().position(), hero().object().position()) < kArmsLength;
      });
    })) << wall;
    // Men left from the first round would pass the second at once. The list is copied because
    // destroying a child changes the one being walked.
    for (Object* enemy : std::vector(GameManager::GetParentOfTag("Enemy")->children())) destroyNow(enemy);
  }
}

}  // namespace
