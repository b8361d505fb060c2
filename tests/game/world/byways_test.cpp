/*
 * Plays side places the way a player would: a scene begins, the hero walks to a thing, presses the
 * button, lets time pass, and the test looks at what has changed. Many tests then leave and come
 * back, so that what was opened, mended or emptied has to survive saving and loading. Where a
 * whole scene is not needed, beginWith builds a small one from JSON. Objects are looked up by name
 * again after each return. Faults noted along the way are compared with an empty list when the
 * fixture is torn down, so a test can fail there even if its own checks hold.
 */
#include "game/building/building_assistant.h"
#include "game/building/model/building_model.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/enemies/enemy_movement_controller.h"
#include "game/core/event_manager.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/improving/repair_ui.h"
#include "game/crafting/production/crafting_window_layout.h"
#include "game/events/houses/raid_objects.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/windows/box_ui.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/interaction/container_object.h"
#include "game/world/interaction/sealed_container_object.h"
#include "game/world/mechanisms/mechanism_ui.h"
#include "game/world/scripts/drone_hunt.h"
#include "game/world/traps/hazards.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "tests/game/world/visitor_test.h"

// What stands beside the main road, in its own place.
namespace {

using Framework::General::UI::isOpen;

class Byways : public VisitorTest {
 protected:
  // This runs after the test body, so a fault noted at any moment counts. It has to be EXPECT,
  // since a fatal assertion can't be used in a destructor.
  ~Byways() override { EXPECT_EQ(faults, Texts{}); }

  void visit(const std::string& scene) {
    begin(scene);
    settleIn();
  }
  void visitAgain() {
    comeBackLater();
    noteErrors();
    settleIn();
  }

  // As the player does it: with the button, from where he can walk to.
  void work(const std::string& name, double seconds) {
    // A failed ASSERT leaves only this helper. The calling test carries on with the thing unused,
    // and its later checks will probably fail too.
    ASSERT_TRUE(stepUpTo(the(name))) << name;
    hero().Interact();
    pass(seconds);
  }

  // The answer with those words, in a talk.
  bool say(const std::string& words) {
    // The answers need a moment to appear before they can be searched.
    pass(2);
    for (Label* label : findEvery<Label>()) {
      // The whole text has to match, on a label that is running and sits somewhere below a button.
      // The same words in plain speech have no button above them and are passed over.
      Button* answer = label->isRunning() && label->text() == words ? label->object().findAbove<Button>() : nullptr;
      if (!answer) continue;
      answer->tap();
      return true;
    }
    return false;
  }

  static bool leadsTo(Vector3 spot) {
    NavigationPath way;
    // Three things must hold: there is ground within half a unit of the spot, a path from where
    // the hero stands now, and that path is complete. One that ends at an obstacle does not count.
    const auto ground = navigation().nearest(spot, 0.5f);
    return ground && navigation().findPath(place(), *ground, way) && way.complete();
  }
};

TEST_F(Byways, ABurningCarOpensTheWeldedCaseBesideItOnceAndForGood) {
  visit("Event_FallPoint");
  // Counts only boxes that still hold something, by the prefab name of the nearest saving object
  // above them. An emptied box gives 0 and a doubled one 2, and both fail a check for 1.
  const auto boxes = [](const std::string& name) {
    return std::ranges::count_if(findEvery<BoxTrigger>(), [&](BoxTrigger* box) {
      const auto* saving = box->object().findAbove<LocationSavingObject>();
      return saving && saving->namePrefab == name && !box->isEmpty();
    });
  };
  EXPECT_FALSE(stepUpTo(*findFirst<SealedContainerObject>()));
  work("Car", 8);
  EXPECT_TRUE(isWorthTheWork(the<BoxTrigger>("Box_Parts(Clone)")));
  // The same checks run right after the blast and again after a return, so neither the welded case
  // nor a second box may come back.
  for (const bool isBackLater : {false, true}) {
    if (isBackLater) visitAgain();
    EXPECT_EQ(findFirst<SealedContainerObject>(), nullptr);
    EXPECT_EQ(boxes("World/Box_Parts"), 1);
    EXPECT_FALSE(the("Car").canInteract);
  }
}

TEST_F(Byways, ANailedCupboardTakesFiveStrokesAndKeepsWhatIsLeftInIt) {
  beginWith(R"({ "template": "World/Cupboard_Nailed", "name": "Cupboard", "position": [0, 0, 3],
    "children": [{ "name": "Inside", "BoxTrigger": { "contents": [{ "item": "Resources_GoldBar", "amount": 1 }] },
      "InventoryItemPercentageLootGenerator": { "GeneratorSettings": "loot/kitchen" } }] })");
  // The box is looked up by name at each call, because coming back loads the place anew and an old
  // reference would not do.
  const auto stacks = [] { return ExtendsBoxTrigger::CreateSaveItemsFrom(the<BoxTrigger>("Inside")).size(); };
  const size_t atFirst = stacks();
  ASSERT_GT(atFirst, 2u) << "beside the bar there is what its table gives, and something that is worth the work";
  // Nobody has touched the cupboard yet. Its loot must not be drawn a second time just because he
  // was away.
  comeBackLater();
  EXPECT_EQ(stacks(), atFirst);

