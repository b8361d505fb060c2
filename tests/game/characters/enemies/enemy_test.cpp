/*
 * Checks how enemies notice, reach, hurt and outlive the survivor, and what their deaths leave
 * behind in loot, quest messages and saves. A test starts a scene with beginWith, places enemies
 * with bring, and lets time run until a condition holds or a limit has passed. Blows go through
 * hurt, which returns the damage really dealt, and the effects are read from the enemy, the
 * survivor or an Overhearer that collects messages. comeBack and restart followed by begin test
 * what was saved. Where behaviour depends on chance or cooldowns, tests set those fields
 * themselves or count over many tries.
 */
#include "tests/game/characters/enemies/enemy_test.h"

#include <set>

#include "engine/animation/animator.h"
#include "engine/core/calendar.h"
#include "engine/looks/model.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "engine/physics/body.h"
#include "game/characters/enemies/dismember_enemy_controller.h"
#include "game/characters/enemies/enemy_looks.h"
#include "game/characters/enemies/event_bosses.h"
#include "game/characters/enemies/fauna_character_controller.h"
#include "game/characters/enemies/shooting_enemy.h"
#include "game/characters/enemies/special_enemies.h"
#include "game/characters/special_attack.h"
#include "game/core/interaction/interaction_object.h"
#include "game/locations/location_exit.h"
#include "game/world/boxes/box_trigger.h"

namespace {

// The collider stops blows and the obstacle makes paths lead round it. Both have the same size, so
// what cannot be struck through cannot be walked through either.
constexpr const char* kWall =
    R"({ "name": "Wall", "position": [0, 0, 0.6], "BoxCollider": { "centre": [0, 1, 0], "size": [4, 2, 0.1] },
         "NavigationObstacle": { "size": [4, 2, 0.1] } })";

TEST_F(EnemyTest, EveryKindComesHurtsFallsAndCanBeSearched) {
  beginWith();
  spareHero();
  for (const char* kind :
       {"Walker", "Shambler", "Worker", "Soldier", "Runner", "Bloater", "Spitter", "Giant", "Butcher", "Wolf", "Boar",
        "Crawler", "Raider", "RaiderGunman", "Robot", "Survivor", "Turret", "Boss"}) {
    SCOPED_TRACE(kind);
    Enemy& enemy = bring(kind, place() + Vector3{0, 0, 4});
    enemy.boxTrigger->AddItem(1, 1, 0);
    if (auto* heavy = enemy.object().find<SlamAttack>()) heavy->SkillCooldown = 99;  // only common blows are counted
    // A level counts for 100000 points, so rising a level shows as a gain even if the points
    // themselves start again: level 2 with 90 gives 200090, level 3 with 10 gives 300010.
    const int experience = GameManager::Instance->Experience() + 100000 * GameManager::Instance->LVL();
    EXPECT_TRUE(happensWithin(12, [&] { return enemy.TotalDealtDamage > 0; }));
    EXPECT_FALSE(enemy.LootContainer->active());

    while (!enemy.isDie) hurt(enemy, 500, DamageType::None);
    // Gives the body time to fall and come to rest before its place is measured. Blows of type
    // None ignore armour, and some kinds need more than one.
    advance(2.5);
    EXPECT_EQ(hero().HuntingEnemiesCount, 0);
    EXPECT_EQ(listed(), 0u);
    EXPECT_GT(GameManager::Instance->Experience() + 100000 * GameManager::Instance->LVL(), experience);
    EXPECT_TRUE(enemy.LootContainer->active());
    // Only for those who fall as a ragdoll. The first joint of the skeleton stands for the middle
    // of the body, since the object itself need not lie where the body fell.
    if (const Model* figure = enemy.object().findBelow<Model>(); enemy.ragdollDie) {
      const Vector3 middle = figure->object().toWorld().point(
          figure->jointPlacement(figure->shownLook()->skeleton->joints[0].name).position());
      EXPECT_NEAR(middle.y, 0.4f, 0.45f) << "he lies on the floor";
      EXPECT_LT(distance(middle.atHeight(0), enemy.LootContainer->position()), 0.8f) << "at his loot";
    }
    destroyNow(&enemy.object());
  }
}

