/*
 * Plays short scenes with machines, turrets, a plant and a gun tower, and checks what they do to
 * the survivor and what is left of them once he has gone and returned. A test sets up its scene
 * with beginWith, adds things with bring or instantiate, lets game time pass with advance or
 * happensWithin, then compares health, visible parts and quest messages. What still holds after
 * comeBack must have been saved. References taken before a return are not used after it; things
 * are looked up again.
 */
#include "game/characters/devices/breakable_devices.h"
#include "game/characters/devices/shot_turrets.h"
#include "game/characters/devices/signal_jammer.h"
#include "game/characters/devices/spore_plant_controller.h"
#include "game/characters/devices/sweeping_turrets.h"
#include "game/characters/devices/turret_boss.h"
#include "game/core/game_clock.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/world/boxes/box_trigger.h"
#include "tests/game/characters/enemies/enemy_test.h"

namespace {

using DeviceTest = EnemyTest;

TEST_F(DeviceTest, AMachineBreaksOnceAndStaysBroken) {
  beginWith(R"({ "template": "Enemies/FuelDrum", "position": [8, 0, 0] },
               { "template": "Enemies/Transmitter", "position": [-8, 0, 0] },
               { "template": "Enemies/Jammer", "position": [0, 0, 8] })");
  // The barrel is made while the scene runs and is then blown up, so it must be missing after the
  // return, whereas the three machines that the scene itself places must be there again.
  Object& barrel = instantiate(*loadTemplate("Arena/ExplodingBarrel"), {0, 0, -8}, {});
  frame();
  hurt(*barrel.find<BaseCharacterController>(), 100);
  const auto machine = [](const char* name) { return findObject(name)->find<BaseCharacterController>(); };
  const auto kinds = {"FuelDrum", "Transmitter", "Jammer"};
  EXPECT_EQ(listed(), 3u);
  for (const char* name : kinds) hurt(*machine(name), 15);

  comeBack();
  EXPECT_FALSE(findObject("ExplodingBarrel(Clone)"));
  for (const char* name : kinds) {
    // A fresh listener for each machine hears only what follows from here. The first blow takes
    // just the health that is left and the second falls on a wreck, so exactly one death message
    // may come.
    Overhearer quests{"EnemyDead"};
    EXPECT_EQ(machine(name)->Health, machine(name)->StartHealth - 15) << name;
    hurt(*machine(name), machine(name)->Health);
    hurt(*machine(name), 100);
    advance(1.5);
    EXPECT_EQ(std::ranges::count(quests.heard, std::string("EnemyDead:") + name + ":Clean_scene"), 1) << name;
  }

  // The second visit loads what Save wrote from a wreck that had itself been restored: saving it
  // again must neither mend it nor set off its explosion.
  for (int visit = 0; visit < 2; ++visit) {
    comeBack();
    EXPECT_EQ(listed(), 0u);
    for (const char* name : kinds) {
      EXPECT_TRUE(machine(name)->isDead()) << name;
      EXPECT_TRUE(machine(name)->object().descendant("Smoke")->activeInScene()) << name;
      EXPECT_FALSE(machine(name)->object().descendant("Explosion")->active()) << name << " goes up again";
      dynamic_cast<ISaveable*>(machine(name))->Save();
    }
  }
}

TEST_F(DeviceTest, TheSurvivorGetsAtWhatStandsStillFromAnySide) {
  beginWith();
  spareHero();
  wear(ItemName::Weapons_Machete);
  for (const char* kind : {"Turret", "LightTurret", "SporePlant", "FuelDrum", "Jammer", "Transmitter", "TurretBoss"}) {
    auto& thing = bring<BaseCharacterController>(kind, {0, 0, 10});
    if (auto* tower = thing.object().find<TurretBossCharacterController>()) tower->StartBossBattle();
    for (const float side : {-6.0f, 6.0f}) {
      legs().TeleportTo({0, 0, 10 + side});
      // Raised anew for each side, so that the thing outlives the blows and a hit shows as a
      // number below 1000.
      thing.Health = 1000;
      advance(1);
      hero().Auto();
      const bool isStruck = happensWithin(4, [&] { return thing.Health < 1000; });
      EXPECT_EQ(isStruck, !isExplosive(&thing)) << kind << " " << side;
      hero().Auto();
      if (!isStruck) {  // he walks up to no barrel
        // A fifth of 6 puts him 1.2 metres from the middle, at z = 8.8 or 11.2, where Attack alone
        // has to reach it.
        legs().TeleportTo({0, 0, 10 + side / 5});
        advance(0.5);
        hero().Attack();
      }
      EXPECT_TRUE(happensWithin(4, [&] { return thing.Health < 1000; })) << kind << " " << side;
      hero().StopAttack();
      advance(1.5);
    }
    destroyNow(&thing.object());
  }
}

TEST_F(DeviceTest, TheJammerTurnsWhileTheGeneratorRuns) {
  beginWith();
  // The stored number is the moment at which the generator stops, not a length of time. With 5
  // seconds to go, the dish is looked at after 3.5 and after 6.5.
  PlayerPrefsExtend::SetInt("GeneratorTime", currentDate() + 5);
  const Component& dish = *bring<SignalJammerController>("Jammer", {0, 0, 8}).anim;
  advance(3.5);
  EXPECT_TRUE(dish.isEnabled());
  advance(3);
  EXPECT_FALSE(dish.isEnabled());
}

TEST_F(DeviceTest, ASweepingTurretHurtsMoreFromNearAndNotThroughWalls) {
  beginWith(
      R"({ "name": "Wall", "position": [0, 0, 2], "BoxCollider": { "centre": [0, 1, 0], "size": [4, 2, 0.1] } })");
  auto& turret = bring<EnemyTurretController>("Turret", {0, 0, 3});
  turret.HitDamage = 10;
  turret.HitDamageMax = 30;
  turret.ShootRange = 5;
  // Damage falls in steps, not evenly: a straight line from 30 down to 10 over 5 metres would give
  // 28 at 0.5 and 18 at 3, where 30 and 20 are expected. At the very edge of the range the lowest
  // damage still counts.
  for (const auto& [metres, damage] : {std::pair{0.5f, 30}, {3.0f, 20}, {4.9f, 10}, {5.0f, 10}})
    EXPECT_EQ(turret.damageAt(metres), damage) << metres;

  // He is within the range of 5, so only the wall at z = 2 keeps the turret at z = 3 from hurting
  // him.
  advance(2);
  EXPECT_EQ(turret.TotalDealtDamage, 0);
  findObject("Wall")->setActive(false);
  ASSERT_TRUE(happensWithin(2, [&] { return turret.isShooting; }));
  // Long enough for two hits, each worth the 20 that damageAt gives for 3 metres.
  advance(0.7);
  EXPECT_NEAR(turret.TotalDealtDamage, 2 * 20, 2);
}

TEST_F(DeviceTest, ASweepingTurretsSightCanBeLeftBeforeItFires) {
  beginWith();
  legs().TeleportTo({0, 0, -20});
  auto& turret = bring<EnemyTurretController>("Turret", {0, 0, 0}, 0);
  const auto isHurtIn = [&](double seconds) { return happensWithin(seconds, [] { return hero().Health < 100; }); };
  advance(1);
  // Beside its sight he has a second, and whoever walks round it is not caught up with.
  turret.TurretHead->setLocalRotation({});
  // About 32 degrees aside of where the head points, and 4.7 metres away.
  legs().TeleportTo({2.5f, 0, 4});
  EXPECT_FALSE(isHurtIn(1));
  // One full round in 72 steps of 5 degrees and 0.1 seconds, so he circles at 50 degrees a second.
  for (float angle = 35; angle < 395; angle += 5) {
    legs().TeleportTo(Rotation::about(kUp, angle).forward() * 4);
    advance(0.1);
  }
  EXPECT_EQ(hero().Health, 100);
  // Once he stands still he is hit, which proves that the turret was working while he walked.
  EXPECT_TRUE(isHurtIn(3));
}

TEST_F(DeviceTest, FriendlyTurretsShootEnemiesAndSpareTheSurvivor) {
  beginWith();
  for (const char* kind : {"GuardTurret", "DefenceTurret"}) {
    auto& turret = bring<BaseCharacterController>(kind, {0, 0, 2}, 0);
    const int health = hero().Health;
    Enemy& walker = bring("FirstWalker", {0.5f, 0, 6});
    // Held in place, the walker cannot reach the survivor, so a loss of his health would be the
    // turret's doing.
    walker.movementController->IsStopMoving = true;
    EXPECT_TRUE(happensWithin(6, [&] { return walker.isDie; })) << kind;
    EXPECT_EQ(hero().Health, health) << kind;
    destroyNow(&turret.object());
  }

  bring<TurretDefenseController>("DefenceTurret", {0, 0, 20}, 0);
  // Seen from the turret this one stands about 34 degrees aside, while the walkers shot above
  // stood about 7 degrees aside.
  Enemy& aside = bring("Walker", {2, 0, 23});
  advance(1);
  EXPECT_EQ(aside.Health, aside.StartHealth) << "beyond its arc";
}

TEST_F(DeviceTest, PlantAndLightTurretHurtWhoIsNearUntilTheyAreDead) {
  beginWith();
  for (const char* kind : {"SporePlant", "LightTurret"}) {
    SCOPED_TRACE(kind);
    legs().TeleportTo({0, 0, -10});
    auto& thing = bring<BaseCharacterController>(kind, {0, 0, 2});
    int health = hero().Health;
    advance(2);
    EXPECT_EQ(hero().Health, health);
    legs().TeleportTo({});
    EXPECT_TRUE(happensWithin(2, [&] { return hero().Health < health; }));

    hurt(thing, 500);
    EXPECT_EQ(listed(), 0u);
    // Read again after the death, since he was hurt before it; from here on his health may rise
    // but not fall.
    health = hero().Health;
    advance(5);
    EXPECT_GE(hero().Health, health);
  }
}

TEST_F(DeviceTest, EachSwitchDisarmsItsOwnTurret) {
  beginWith(R"({ "name": "Gate", "TurretSwitcherController": {}, "children": [
    { "name": "Turret1_Combat" }, { "name": "Turret2_Combat" }, { "name": "Turret2_Deactivated", "active": false },
    { "name": "SwitcherInteractor1", "active": false }, { "name": "SwitcherInteractor2", "active": false }] })");
  // The first message shows both interactors; the second swaps turret 2 for its deactivated twin
  // and hides interactor 2 again.
  QuestRuntime::sendComposite(nullptr, "GBR_TurnOnSwitches");
  QuestRuntime::sendComposite(nullptr, "Switch2Deactivated_Message");
  const auto shown = [] {
    Texts parts;
    for (const Object* part : findObject("Gate")->children()) {
      if (part->active()) parts.push_back(part->name());
    }
    return parts;
  };
  EXPECT_EQ(shown(), (Texts{"Turret1_Combat", "Turret2_Deactivated", "SwitcherInteractor1"}));
  // The thrown switch is remembered, but the interactor of the other one is hidden until it is
  // turned on again.
  comeBack();
  EXPECT_EQ(shown(), (Texts{"Turret1_Combat", "Turret2_Deactivated"}));
}