  std::vector<int> wear;
  // Nine strokes are the limit, so a cupboard that never gives way fails the comparison instead of
  // hanging the test. The five expected numbers add up to 12.
  while (!the("Inside").canInteract && wear.size() < 9)
    wear.push_back(apply(the("Cupboard"), RequiredInstrument::StoneAxe));
  EXPECT_EQ(wear, (std::vector{2, 3, 2, 3, 2}));
  stepTo({0, 0, 2});
  apply(the("Inside"));
  advance(2);
  // The bar is a stack of one, so exactly one stack goes. After the return the count must be
  // atFirst - 1: neither filled up again nor lost.
  BoxUI::Instance->RemoveItem(static_cast<uint32_t>(ItemName::Resources_GoldBar), 1);

  comeBackLater();
  EXPECT_TRUE(named("DestroyedModel").active());
  EXPECT_FALSE(the("Cupboard").canInteract);
  EXPECT_TRUE(the("Inside").canInteract && the<ContainerObject>("Inside").IsCheked);
  EXPECT_EQ(stacks(), atFirst - 1);
}

TEST_F(Byways, TheFurnitureOfRaidersHoldsWhatTheirFactionHas) {
  beginWith(
      R"({ "name": "Desk", "children": [{ "name": "Inside", "TriggerBase": {}, "BoxTrigger": {} }], "RaidBenchObject": {
    "_lootBoxTrigger": "Inside", "LootSettingses": [
      { "Faction": "AGR", "LootSettingses": [{ "PlayerTier": "T5", "GeneratorSettings": "loot/garage" }] },
      { "Faction": "Rebel", "LootSettingses": [{ "PlayerTier": "T0", "GeneratorSettings": "loot/garage" }] }] } })");
  // All three draw into the same box, so Rebel, the one that fills it, has to come last. AGR has a
  // table for T5 only and Smuggler has none, and both must leave it empty.
  for (const RaidFactions faction : {RaidFactions::AGR, RaidFactions::Smuggler, RaidFactions::Rebel}) {
    the<RaidBenchObject>("Desk").GenerateLoot(faction);
    const bool isFilled =
        std::ranges::any_of(the<BoxTrigger>("Inside").items(), [](const auto& item) { return !!item; });
    EXPECT_EQ(isFilled, faction == RaidFactions::Rebel) << textOf(faction);
  }
}

TEST_F(Byways, WhatABlastHasOpenedStaysOpen) {
  // Each entry holds a scene, a spot behind the obstacle and the deed that clears it. In the cave
  // he works the rockfall; in the hospital it is enough to step to a certain place.
  const std::tuple<std::string, Vector3, std::function<void()>> blasts[] = {
      {"Cave 2.0", {-24.6f, 0, -9.6f}, [&] { work("Rockfall", 7); }}, {"GhostTownHospital", {9, 0, 6.4f}, [&] {
                                                                         stepTo({7, 0, 1.6f});
                                                                       }}};
  for (const auto& [scene, behind, setOff] : blasts) {
    restart();
    visit(scene);
    // Without this check the later ones would prove nothing, since the way might have been open
    // all along.
    EXPECT_FALSE(leadsTo(behind)) << scene;
    setOff();
    pass(1);
    EXPECT_TRUE(leadsTo(behind)) << scene;
    visitAgain();
    EXPECT_TRUE(leadsTo(behind)) << scene;
  }
}