TEST_F(EnemyTest, WhatHeNoticesDependsOnWaySightAndPain) {
  // Heading 0 looks away from the survivor, who is at the origin, and 180 looks at him. So the
  // first two cases show that distance decides when he does not sneak: 7 metres is enough from
  // behind, 9 is too far even face to face.
  struct Case {
    const char* what;
    float metres, heading;
    bool sneaking, invisible, isHurt, hunts;
  };
  beginWith();
  for (const Case& one : {Case{"near", 7, 0, false, false, false, true},
                          {"far", 9, 180, false, false, false, false},
                          {"far but hurt", 15, 0, false, false, true, true},
                          {"sneaking behind him", 3, 0, true, false, false, false},
                          {"sneaking before him", 3, 150, true, false, false, true},
                          {"invisible", 2, 180, false, true, false, false}}) {
    legs().isSneaking = one.sneaking;
    Hero::IsInvisibleGenomActive = one.invisible;
    Enemy& enemy = bring("Walker", {0, 0, one.metres}, one.heading);
    if (one.isHurt) hurt(enemy, 1);
    advance(0.3);
    EXPECT_EQ(enemy.movementController->isHunting, one.hunts) << one.what;
    // Spotting him a second time must not count the same hunter twice. As the next case expects 1
    // again, destroying a hunter must also take it off the count.
    enemy.movementController->HeroSpotted();
    EXPECT_EQ(hero().HuntingEnemiesCount, 1) << one.what;
    destroyNow(&enemy.object());
  }
}

TEST_F(EnemyTest, HeDoesNotStrikeThroughAWallButComesRoundIt) {
  beginWith(kWall);
  // The wall stands between them, and at 1.15 metres he would be near enough to strike if it were
  // not there.
  Enemy& enemy = bring("Walker", {0, 0, 1.15f});
  advance(1.5);
  EXPECT_EQ(enemy.TotalDealtDamage, 0);
  EXPECT_TRUE(happensWithin(8, [&] { return enemy.TotalDealtDamage > 0; }));
}

TEST_F(EnemyTest, HeLeapsOverAFenceThatTheSurvivorHasToWalkRound) {
  beginWith(R"({ "name": "Fence", "position": [0, 0, 3], "NavigationObstacle": { "size": [70, 2, 0.4] } },
               { "template": "kit/Hurdle", "position": [0, 0, 3] })");
  Enemy& enemy = bring("Runner", {0, 0, 7});
  NavigationPath way;
  // Searched with the survivor's own areas, the path between the same two points stays incomplete,
  // so the crossing at the hurdle is open to the runner but not to him.
  navigation().findPath(place(), enemy.object().position(), way, hero().navAgent->areas);
  EXPECT_FALSE(way.complete());
  EXPECT_TRUE(happensWithin(3, [&] { return enemy.movementController->isInJump(); }));
  EXPECT_TRUE(happensWithin(7, [&] { return enemy.TotalDealtDamage > 0; }));
}

TEST_F(EnemyTest, AnInterruptedBlowStrikesNoMoreAndDoesNotStopTheNext) {
  beginWith();
  Enemy& enemy = bring("FirstWalker", {0, 0, 1});
  advance(0.2);
  ASSERT_EQ(enemy.animator->state()->tag, "Attack");
  // Breaks the blow off after it has begun but before it lands.
  enemy.animator->play("Idle");
  // At 0.65 seconds in all the broken blow would have landed if its timing still ran on.
  advance(0.45);
  EXPECT_EQ(enemy.TotalDealtDamage, 0);
  advance(0.4);
  // Exactly one HitDamage: the next blow has come, and the broken one was not added late.
  EXPECT_EQ(enemy.TotalDealtDamage, enemy.HitDamage);
}

