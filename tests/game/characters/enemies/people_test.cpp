/*
 * Plays out short scenes with human characters: armed survivors, a raider, a companion, a hippo
 * and quest characters. Most tests begin on a bare floor, make a character from a template or from
 * a scene text, and run frames until what he should do has happened. Where something must outlast
 * the game, comeBack ends it and returns to the same place, and the character is looked up anew,
 * because references from before are no longer valid. Templates that a test needs in a special
 * form are written by content before the character is made.
 */
#include "engine/animation/animator.h"
#include "engine/looks/model.h"
#include "game/characters/hero/defence.h"
#include "game/characters/people/quest_character_controller.h"
#include "game/characters/people/quest_npc_controller.h"
#include "game/characters/people/raider.h"
#include "game/characters/people/survivor_savers.h"
#include "game/characters/special_attack.h"
#include "game/npcs/followers/npc_movement_controller.h"
#include "tests/game/building/base_test.h"
#include "tests/game/characters/enemies/enemy_test.h"

namespace {

using PeopleTest = EnemyTest;
using Survivor = SurvivorCharacterController;

// Of 100 damage the first 10 points of armour take off 40, while the 14 points from 50 to 64 take
// off only 5 more. From there on a fifth still gets through, even at 500.
TEST(Armour, TheFirstPointsDoTheMost) {
  for (const auto& [armour, dealt] : {std::pair{0, 100}, {1, 100}, {10, 60}, {50, 25}, {64, 20}, {500, 20}})
    EXPECT_EQ(throughArmour(100, armour), dealt) << armour;
}

TEST_F(PeopleTest, ASurvivorComesBackInTheSameClothesAndLeavesThem) {
  beginWith();
  spareHero();
  // The loot count belongs to the comparison as well, so the body found after the last return must
  // still hold as many things as he carried alive.
  const auto outfit = [](Survivor& one) {
    return std::tuple(one.HeadID, one.BodyID, one.LegsID, one.BootsID, one.WeaponID, one.Armor,
                      one.object().findBelow<Model>()->look, one.GetLootItems().size());
  };
  auto& first = bring<Survivor>("Survivor", {0, 0, 25});
  // Wounded before the game ends, so that a survivor who came back with fresh health would be
  // noticed.
  hurt(first, 20);
  const auto worn = outfit(first);
  const int health = first.Health;
  ASSERT_FALSE(first.GetLootItems().empty());

  comeBack();
  auto& again = *findFirst<Survivor>();
  EXPECT_EQ(outfit(again), worn);
  EXPECT_EQ(again.Health, health);
  hurt(again, 1000);

  comeBack();
  EXPECT_TRUE(findFirst<Survivor>()->isDie);
  EXPECT_EQ(outfit(*findFirst<Survivor>()), worn);
}

TEST_F(PeopleTest, ASurvivorsDocumentsMakeHisTwinAndHisBody) {
  content("templates/Enemies/Kept.json", R"({ "template": "Enemies/Survivor", "SaverLoaderSurvivor": {},
    "SaverLoaderSurvivorDeathAppearance": { "SCC": "Kept" } })");
  content("templates/Enemies/Body.json", R"({ "SaverLoaderSurvivorDeathAppearance":
    { "SurvivorVariant": ["templates/Enemies/parts/DrifterBody", "templates/Enemies/parts/OldDrifterBody"] } })");
  beginWith();
  // The twin comes from the same template and may have dressed differently, so LoadData has to
  // replace what he wears. The body's template has only the saver for the dead and must reach the
  // same look from that saver's document alone.
  Object& first = bring<Survivor>("Kept", {0, 0, 25}).object();
  const std::string document = first.find<SaverLoaderSurvivor>()->SavedDataJson();

  Object& twin = instantiate(*loadTemplate("Enemies/Kept"));
  twin.find<SaverLoaderSurvivor>()->LoadData(document);
  auto& body = bring<SaverLoaderSurvivorDeathAppearance>("Body", {5, 0, 0});
  body.LoadData(first.find<SaverLoaderSurvivorDeathAppearance>()->SavedDataJson());
  EXPECT_EQ(twin.find<SaverLoaderSurvivor>()->SavedDataJson(), document);
  // The worn parts must agree in number and order, not merely as a set.
  for (const Object* other : {&twin, &body.object()})
    EXPECT_TRUE(std::ranges::equal(other->findBelow<Model>()->worn, first.findBelow<Model>()->worn)) << other->name();
}