TEST_F(Byways, TheSignalPostLetsInWhoeverPullsTheFusesAndCounts) {
  begin("Wasteland");
  // The loop runs over a copy, so destroying enemies can't disturb the list it walks through.
  // Those whose names end in "st turret" stay, and the loss of health is measured against them.
  for (const auto& enemy : std::vector(LocationSettings::Instance->EnemyBaseControllers)) {
    if (!enemy->object().name().ends_with("st turret")) destroy(&enemy->object());
  }
  const int health = hero().Health;
  for (const char* fuse : {"West fuse", "East fuse"}) {
    stepTo(named(fuse).position() - Vector3{0, 0, 0.7f});
    hero().Interact();
    pass(2.5);
  }
  // He waits at 14.6, short of the beams, until they go out, then crosses by way of 16 to 17.4.
  // His health must be the same four seconds later, so the turrets have left him alone as well.
  stepTo({1, 0, 14.6f});
  ASSERT_TRUE(happensWithin(9, [] { return !named("Beams").active(); }));
  stepTo({1, 0, 16});
  stepTo({1, 0, 17.4f});
  pass(4);
  EXPECT_EQ(hero().Health, health);
  ASSERT_TRUE(happensWithin(9, [] { return named("Beams").active(); }));
  // Now the beams are back, and the spot he crossed unharmed kills him within a second.
  stepTo({1, 0, 16});
  pass(1);
  EXPECT_TRUE(hero().isDead());
}

TEST_F(Byways, TheTurretAtTheGateFightsOnceItHasPower) {
  visit("Second_Isle_Behind_the_bridge");
  // Each call sets out a fresh walker at the same spot, gives the turret four seconds and takes
  // the walker away again, so no wound carries over from one call to the next.
  const auto isShotAt = [&] {
    auto* walker = instantiate(*loadTemplate("Enemies/Walker"), {7.5f, 0, 1}, {}).find<EnemyCharacterController>();
    pass(4);
    const bool isHurt = walker->Health < walker->StartHealth;
    destroy(&walker->object());
    return isHurt;
  };
  EXPECT_FALSE(isShotAt());
  // The generator is mended directly, without parts or window. The last check, after the return,
  // shows that the power is remembered.
  the("Generator").Repaired();
  EXPECT_TRUE(isShotAt());
  visitAgain();
  EXPECT_TRUE(isShotAt());
}

TEST_F(Byways, TheIdolGetsUpAfterEachOfItsThreeWaves) {
  visit("LevelJungleMedium");
  for (const size_t keepers : {3, 3, 1}) {
    work("Idol", 4);
    // This is a copy, so the keepers can be killed and destroyed one by one while the location's
    // own list changes. Its size must match exactly, so no other enemy may be about.
    const auto wave = LocationSettings::Instance->EnemyBaseControllers;
    ASSERT_EQ(wave.size(), keepers);
    for (const auto& keeper : wave) keeper->TakeDamage(9999, DamageType::Hit, true, false, 0);
    ASSERT_TRUE(happensWithin(9, [] { return the("Idol").canInteract; }));
    // The bodies are cleared away by hand, so that none of them can count towards the next wave.
    for (const auto& keeper : wave) destroy(&keeper->object());
  }
  EXPECT_FALSE(the("Idol").CheckInventory());
  EXPECT_TRUE(named("Last of the expedition").active());

  // Few are left of those who were there at first, so some of its keepers have come again.
  PlayerPrefsExtend::SetInt("LevelJungleMediumAdditionalSpawn_Count", 1000);
  comeBackLater();
  EXPECT_TRUE(happensWithin(9, [] {
    // An entry in the list can be null, so it is tested before its distance to the idol is
    // measured.
    return std::ranges::any_of(LocationSettings::Instance->EnemyBaseControllers, [](const auto& enemy) {
      return enemy && distance(enemy->object().position(), named("Idol").position()) < 6;
    });
  }));
}

TEST_F(Byways, ANeighbourWritesToWhoeverComesBack) {
  visit("LevelJungleEasy");
  // The first visit must find no notice; it takes a return to bring one.
  EXPECT_FALSE(findObject("Notice_Neighbour(Clone)"));
  visitAgain();
  work("Notice_Neighbour(Clone)", 1);
  EXPECT_TRUE(QuestRuntime::QuestSettings::current().alerts().isVisible());
}

TEST_F(Byways, TheFieldTableWorksOnceItIsMended) {
  visit("GhostTownHospital");
  carry(ItemName::Resources_ScrapMetal, 3);
  carry(ItemName::Resources_Rope, 1);
  work("Field table", 2);
  ASSERT_TRUE(press("repairButton"));
  pass(2);
  // The same deed as before now has to open the crafting window. The repair window opened the
  // first time and must not come up again.
  work("Field table", 2);
  EXPECT_TRUE(isOpen<CraftingWindowLayout>());
  EXPECT_FALSE(isOpen<Corvane::Inventory::RepairUI>());
}