TEST_F(EnemyTest, AfterTheSurvivorsDeathTheyGoHome) {
  beginWith();
  const std::vector<Vector3> homes{{0, 0, 7}, {0, 0, -7}};
  const std::vector<Enemy*> hunters{&bring("Runner", homes[0]), &bring("Survivor", homes[1], 0)};
  // Both must have struck him, so both are surely away from home before he dies.
  for (const Enemy* hunter : hunters) ASSERT_TRUE(happensWithin(9, [&] { return hunter->TotalDealtDamage > 0; }));
  hero().TakeDamage(1000, DamageType::None, false, false, 0);
  for (std::size_t i = 0; i < hunters.size(); ++i)
    EXPECT_TRUE(happensWithin(5, [&] { return distance(hunters[i]->object().position(), homes[i]) < 0.6f; }));
  EXPECT_FALSE(hunters[0]->movementController->isHunting);
}

TEST_F(EnemyTest, SomeWearAHatOverNewYearUntilTheFirstBlow) {
  beginWith();
  spareHero();
  for (const auto& [daysAfterNewYear, areWorn] : {std::pair{-3, false}, {4, true}, {10, false}}) {
    // The offsets give 29 December, 5 January and 11 January; only the middle one lies in the
    // season.
    time().setWall(std::chrono::sys_days(std::chrono::year(2027) / 1 / 1) + std::chrono::days(daysAfterNewYear));
    int hats = 0;
    // Whether a walker wears a hat is left to chance, so one would prove nothing. Of 40, at least
    // one but fewer than 25 must wear it in season.
    for (int i = 0; i < 40; ++i) {
      Enemy& enemy = bring("Walker", {0, 0, 15});
      const Object* hat = enemy.object().descendant("Hat");
      hats += hat && hat->active();
      hurt(enemy, 1);
      // Whoever had a hat has lost it with a blow of 1, and whoever had none passes as well.
      EXPECT_FALSE(hat && hat->active());
      destroyNow(&enemy.object());
    }
    EXPECT_EQ(hats > 0, areWorn) << daysAfterNewYear;
    EXPECT_LT(hats, 25);
  }
}

TEST_F(EnemyTest, ArmourAndLimits) {
  struct Case {
    int armour, blow;
    DamageType type;
    int dealt;
  };
  beginWith();
  Enemy& enemy = bring("Walker", {0, 0, 20});
  // Armour is a percentage taken off: 25 turns 10 into 7.5 and 35 turns it into 6.5, and the
  // expected 8 and 6 fit rounding halves to the even number. Armour above 95 counts as 95, below 0
  // as 0, and type None passes it by. What is dealt stays between 1 and 9999.
  for (const Case& one : {Case{25, 10, DamageType::Hit, 8},
                          {35, 10, DamageType::Hit, 6},
                          {120, 100, DamageType::Shoot, 5},
                          {-50, 10, DamageType::Hit, 10},
                          {50, 10, DamageType::None, 10},
                          {0, -3, DamageType::Hit, 1},
                          {0, 20000, DamageType::Hit, 9999}}) {
    // More than the largest blow can take, so he is still alive with 1 after the last case.
    enemy.Health = 10000;
    enemy.Armor = one.armour;
    EXPECT_EQ(hurt(enemy, one.blow, one.type), one.dealt);
    EXPECT_EQ(enemy.Health, 10000 - one.dealt);
  }

  enemy.Armor = 0;
  enemy.Health = enemy.StartHealth = 900;
  // Leaves him with 1, which is still alive; death comes at zero.
  hurt(enemy, 899);
  EXPECT_FALSE(enemy.isDie);
  hurt(enemy, 1);
  EXPECT_TRUE(enemy.isDie);
}

TEST_F(EnemyTest, OneWhoCanCarryNothingDiesLikeAllOthers) {
  beginWith();
  Overhearer quests{"EnemyDead_Runner"};
  Enemy& enemy = bring("Runner", {0, 0, 20});
  int deaths = 0;
  enemy.OnDeath.add([&](auto*) { ++deaths; });
  // Without a container there is nowhere to put loot, yet the death must run to its end and be
  // told once to OnDeath and once to the quests.
  destroyNow(enemy.LootContainer);
  hurt(enemy, 100, DamageType::Trap);
  advance(2);
  EXPECT_EQ(deaths, 1);
  EXPECT_EQ(quests.heard.size(), 1u);
}

