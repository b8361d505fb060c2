/*
 * Measures what traps do to the survivor, and in one case to enemies, by putting someone into an
 * area for a set time and comparing health before and after. area builds a zone from a piece of
 * JSON, and harmIn moves the hero, waits, returns the loss and restores his health. Since each
 * measurement ends with full health, several can follow one another in a test.
 */
#include "engine/physics/collider.h"
#include "game/world/traps/lazers.h"
#include "game/world/traps/trap_mechanisms.h"
#include "tests/game/world/world_test.h"

namespace {

class TrapsTest : public WorldTest {
 protected:
  static constexpr Vector3 kInside{6, 0, 0};

  // An area with these components, six metres from the survivor.
  Object& area(const std::string& components) {
    // The counter gives each template its own name, so a later zone does not overwrite the file of
    // an earlier one.
    const std::string name = fmt::format("Area{}", ++areas_);
    // The components are pasted in behind the collider, so callers pass bare members without the
    // outer braces.
    content("templates/" + name + ".json",
            R"({ "BoxCollider": { "isArea": true, "size": [3, 2, 3], "centre": [0, 1, 0] }, )" + components + "}");
    return instantiate(*loadTemplate(name), kInside, {});
  }

  int harmIn(double seconds, Vector3 spot = kInside) {
    const int before = hero().Health;
    hero().navAgent->warp(spot);
    advance(seconds);
    const int harm = before - hero().Health;
    // The loss is worked out before health goes back to 100. He stays on the spot, though, until
    // something moves him.
    GameManager::Instance->SaveHP(100, true);
    return harm;
  }

 private:
  int areas_ = 0;
};

TEST_F(TrapsTest, EachHazardHurtsAtItsOwnPaceAndOnlyWhileHeIsInside) {
  beginWith();
  // Plain TrapDamage fits blows of 10 at 0, 1 and 2 seconds, which makes 30. With the fire off
  // after 1.5 seconds the third is missing, which leaves 20.
  const std::pair<const char*, int> inTwoAndAHalfSeconds[] = {
      {R"("TrapDamage": { "DamagePlayer": true })", 30},
      {R"("TrapDamage": { "DamagePlayer": true, "RepitingDamage": false })", 0},
      {R"("TrapDamage": { "DamageEnemy": true })", 0},
      {R"("TrapDamage": { "DamagePlayer": true }, "FireTrapController": { "tTrapEnabled": 1.5, "tTrapDisabled": 5 })",
       20},
      {R"("ElectricDamage": { "hitDamageFrequency": 2 })", 12},
      {R"("SmokeDamage": {})", 18},
      {R"("CarExplodeDamage": {})", 30},
      {R"("OneAndTimeTrapDamage": { "DamagePlayer": true, "PSec": 3 })", 0},
      {R"("OneAndTimeTrapDamage": { "DamagePlayer": true, "PSec": 0.5 })", 10}};
  for (const auto& [hazard, harm] : inTwoAndAHalfSeconds) {
    Object& zone = area(hazard);
    EXPECT_EQ(harmIn(2.5), harm) << hazard;
    EXPECT_EQ(harmIn(2, {}), 0) << hazard;
    destroy(&zone);
    // The frame lets the old zone go before the next one is set up in the same place.
    frame();
  }
}

TEST_F(TrapsTest, ASecondColliderOfHisCountsForNothingAndSneakingSlipsUnderSomeTraps) {
  beginWith();
  Object& hat = createObject("Hat", &hero().object());
  hat.setTag("Player");
  hat.add<SphereCollider>().isArea = true;
  area(R"("tag": "Sit_trap", "TrapDamage": { "DamagePlayer": true })");
  // The same 20 as for a single collider: blows at 0 and 1 second, not doubled by the hat.
  EXPECT_EQ(harmIn(1.5), 20);
  EXPECT_EQ(harmIn(1.5, {}), 0);
  hero().Sneak();
  EXPECT_EQ(harmIn(1.5), 0);
}

TEST_F(TrapsTest, ALivePuddleHurtsNobodyWhoStandsBesideIt) {
  beginWith(R"({ "template": "World/Trap_Electric", "position": [6, 0, 0] })");
  constexpr float kHalfLength = 1.95f, kHalfWidth = 1.65f;  // of the water in its look
  // Eight points round the edge of an oval; at 45 degrees he stands about 1.38 metres along and
  // 1.17 across from the centre.
  for (float heading = 0; heading < 360; heading += 45) {
    const Vector3 way = Rotation::about(kUp, heading).forward();
    EXPECT_EQ(harmIn(1, {6 + way.x * kHalfLength, 0, way.z * kHalfWidth}), 0) << heading;
  }
  EXPECT_GT(harmIn(1, {6, 0, 0}), 0);
}

TEST_F(TrapsTest, DisarmingSparesWhoeverStandsInTheTrap) {
  beginWith(R"({ "template": "World/Trap_Gas", "position": [6, 0, 0] })");
  Texts& heard = overhear({"TrapDisabled"});
  apply(the("Valve"));
  // The valve takes a while to work: the gas still hurts at first, then stops although he has not
  // left.
  EXPECT_GT(harmIn(2.2), 0);
  EXPECT_EQ(harmIn(3), 0);
  EXPECT_EQ(heard, Texts{"TrapDisabled"});
}

TEST_F(TrapsTest, ATrapKillsAllEnemiesInItAtOnce) {
  beginWith();
  area(R"("TrapDamage": { "DamageEnemy": true, "EDamage": 1000, "EDamageDelay": 0.2 })");
  std::vector<Ref<BaseCharacterController>> pack;
  for (const float z : {-0.8f, 0.0f, 0.8f}) {
    pack.emplace_back(
        instantiate(*loadTemplate("Enemies/Walker"), kInside + Vector3{0, 0, z}, {}).find<BaseCharacterController>());
  }
  advance(0.5);
  for (const auto& enemy : pack) EXPECT_TRUE(enemy->isDead());
}

TEST_F(TrapsTest, BeamsStrikeOnceWhenTheyAreLit) {
  beginWith();
  auto& beams = *area(R"("LazerController": {})").find<LazerController>();
  EXPECT_EQ(harmIn(1), 0);
  EXPECT_EQ(harmIn(0.2, {}), 0);
  // Lit while he is outside, the beams do him no harm until he steps in.
  beams.SetLazerShown();
  EXPECT_EQ(harmIn(0.2, {}), 0);
  stepTo(kInside);
  EXPECT_TRUE(hero().isDead());
}

TEST_F(TrapsTest, ABladeTakesItsTimeForEachLegAndGoesOnWhereItWasStopped) {
  beginWith();
  draws({0});
  Object& track = area(R"("children": [{ "name": "A" }, { "name": "B", "position": [0, 0, 8] },
    { "name": "Blade", "RotatingTrapController": { "speed": 4,
      "MovePoints": [{ "Point": "A", "LinkedPointsIndex": [1] }, { "Point": "B", "LinkedPointsIndex": [0] }] } }])");
  auto& blade = *track.findBelow<RotatingTrapController>();
  advance(1);
  blade.SetStopTrap(true);
  advance(3);
  // A leg takes 4 seconds, so 8 metres pass at 2 a second: z is 2 after one second and stays there
  // while stopped. Four more seconds bring it to B and one second back, to 6.
  EXPECT_NEAR(blade.object().position().z, 2, 0.1);
  blade.SetStopTrap(false);
  advance(4);
  EXPECT_NEAR(blade.object().position().z, 6, 0.1);
}

}  // namespace