TEST_F(Byways, PierAndBridgeCarryHimAsFarAsTheyAreBuilt) {
  const std::tuple<std::string, std::string, Vector3> steps[] = {
      {"Home", "Pier 1", {-31, 0.15f, 2}},
      {"Home", "Pier 2", {-33, 0.15f, 1}},
      {"Final_boss_fight_on_the_bridge", "Bridge 1", {-22, 0.2f, 2}}};
  for (const auto& [scene, step, planks] : steps) {
    restart();
    // This has to be set after restart and before the scene begins, so that the scene finds it
    // when it loads.
    PlayerPrefsExtend::SetInt("isAllowPierRepair", 1);
    visit(scene);
    EXPECT_FALSE(leadsTo(planks)) << step;
    // Stands in for finishing the work in the window. The name says which step is done, so it must
    // be set before the event goes out.
    Corvane::Inventory::MechanismUI::Instance->uniqueName = step;
    EventManager::TriggerEvent(Corvane::Inventory::MechanismUI::kFinished);
    pass(0.5);
    EXPECT_TRUE(leadsTo(planks)) << step;
  }
  pass(14);  // he has stopped to look along it
  // The loop ends on the bridge, so the walk to the far side starts there. Reaching it has to
  // begin a change of scene.
  stepTo(named("Far side").position());
  EXPECT_TRUE(happensWithin(5, LocationLoader::isChangingScene));
}

TEST_F(Byways, JohnnyRowsToTheCoveForFourLoadsAndMakesHisOfferAgainLater) {
  Stored::kBridgeRepaired.set(1);
  visit("Home");
  EXPECT_FALSE(the("Johnny").isRunning());
  giveQuest(QuestRuntime::findQuest("Main_Cove"));
  // The quest is marked as done instead of being played, because Johnny turns up only after it.
  playerQuest("Main_Cove")->setState(QuestRuntime::QuestState::Successful);
  pass(10);  // its banners and its last words
  const auto answer = [&](const char* words) {
    pass(1);
    // An open window would stand between the hero and Johnny, so all are closed before the talk
    // begins.
    closeWindows();
    work("Johnny", 1);
    ASSERT_TRUE(say(words));
  };
  answer("No");

  // The second round shows that the whole bargain can be struck again, after "No" has been tried
  // once before the first.
  for (int round = 0; round < 2; ++round) {
    answer("Yes");
    // The loads come one after another: each must be active when its turn comes, which is after
    // the one before it was handed over.
    for (const char* load : {"JohnnyBoat2WayAdditional01", "JohnnyBoat2WayAdditional02", "JohnnyBoat2WayAdditional03",
                             "JohnnyBoat2WayAdditional04"}) {
      ASSERT_TRUE(isQuestActive(load));
      const QuestRuntime::Quest& wish = *playerQuest(load);
      // The quest's tags hold the item and the amount as text. He is given exactly what this load
      // asks for, whatever was drawn.
      carry(static_cast<ItemName>(std::stoi(wish.tag("itemID"))), std::stoi(wish.tag("{count}")));
      pass(0.5);
      work("Johnny", 1);
      ASSERT_TRUE(press("okButton"));
      pass(1);
    }
    EXPECT_TRUE(isQuestSuccessful("Optional_JohnnyBoat2Way"));
    ASSERT_TRUE(say("Yes"));
    arrive();
    ASSERT_EQ(scenes().active().name(), "Second_Isle_Smugglers_bay");
    settleIn();
    EXPECT_LT(distance(place(), named("Ferry").position()), 3) << "he steps ashore beside the boat";
    PlayerPrefsExtend::SetInt("JohnnyBoat2WayTravel", 0);
    visitAgain();
    answer("Yes");
    arrive();
    ASSERT_EQ(scenes().active().name(), "Home");
    EXPECT_FALSE(the("Johnny").isRunning()) << "his next visit is not due yet";
    // Wall time moves on by 49 hours, after which he has to be there again for the next round.
    run().clock.setWall(run().clock.wall() + std::chrono::hours(49));
    visitAgain();
  }
  // Any time stored so far now lies about a year in the future. A plain wait for it would keep him
  // away that long.
  run().clock.setWall(run().clock.wall() - std::chrono::hours(9000));
  visitAgain();
  EXPECT_TRUE(the("Johnny").isRunning()) << "a clock that was wrong does not keep him away";
}