TEST_F(EnemyTest, QuestsHearOfEachDeathOnceAlsoWhenTheSurvivorLeavesAtOnce) {
  beginWith();
  Overhearer quests{"EnemyKilledByTrap", "EnemyDead", "EnemyDead_Runner", "EnemyDeadForQuest",
                    "EnemyDeadClassification"};
  Enemy& enemy = bring("Runner", {0, 0, 20});
  hurt(enemy, 100, DamageType::Trap);
  // Falls on a dead enemy and must bring no second message.
  hurt(enemy, 100, DamageType::Trap);
  EXPECT_EQ(enemy.Health, 0);
  EXPECT_EQ(quests.heard, Texts{"EnemyKilledByTrap:Runner:45"});

  // The trap message comes at once and the others later. Leaving the scene before then must send
  // them on the spot, in full, or the quests would miss the death.
  GameManager::Instance->LoadScene("MapScene");
  const Texts atLeaving = quests.heard;
  // The delayed messages would be due in this time; they must not come a second time.
  advance(2);
  EXPECT_EQ(quests.heard, atLeaving);
  ASSERT_EQ(quests.heard.size(), 7u);
  EXPECT_EQ(quests.heard[1], "EnemyDead:Runner:Clean_scene");
  EXPECT_EQ(quests.heard[6], "EnemyDeadClassification:Runner:Clean_scene");
}

TEST_F(EnemyTest, TheLivingTheDeadAndTheSearchedComeBackAsTheyWereLeft) {
  beginWith();
  wear(ItemName::Weapons_Machete);
  Enemy& wounded = bring("Walker", {0, 0, 20});
  Enemy& dead = bring("Soldier", {20, 0, 0});
  Enemy& empty = bring("Runner", {-20, 0, 0});
  dead.boxTrigger->AddItem(1, 3, 0);
  hurt(wounded, 37);
  hurt(dead, 500);
  hurt(dead, 500);
  hurt(empty, 500);
  advance(2);
  // He has walked more than a metre from where he was placed, so finding him at 20 metres after
  // the return shows that he is put back to his starting place.
  ASSERT_LT(away(wounded), 19);
  hurt(wounded, 1);

  comeBack();
  const std::vector<Enemy*> found = findEvery<Enemy>();
  // The runner died with nothing to search and is gone. The wounded and the dead one are found in
  // the order they were brought, and only the living one is listed.
  ASSERT_EQ(found.size(), 2u);
  EXPECT_EQ(listed(), 1u);
  EXPECT_EQ(found[0]->Health, 14);
  EXPECT_NEAR(away(*found[0]), 20, 0.1f);
  // The machete took 38 in all, and the lost forearm is remembered along with the health.
  EXPECT_FALSE(found[0]->object().findBelow<Model>(Inactive::Include)->hasJoint("forearm_l"));
  EXPECT_TRUE(found[1]->isDie);
  ASSERT_EQ(found[1]->GetLootItems().size(), 1u);
  EXPECT_EQ(found[1]->GetLootItems()[0].amount, 3);

  // Searched, he fades away for good.
  const Ref<Enemy> body = found[1];
  body->boxTrigger->DestroyItems();
  // The emptied container is saved as well, so that the body does not come back with the next
  // visit.
  body->boxTrigger->SaveStateOnLocation();
  EXPECT_TRUE(happensWithin(8, [&] { return !body; }));
  comeBack();
  EXPECT_EQ(findEvery<Enemy>().size(), 1u);
}