TEST_F(DeviceTest, AFuseClearsNoWreckAway) {
  beginWith(R"({ "name": "Gate", "TurretSwitcherController": {}, "children": [
    { "template": "Enemies/Turret", "name": "Turret1_Combat", "position": [0, 0, 8] }, { "name": "Turret1_Deactivated", "active": false }] })");
  // The turret is wrecked before its switch is thrown, so the message must not replace the wreck
  // with the deactivated twin.
  hurt(*findObject("Turret1_Combat")->find<BaseCharacterController>(), 1000);
  QuestRuntime::sendComposite(nullptr, "Switch1Deactivated_Message");
  EXPECT_TRUE(findObject("Turret1_Combat"));
  EXPECT_FALSE(findObject("Turret1_Deactivated"));
}

TEST_F(DeviceTest, TheGunTowerWakesFightsOnAfterAReturnAndStaysDestroyed) {
  // With these weights at zero the tower is left with the attack that marks its target with
  // OneShootArea, which makes the fight predictable.
  beginWith(R"({ "template": "Enemies/TurretBoss", "position": [0, 0, 14], "TurretBossCharacterController":
                 { "NoShootAttackWeight": 0, "GunShootAttackWeight": 0, "TwoShootsAttackWeight": 0,
                   "FourShootsAttackWeight": 0, "LineShootAttackWeight": 0 } })");
  const auto tower = [] { return TurretBossCharacterController::Instance.get(); };
  const auto isMarked = [] { return findObject("OneShootArea") != nullptr; };
  advance(8);
  EXPECT_EQ(listed(), 0u);

  legs().TeleportTo({0, 0, 7});
  ASSERT_TRUE(happensWithin(9, isMarked));
  int health = hero().Health;
  advance(1.2);
  EXPECT_NEAR(health - hero().Health, 35, 1);
  ASSERT_TRUE(happensWithin(8, isMarked));
  health = hero().Health;
  // Four metres aside of the mark, yet only about 8 metres from the tower: leaving the mark is
  // what saves him, not distance.
  legs().TeleportTo({4, 0, 7});
  advance(1.2);
  EXPECT_GE(hero().Health, health) << "he has left the mark";

  // The tower takes four fifths of a blow: 80 of 100.
  EXPECT_EQ(hurt(*tower(), 100), 80);
  comeBack();
  // A return in the middle of the fight gives the tower its full health back but leaves it awake,
  // unlike the untouched one, which was not listed.
  EXPECT_EQ(listed(), 1u);
  EXPECT_EQ(tower()->Health, tower()->StartHealth);
  hurt(*tower(), 1000);
  EXPECT_TRUE(tower()->Loot->active());
  comeBack();
  EXPECT_EQ(listed(), 0u);
  EXPECT_FALSE(tower()->Loot->find<Framework::Inventory::BoxTrigger>()->items().empty());
  EXPECT_FALSE(happensWithin(8, isMarked));
}

}  // namespace