TEST_F(Byways, ASnareShutsOnce) {
  beginWith(R"({ "template": "World/Trap_Snare", "position": [0, 0, 5] })");
  // He steps in, out and in again. Health is compared exactly, so a second bite would show.
  for (const Vector3 spot : {Vector3{0, 0, 5}, Vector3(), Vector3{0, 0, 5}}) {
    stepTo(spot);
    advance(3);
  }
  EXPECT_EQ(hero().Health, 86);
}

TEST_F(Byways, TheStakesAtHomeHurtTheDeadWhoRunIntoThem) {
  visit("Home");
  const auto& stakes = *Inventory::GetBuildingBlueprint("Stakes");
  // The stakes go straight into the building data with full durability. They are found as an
  // object only after the place has been loaded again.
  BuildingAssistant::Instance->BuildingDataModel->AddItemToCollection(
      std::make_shared<BuildingItem>("Stakes_1", stakes, Cell(12, 12), 0, stakes.maxDurability));
  visitAgain();
  const Vector3 middle = findFirst<StakesDamage>()->object().position();
  // Hero and walker stand 2.4 to either side of the stakes, so the straight way between them leads
  // through the middle.
  stepTo(middle + Vector3{0, 0, 2.4f});
  auto* walker =
      instantiate(*loadTemplate("Enemies/Walker"), middle - Vector3{0, 0, 2.4f}, {}).find<EnemyCharacterController>();
  frame();
  walker->object().find<EnemyMovementController>()->HeroSpotted();
  EXPECT_TRUE(happensWithin(8, [&] { return walker->Health < walker->StartHealth; }));
}

TEST_F(Byways, TheRottenRocksAreCalledUpAndEndAtTheProspectorsCrate) {
  hasStory = true;
  visit("LevelJungleEasy");
  // The event is called up and its message heard out before he travels there.
  QuestsController::Instance->SpawnLocationEvent("Event_RottenRocks");
  hearOut();
  go("Event_RottenRocks");
  settleIn();
  work("SulphurCrate", 4);
  closeWindows();
  pass(1);
  EXPECT_TRUE(isQuestSuccessful("Event_RottenRocks"));
}

class FallenDrone : public Byways, public ::testing::WithParamInterface<bool> {};

TEST_P(FallenDrone, ItIsMendedOrTakenApartThoughHeLeavesInBetween) {
  const bool isMendable = GetParam();
  hasStory = true;
  visit("Event_DroneHunt");
  QuestsController::Instance->SpawnLocationEvent("Event_DroneHunt");
  // Called between the stages, this makes each one prove that it survives leaving and loading.
  const auto goesOnLater = [&] {
    visitAgain();
    hearOut();
    pass(2.5);
  };
  hearOut();
  stepTo({4.6f, 0, -6});
  // Nothing can be done with the drone until he has the screwdriver.
  EXPECT_FALSE(the("Fallen drone").canInteract);
  carry(ItemName::Trash_Screwdriver, 1);
  pass(1);
  goesOnLater();

  // Settles what would otherwise be luck: with -1 the drone can be mended, with 100 it turns out
  // burnt. It has to be set after the last return, which loads the controller anew, and before he
  // works on the drone.
  the<DroneHunt_Controller>("Hunt").TierProbs = {{GameManager::Instance->Tier(), isMendable ? -1 : 100}};
  work("Fallen drone", 4);
  goesOnLater();
  if (isMendable) {
    carry(ItemName::Resources_ScrapMetal, 3);
    carry(ItemName::Resources_Rope, 1);
    work("Loose wires", 1);
    ASSERT_TRUE(press("repairButton"));
  } else {
    work("Burnt out", 9);
    EXPECT_FALSE(the<BoxTrigger>("DroneParts").items().empty());
    // He leaves without taking the parts, which must still be there when he returns.
    goesOnLater();
    EXPECT_TRUE(named("DroneParts").active()) << "he may not have had room for them";
    work("DroneChest", 4);
    EXPECT_FALSE(the<BoxTrigger>("DroneChest").items().empty());
    closeWindows();
  }
  pass(1);
  // Both ways have to end in the same success.
  EXPECT_TRUE(isQuestSuccessful("Event_DroneHunt"));
}

// Runs the test for false and for true, so both fates of the drone are played.
INSTANTIATE_TEST_SUITE_P(Byways, FallenDrone, ::testing::Bool());

}  // namespace