TEST_F(EnemyTest, OnlyBladesTakeLimbsWhichThenLieOnTheGround) {
  beginWith();
  Enemy& enemy = bring("Bloater", {0, 0, 20});
  const Model& figure = *enemy.object().findBelow<Model>(Inactive::Include);
  wear(ItemName::Weapons_Bat);
  hurt(enemy, 70);
  wear(ItemName::Weapons_Machete);
  hurt(enemy, 59);
  // The bat's 70 does not count towards a limb. The machete has dealt 59, and the next blow of 1
  // brings it to 60, where the forearm goes.
  EXPECT_TRUE(figure.lost.empty());
  hurt(enemy, 1);
  EXPECT_EQ(figure.lost, Texts{"forearm_l"});
  enemy.TakeDamage(100, DamageType::Shoot, true, true, 1);
  // The order in lost is the order in which the parts came off.
  EXPECT_EQ(figure.lost, (Texts{"forearm_l", "head"}));

  // By now the limbs have landed and given up their Body, so they no longer take part in the
  // physics.
  advance(11);
  const std::vector<Object*> limbs = findObject("PartsOfEnemy")->children();
  ASSERT_EQ(limbs.size(), 2u);
  for (const Object* limb : limbs) {
    EXPECT_NEAR(limb->position().y, 0.2f, 0.25f) << limb->name();
    EXPECT_FALSE(limb->find<Body>());
    const Model& model = *limb->find<Model>();
    // A limb keeps the joint it is named after but not the rest of the figure, for which the chest
    // is the proof.
    EXPECT_TRUE(model.hasJoint(limb->name()));
    EXPECT_FALSE(model.hasJoint("chest"));
  }
}

TEST_F(EnemyTest, ABadlyHurtShooterHealsOrBacksOff) {
  beginWith();
  spareHero();
  for (const bool heals : {true, false}) {
    auto& gunman = bring<EnemyCharacterControllerShooting>("RaiderGunman", {0, 0, 4});
    // 100 or 0 takes chance out of it. The blow of 45 leaves 15, and healing adds 12 at once,
    // which makes 27.
    gunman.HealChanse = heals ? 100 : 0;
    hurt(gunman, 45, DamageType::None);
    EXPECT_EQ(gunman.Health, heals ? 27 : 15);
    EXPECT_EQ(happensWithin(5, [&] { return away(gunman) > 12; }), !heals);
    destroyNow(&gunman.object());
  }
}

TEST_F(EnemyTest, ASlamHitsOnlyWhoStaysInItsRing) {
  beginWith();
  for (const bool stays : {true, false}) {
    legs().TeleportTo({});
    Enemy& giant = bring("Giant", {0, 0, 2});
    // The timer counts up towards the cooldown, so a high value makes the slam ready at once.
    giant.object().find<SlamAttack>()->SkillCooldownTimer = 100;
    // Silences the common blows, so that a loss of more than 10 must come from the slam.
    giant.HitDamage = 0;
    ASSERT_TRUE(happensWithin(2, [&] { return giant.object().descendant("SlamRing")->active(); }));
    const int before = hero().Health;
    // Doubles the distance to the giant from 2 to 4 metres while the ring is still only a warning.
    if (!stays) legs().TeleportTo({0, 0, -2});
    advance(1.8);
    EXPECT_EQ(before - hero().Health > 10, stays);
    destroyNow(&giant.object());
  }
}

TEST_F(EnemyTest, OfAllWhoSurroundHimOneAtATimeRaisesAHeavyBlow) {
  beginWith();
  spareHero();
  const std::vector<Enemy*> group{&bring("Soldier", {0, 0, 5}), &bring("Soldier", {0, 0, -5}),
                                  &bring("Soldier", {5, 0, 0})};
  std::set<const Enemy*> allWhoDid;
  // The step of the loop also moves the game on, so the rings are looked at ten times a second.
  for (double seconds = 0; seconds < 14; seconds += 0.1, advance(0.1)) {
    std::set<const Enemy*> now;
    for (const Enemy* one : group) {
      if (one->object().descendant("SlamRing")->active()) now.insert(one);
    }
    EXPECT_LE(now.size(), 1u);
    // merge moves entries out of now, so its size has to be checked before this.
    allWhoDid.merge(now);
  }
  // Taking turns must not shut anyone out: each of the three has raised a blow in the 14 seconds.
  EXPECT_EQ(allWhoDid.size(), group.size());
}