TEST_F(PeopleTest, ASurvivorFightsWithWhateverHeHolds) {
  beginWith();
  spareHero();
  // Each text is a piece of JSON that starts with the prefab's name and ends with its chance, to
  // be set into the template below. Its ending also tells the cases apart: 100 does not end in a
  // blank and a zero, so only the bat is expected to be missing.
  for (const std::string weapons :
       {R"("Weapons_Bat", "Chance": 0)", R"("Weapons_Spear", "Chance": 100)", R"("Weapons_Pistol", "Chance": 100)"}) {
    static int count = 0;
    const std::string kind = "Armed" + std::to_string(++count);
    content("templates/Enemies/" + kind + ".json",
            R"({ "template": "Enemies/Survivor", "SlamAttack": { "SkillCooldown": 99 },
              "SurvivorCharacterController": { "WeaponItems": [{ "Prefab": )" +
                weapons + "}] } }");
    auto& survivor = bring<Survivor>(kind, {0, 0, 12});
    EXPECT_EQ(survivor.WeaponID == 0, weapons.ends_with(" 0")) << weapons;
    // The damage of three blows shows that he keeps on fighting and did not land a single lucky
    // one.
    EXPECT_TRUE(happensWithin(10, [&] { return survivor.TotalDealtDamage >= 3 * survivor.currentWeaponDamage; }))
        << weapons;
    // He has to stop where his weapon just reaches, so a gunman who walks right up to the hero
    // fails.
    EXPECT_NEAR(away(survivor), survivor.currentWeaponRange, 0.5f) << weapons;
    destroyNow(&survivor.object());
  }
}

TEST_F(PeopleTest, ASurvivorWhoIsAloneAnnouncesEachBlowAndShot) {
  beginWith();
  for (const std::string weapon : {"Weapons_Spear", "Weapons_Pistol"}) {
    content(
        "templates/Enemies/" + weapon + ".json",
        R"({ "template": "Enemies/Survivor", "SurvivorCharacterController": { "WeaponItems": [{ "Chance": 100, "Prefab": ")" +
            weapon + R"(" }] } })");
    const auto& slam = *bring<Survivor>(weapon, {0, 0, 5}).object().find<SlamAttack>();
    // Once he has stepped aside, and once he has not.
    for (const bool stays : {false, true}) {
      // The announcement starts the clock: for 1.4 seconds the hero must stay unhurt, and within
      // the next 0.4 the blow falls. Three units to the side are enough to escape it. The second
      // round relies on the first having cost no health.
      ASSERT_TRUE(happensWithin(10, [&] { return slam.threatens(place()); })) << weapon;
      advance(1.4);
      EXPECT_EQ(hero().Health, 100) << weapon;
      if (!stays) legs().TeleportTo(place() + kRight * 3);
      advance(0.4);
      EXPECT_EQ(hero().Health < 100, stays) << weapon;
    }
    destroyNow(&slam.object());
    // The next weapon is again measured from full health.
    GameManager::Instance->SaveHP(100, true);
  }
}

TEST_F(PeopleTest, ARaiderCannotBeKilledAndHacksHisWayIn) {
  // Without earlier buildings, the room below is all that can be counted as ruined.
  BuildingModel::of(BuildingSceneName::Home)->ClearCollection();
  beginWith(R"({ "template": "building/Base" })");
  spareHero();
  BuildingAssistant& base = *BuildingAssistant::Instance;
  const Cell middle = base.addressOf(place());
  // One cell out from the hero in each direction, so he stands in the middle of three by three
  // cells with the raider outside.
  addRoom(*base.BuildingDataModel, {middle.mapI - 1, middle.mapJ - 1, middle.mapI + 1, middle.mapJ + 1});
  base.DrawBuiltItems();
  // Comes after the drawing, so that the paths take the new walls into account.
  base.UpdateNavMesh();

  auto& raider = bring<RaiderCharacterController>("HomeRaider", {0, 0, 12});
  raider.Armor = 0;
  raider.Health = 60;
  hurt(raider, 30);
  // A plain blow would leave 30 of his 60. Instead his health has gone up.
  EXPECT_EQ(raider.Health, 80);

  const auto fallen = [&] {
    return std::ranges::count_if(base.buildedItemsGO,
                                 [](const auto& built) { return built->buildingItem->isRuined(); });
  };
  // The hero cannot be hurt, yet a blow against him may count as dealt. By the time of the first
  // damage exactly one piece must have fallen: he opens a single gap and does not tear down the
  // room.
  EXPECT_TRUE(happensWithin(30, [&] { return raider.TotalDealtDamage > 0; }));
  EXPECT_EQ(fallen(), 1);
}