TEST_F(EnemyTest, AGroupFromOneSideSpreadsRoundHimUntilEachCanBeTold) {
  beginWith();
  spareHero();
  std::vector<Enemy*> group;
  // Two rows of four, 0.8 metres apart, come from the same side. Eight on a circle of 1.4 metres
  // stand about 1.07 apart, so they can keep 0.85 only by going right round him.
  for (int i = 0; i < 8; ++i)
    group.push_back(&bring("Runner", {0.8f * static_cast<float>(i % 4) - 1.2f, 0, 5.0f + static_cast<float>(i / 4)}));
  advance(8);
  for (const Enemy* one : group) {
    EXPECT_LT(away(*one), 1.4f);
    for (const Enemy* other : group)
      EXPECT_TRUE(other == one || distance(one->object().position(), other->object().position()) > 0.85f);
  }
}

TEST_F(EnemyTest, TheMoreHuntHimTheSoonerTheNextHeavyBlowComes) {
  beginWith();
  spareHero();
  const auto marksOf = [&](int hunters) {
    std::vector<Enemy*> group;
    for (int i = 0; i < hunters; ++i)
      group.push_back(&bring("Soldier", Rotation::about(kUp, 360.0f * i / hunters).forward() * 3));
    // raisedAt keeps its value until the next blow, and a set holds equal values once, so looking
    // twice a second is enough and no blow is counted twice.
    std::set<double> marks;
    for (double seconds = 0; seconds < 40; seconds += 0.5, advance(0.5)) {
      for (const Enemy* one : group) marks.insert(one->object().find<SlamAttack>()->raisedAt);
    }
    // Clears the ring of hunters, or the second count would include the first group's pressure on
    // him.
    for (Enemy* one : group) destroyNow(&one->object());
    return marks.size();
  };
  const auto few = marksOf(3);
  // Eight must raise at least a third more than three do; the division is whole, so 7 would ask
  // for 9.
  EXPECT_GE(marksOf(8), few * 4 / 3);
}

TEST_F(EnemyTest, AnAimedSlamFallsWhereHeStoodAndWeighsSeveralBlows) {
  // With ahead at -5 a slam placed from the butcher's own stance would fall far from the survivor,
  // so a threat at his feet proves that it is aimed.
  beginWith(R"({ "template": "Enemies/Butcher", "position": [0, 0, 1.9], "BossCharacterController": { "HitDamage": 10 },
                 "SlamAttack": { "radius": 1, "ahead": -5, "aimsAtSurvivor": true, "SkillCooldownTimer": 100 } })");
  const SlamAttack& slam = *findEvery<SlamAttack>().front();
  ASSERT_TRUE(happensWithin(3, [&] { return slam.threatens(place()); }));
  // 1.2 metres aside is just outside the radius of 1.
  EXPECT_FALSE(slam.threatens(place() + Vector3{1.2f, 0, 0}));
  const int before = hero().Health;
  advance(1.8);
  // More than three common blows of 10 in a single slam.
  EXPECT_GT(before - hero().Health, 30);
  EXPECT_FALSE(slam.threatens(place()));
}

TEST_F(EnemyTest, ASpecialEnemyDiesOnlyByTheSurvivorsHand) {
  beginWith(R"({ "template": "Enemies/parts/Dead", "position": [0, 0, 20], "EnemyMovementController": {},
                 "EnemySpecialCharacterController": { "StartHealth": 300, "isImmortal": true, "minHealth": 50 } })");
  auto& special = *findFirst<EnemySpecialCharacterController>();
  // A blow of 260 would leave 40, under minHealth, but as long as he is immortal he stands at 300
  // afterwards.
  hurt(special, 260);
  EXPECT_EQ(special.Health, 300);
  special.isImmortal = false;
  hurt(special, 15);
  special.StartPeriodicityHealing();
  advance(21);
  EXPECT_EQ(special.Health, 300);
  // The trap deals more than he has and still does not kill. That a blow of 1 then does shows that
  // it left him with hardly anything.
  special.TakeDamage(400, DamageType::Trap, true, false, 0);
  EXPECT_FALSE(special.isDie);
  hurt(special, 1);
  EXPECT_TRUE(special.isDie);
}

TEST_F(EnemyTest, ADeerFleesFromWhoDoesNotSneakAndIsRememberedDeadOrHurt) {
  beginWith();
  legs().isSneaking = true;
  auto& deer = bring<FaunaCharacterController>("Deer", {0, 0, 2});
  advance(1);
  EXPECT_NEAR(away(deer), 2, 0.1f);
  legs().isSneaking = false;
  advance(4);
  EXPECT_GT(away(deer), 6);
  hurt(deer, 10);

  comeBack();
  auto& again = *findFirst<FaunaCharacterController>();
  // The deer is hurt once for 10 and comes back with that wound, not with full health.
  EXPECT_EQ(again.Health, 14);
  again.rollLoot();
  hurt(again, 50);
  comeBack();
  EXPECT_TRUE(findFirst<FaunaCharacterController>()->isDead());
  EXPECT_TRUE(findFirst<FaunaCharacterController>()->LootContainer->active());
}

TEST_F(EnemyTest, NoDeerKeepsHimFromWhoIsUponHim) {
  beginWith();
  spareHero();
  legs().isSneaking = true;
  auto& deer = bring<FaunaCharacterController>("Deer", {0, 0, 1.5f});
  Enemy& walker = bring("Walker", {0, 0, -6});
  advance(0.2);
  EXPECT_EQ(hero().enemyTarget.get(), &deer.object());
  // Pain makes the walker hunt although the survivor sneaks, and a hunter must take the target
  // from the nearer but harmless deer.
  hurt(walker, 1);
  EXPECT_TRUE(happensWithin(1, [&] { return hero().enemyTarget.get() == &walker.object(); }));
}

TEST_F(EnemyTest, TheBossIsSoftOnlyInTheCloudCallsThriceAndHealsMeanwhile) {
  beginWith();
  Overhearer quests{"BossHPFirstWave", "BossHPSecondWave", "BossHPThirdWave"};
  auto& boss = bring<IslandKadavrBossController>("Boss", {0, 0, 25});
  // Keeps the boss practically where it is, so that the flasks thrown from 5 metres reach it.
  boss.movementController->MovingSpeed = 0.01f;
  EXPECT_EQ(hurt(boss, 400), 1);

  spareHero();
  legs().TeleportTo({0, 0, 20});
  for (int flask = 0; flask < 2; ++flask) {
    give(ItemName::Resources_DevilsBrew);
    advance(0.1);
    const int health = boss.Health;
    hero().Interact();
    ASSERT_TRUE(happensWithin(2, [&] { return boss.Health < health; }));
    advance(2);
  }
  // The blow of 400 took 1 and each flask 60, which leaves 479.
  EXPECT_EQ(boss.Health, 600 - 1 - 2 * 60);
  advance(2);
  EXPECT_EQ(hurt(boss, 379), 379) << "the second cloud still holds";
  // A single blow from 479 down to 100 calls only the first wave; the other two come with the
  // small blows after the cloud has gone.
  EXPECT_EQ(quests.heard, Texts{"BossHPFirstWave:"});
  advance(1.5);
  for (int blow = 0; blow < 4; ++blow) EXPECT_EQ(hurt(boss, 400), 1);
  EXPECT_EQ(quests.heard.size(), 3u);

  restart();
  // The clock is moved before the scene begins, because the healing is reckoned from the time he
  // was away: 96 were left, and 60 minutes at 3 each add 180.
  time().setWall(time().wall() + std::chrono::minutes(60));
  begin(kBareScene);
  Enemy& rested = *findFirst<Enemy>();
  EXPECT_NEAR(rested.Health, 96 + 180, 1);
  Overhearer later{"BossHPFirstWave", "BossHPSecondWave", "BossHPThirdWave"};
  hurt(rested, 400);
  EXPECT_EQ(later.heard, Texts()) << "all of them have been here";

  restart();
  // A day would add far more than is missing, so health stops at 600. Being whole again also makes
  // him forget the waves he has called.
  time().setWall(time().wall() + std::chrono::hours(24));
  begin(kBareScene);
  Enemy& healed = *findFirst<Enemy>();
  ASSERT_EQ(healed.Health, 600);
  healed.Health = 450;
  Overhearer again{"BossHPFirstWave"};
  hurt(healed, 400);
  EXPECT_EQ(again.heard, Texts{"BossHPFirstWave:"}) << "he fights from the beginning";
}