TEST_F(PeopleTest, ACompanionJoinsFightsAndStaysDead) {
  beginWith(R"({ "template": "Enemies/Companion", "position": [0, 0, 5] })");
  spareHero();
  auto& companion = *findFirst<QuestCharacterController>();
  // Five units away he is still a stranger and stays put. Coming within one unit wins him over,
  // and only then does he follow when the hero moves off to x = 10.
  advance(1);
  EXPECT_NEAR(away(companion), 5, 0.1f);
  legs().TeleportTo({0, 0, 4});
  advance(0.5);
  legs().TeleportTo({10, 0, 0});
  EXPECT_TRUE(happensWithin(5, [&] { return away(companion) < 2.3f; }));

  Enemy& walker = bring("Walker", {14, 0, 0});
  // The hero strikes no blow here, so the walker has to fall to the companion.
  EXPECT_TRUE(happensWithin(12, [&] { return walker.isDie; }));

  companion.Die();
  const Vector3 grave = companion.object().position();
  comeBack();
  EXPECT_TRUE(findFirst<QuestCharacterController>()->isDead());
  EXPECT_LT(distance(findFirst<QuestCharacterController>()->object().position(), grave), 0.1f);
}

TEST_F(PeopleTest, AHippoTramplesWhoIsInItsWayAndIsGoneAtTheExit) {
  beginWith(R"({ "name": "Out", "tag": "Exit", "position": [0, 0, -8], "SphereCollider": { "isArea": true } },
               { "name": "Hippo", "position": [0, 0, 12], "Agent": {}, "SphereCollider": { "isArea": true, "radius": 1.5 },
                 "QuestHippoController": { "destinations": ["Out"], "hippoDamage": 30 } })");
  const int health = hero().Health;
  // Its way from z = 12 to the exit at z = -8 leads through the hero, and reaching the exit
  // removes it.
  EXPECT_TRUE(happensWithin(10, [] { return !findFirst<QuestHippoController>(); }));
  // One hippoDamage in all: a hippo that hurt him in each frame of contact would take far more.
  EXPECT_NEAR(health - hero().Health, 30, 1);
}

TEST_F(PeopleTest, AQuestNpcObeysWhatCarriesHisName) {
  beginWith(
      R"({ "template": "Enemies/QuestNpc", "name": "Ada", "position": [3, 0, 0], "Quest_NpcController": { "npcName": "Ada" } },
               { "template": "Enemies/QuestNpc", "name": "Bo", "position": [-3, 0, 0], "Quest_NpcController": { "npcName": "Bo" } },
               { "template": "Enemies/QuestNpc", "name": "Cy", "Quest_NpcController": { "questID": "NotRunning" } },
               { "name": "Well", "position": [12, 0, 6] }, { "name": "Gate", "position": [12, 0, -6] })");
  const auto tell = [](const char* order) { QuestRuntime::sendComposite(nullptr, order); };
  const auto isAt = [](const char* who, const char* where) {
    return distance(findObject(who)->position(), findObject(where)->position()) < 0.6f;
  };
  // His quest is not running, so he is gone once the scene has begun.
  EXPECT_FALSE(findObject("Cy"));

  Overhearer quests{"MOVEMENT_REACH_POINT"};
  // An order names the deed, the character and what it is aimed at. Ada has about 10.8 units to
  // run in five seconds, her arrival is reported exactly once, and Bo must not feel addressed.
  tell("MOVEMENT_RUN_TO_POINT:Ada:Well");
  advance(5);
  EXPECT_EQ(quests.heard, Texts{"MOVEMENT_REACH_POINT:Ada:Well"});
  EXPECT_NEAR(findObject("Bo")->position().x, -3, 0.1f);

  const auto pose = [] { return findObject("Bo")->find<Animator>()->state()->name; };
  tell("LYING:Bo:1");
  // Some 16 units within one second, and lying down all the while: this order sets him there
  // instead of letting him walk.
  tell("MOVEMENT_MOVE_TO_POINT:Bo:Gate");
  advance(1);
  EXPECT_TRUE(isAt("Bo", "Gate"));
  EXPECT_EQ(pose(), "Lie");
  tell("LYING:Bo:0");
  advance(2);
  EXPECT_EQ(pose(), "Idle");

  // Ada was placed at x = 3 by the scene, so only her saved data can bring her back at the well.
  // Bo's removal must outlast the game too.
  tell("SAVE_NPC_DATA:Ada");
  tell("DESTROY_NPC:Bo:0");
  advance(0.1);
  comeBack();
  EXPECT_TRUE(isAt("Ada", "Well"));
  EXPECT_FALSE(findObject("Bo"));

  // No object is called Nowhere, so the patrol has to pass over that name and still reach the
  // gate.
  Quest_NpcController::SetPatrolPointsExecuteAction("", "Ada", true, {"Well", "Nowhere", "Gate"});
  findObject("Ada")->find<NpcMovementController>()->patrolDelay = 10;
  EXPECT_TRUE(happensWithin(120, [&] { return isAt("Ada", "Gate"); }));
  // The new order has to end the patrol, or she would walk on between the points.
  tell("MOVEMENT_FOLLOW_FOR_MAIN_CHARACTER:Ada");
  EXPECT_TRUE(happensWithin(6, [&] { return distance(findObject("Ada")->position(), place()) < 2; }));
}

}  // namespace