TEST_F(EnemyTest, OutOfTheBossRisesTheNextOneOnceAndIsThereLaterOn) {
  const auto heirs = [] {
    return std::ranges::count_if(findEvery<Enemy>(), [](const Enemy* one) {
      return one->LocalizationNameKey == "DrownedHeir" && one->Health > 0;
    });
  };
  beginWith();
  auto& boss = bring<IslandKadavrBossController>("Boss", {0, 0, 25});
  boss.pathNextEnemyAfterDeath = "templates/Enemies/DrownedHeir";
  // Lets the blows count in full without a cloud.
  boss.vulnerability = true;
  while (!boss.isDie) hurt(boss, 900);
  frame();
  EXPECT_EQ(heirs(), 1);
  restart();
  // Begun again from the save, the scene must hold the heir that rose before and must not let the
  // dead boss bring forth another.
  begin(kBareScene);
  advance(2);
  EXPECT_EQ(heirs(), 1);
}

TEST_F(EnemyTest, AGrenadeBurnsOutMachinesAndNobodyElse) {
  beginWith();
  spareHero();
  Enemy& robot = bring("Robot_T2", {0, 0, 20});
  Enemy& walker = bring("Walker", {1, 0, 20});
  for (Enemy* enemy : {&robot, &walker}) enemy->movementController->MovingSpeed = 0.01f;
  legs().TeleportTo({0, 0, 15});
  // Enough to survive the grenade, so the loss can be read as exactly 200.
  robot.Health = 400;
  const int before = robot.Health, ofTheOther = walker.Health;
  give(ItemName::Resources_EMGrenade);
  advance(0.1);
  hero().Interact();
  ASSERT_TRUE(happensWithin(2, [&] { return robot.Health < before; }));
  EXPECT_EQ(robot.Health, before - 200) << "its armour is no help";
  // The walker stands a metre beside the robot and is not touched.
  EXPECT_EQ(walker.Health, ofTheOther);
  hurt(robot, 1000);
  EXPECT_FALSE(robot.object().find<InteractionObject>()->canInteract);
}

TEST_F(EnemyTest, TheDancerDiesOnceInAGame) {
  beginWith();
  Enemy& dancer = bring("Dancer", {0, 0, 20});
  int deaths = 0;
  dancer.OnDeath.add([&](BaseCharacterController*) { ++deaths; });
  // 59 blows are not enough; the 60th kills, and the one after it must not announce the death
  // again.
  for (int blow = 0; blow < 59; ++blow) hurt(dancer, 100);
  EXPECT_EQ(deaths, 0);
  hurt(dancer, 100);
  hurt(dancer, 100);
  EXPECT_EQ(deaths, 1);
  // A second dancer in the same game is removed soon after it is brought, which empties the Ref.
  const Ref<Enemy> next = &bring("Dancer", {0, 0, 20});
  advance(1.2);
  EXPECT_FALSE(next);
}

TEST(EnemyDecorations, ASeasonReachesIntoTheNextYear) {
  EnemyVisualDecorations::VisualsSettings hat;
  // Ten days from 25 December run through 3 January: seven in the old year and three in the new. A
  // January date therefore has to be measured from the December before it.
  hat.StartsFrom = {12, 25};
  hat.DurationInDays = 10;
  EXPECT_TRUE(hat.isInSeason(DateTime(2027, 1, 3, 12)));
  EXPECT_TRUE(hat.isInSeason(DateTime(2027, 12, 25)));
  EXPECT_FALSE(hat.isInSeason(DateTime(2027, 1, 4, 12)));
}

}  // namespace
