/*
 * Tests the scripts that belong to single places: roofs, ways out, the land's edge, shared loot,
 * bridges, both maps, fog, noise and the stand-alone loading screen. Most tests write a small
 * scene as text, move the hero or the clock, and look at which objects are shown. Where a script
 * has to remember something, the scene is entered a second time with go() or after restart().
 */
#include "engine/looks/model.h"
#include "engine/widgets/controls/control.h"
#include "game/core/place_saving/saver_loader_object_base.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/events/houses/noise_controller.h"
#include "game/locations/kit/land_shape.h"
#include "game/locations/kit/land_tile.h"
#include "game/locations/map_marker.h"
#include "game/locations/maps/big_map_controller.h"
#include "game/locations/maps/fog_of_war.h"
#include "game/locations/scene_preloading.h"
#include "game/locations/scripts/blueprint_pieces.h"
#include "game/locations/scripts/repair_objects_controller.h"
#include "game/locations/spawners/resources_prefabs.h"
#include "game/ui/hud/status.h"
#include "quest_runtime/library.h"
#include "tests/game/locations/place_test.h"

namespace {

class PlaceScripts : public PlaceTest {
 protected:
  // Inactive objects are found too, since many tests ask about something that is hidden. The name
  // must exist in the scene.
  static Object& named(const char* name) { return *findObject(name, Inactive::Include); }

  // Writes crates in a row, 3 apart: crates(2) puts them at x 0 and 3. They make no loot of their
  // own, so what is in them comes from the script under test.
  static std::string crates(int count) {
    std::string list;
    for (int crate = 0; crate < count; ++crate) {
      list += (crate ? "," : "") + (R"({ "template": "World/Box_Crate", "position": [)" + toText(crate * 3)) +
              R"(, 0, 8], "ContainerObject": { "GenerateLoot": false } })";
    }
    return list;
  }
};

TEST_F(PlaceScripts, TheInsideOfABuildingIsOpenUntilHeHasLeftItsLastRoom) {
  beginWith(R"({ "name": "House", "RoofCondition": { "flags": [1, 1], "roomCollection": ["Gable"] }, "children": [
    { "name": "Gable" }, { "name": "Left" }, { "name": "Right" },
    { "position": [10, 0, 0], "BoxCollider": { "isArea": true, "size": [6, 4, 6] },
      "RoofController": { "roof": "Left", "_roofCondition": "House", "roomNumber": 0 } },
    { "position": [15, 0, 0], "BoxCollider": { "isArea": true, "size": [6, 4, 6] },
      "RoofController": { "roof": "Right", "_roofCondition": "House", "roomNumber": 1 } }] })");
  // The rooms reach from 7 to 13 and from 12 to 18, so at 12.5 he is in both. At 16 he has left
  // the first, whose roof is back, but the gable stays open until he is out of the last one as
  // well.
  for (const float x : {10.0f, 12.5f, 16.0f}) putHero({x, 0, 0});
  EXPECT_TRUE(named("Left").active());
  EXPECT_FALSE(named("Right").active() || named("Gable").active());
  putHero({22, 0, 0});
  EXPECT_TRUE(named("Right").active() && named("Gable").active());
}

TEST_F(PlaceScripts, AWayOutIsPaintedForWhoIsNearAndMarkedAsInItsCountry) {
  beginWith(R"({ "children": [{ "template": "kit/Entrance", "name": "Out", "position": [0, 0, -9] },
    { "Land": { "plan": { "ground": "canyon", "outline": [
      { "edge": "cliff", "through": [[-9, -9], [9, -9], [9, 9], [-9, 9]] }] } } }] })");
  const Model& paint = *named("Out").find<Model>();
  // The sign follows the ground of the land plan: canyon gives the skull.
  EXPECT_EQ(named("Way sign").find<Model>()->look, "way_skull");
  // The way out is at z -9, so here he is 6 away and sees no paint; at -5 he is 4 away and does.
  // The wait gives the paint time to fade in.
  putHero({0, 0, -3});
  advance(1);
  EXPECT_FALSE(paint.isEnabled());
  putHero({0, 0, -5});
  advance(1);
  EXPECT_TRUE(paint.isEnabled() && paint.tint.a > 0.5f);
}

TEST_F(PlaceScripts, WhatGrowsBetweenHimAndTheCameraIsLowAndStillHidesTheEndOfTheWorld) {
  for (const char* edge : {"thicket", "cliff"}) {
    // Without wander the edges run straight, so distances from them can be worked out exactly.
    LandPlan plan{.ground = "forest", .wander = 0};
    plan.outline.push_back({edge, {{-30, 0}, {0, -30}, {30, 0}, {0, 30}}});
    const LandShape shape(plan);
    // The camera stands beyond the corner in the south-east, between these two sides.
    const auto highestAt = [&](float beyond) {
      float highest = 0;
      // Tile centres along the south-eastern side. The second number of each is z in the world, as
      // the formula below shows.
      const std::vector<Vector2> middles{{12, -20}, {20, -12}, {20, -20}};
      const std::vector<Mesh> tiles = landTiles(shape, middles);
      for (std::size_t tile = 0; tile < tiles.size(); ++tile) {
        const Vector2 middle = middles[tile];
        for (const MeshVertex& corner : tiles[tile].vertices) {
          // The side from (0, -30) to (30, 0) is the line x - z = 30, and 0.7071 turns the rest
          // into a distance. A corner at (20, -20) has 10 left over and so lies about 7.1 beyond
          // the edge.
          const float away = (middle.x + corner.position.x - middle.y - corner.position.z - 30) * 0.7071f;
          if (std::abs(away - beyond) < 1) highest = std::max(highest, corner.position.y);
        }
      }
      return highest;
    };
    // Close behind the edge it stays between 0.5 and 1.5 high, low enough to look over him, and at
    // 7 it rises above 2 to hide what lies behind.
    EXPECT_LT(highestAt(2), 1.5f) << edge;
    EXPECT_GT(highestAt(2), 0.5f) << edge;
    EXPECT_GT(highestAt(7), 2) << edge;
  }
}

TEST_F(PlaceScripts, ATownRoofStaysOpenForGood) {
  const std::string town = R"({ "SimpleRoofController": { "RoofList": ["First", "Second"] }, "children": [
    { "name": "First" }, { "name": "Second" },
    { "position": [10, 0, 0], "BoxCollider": { "isArea": true, "size": [4, 4, 4] }, "LocationSavingObject": {},
      "TaunCity_RoofHide": { "Roof": "First" }, "SaverLoaderSimpleRoof": {} },
    { "position": [20, 0, 0], "BoxCollider": { "isArea": true, "size": [4, 4, 4] }, "LocationSavingObject": {},
      "TaunCity_RoofHide": { "Roof": "Second" }, "SaverLoaderSimpleRoof": {} }] })";
  beginWith(town);
  // He enters only the second area, from 18 to 22, so the first roof must still be there in the
  // next run.
  putHero({20, 0, 0});
  restart();
  beginWith(town);
  EXPECT_TRUE(named("First").active());
  EXPECT_FALSE(named("Second").active());
}

TEST_F(PlaceScripts, OnlySomeContainersOfAGroupAreThereAndTheSameOnesNextTime) {
  beginWith(R"({ "HospitaleLootController": { "HideLootModels": true }, "children": [
    { "HospitaleLootHelper": { "NeedCount": 2, "Loot": "loot/places/hospital" }, "children": [)" +
            crates(5) + "] }] }");
  const auto filled = [] {
    std::vector<float> places;
    for (const Object* crate : every("World/Box_Crate"))
      places.push_back(stacksIn(*crate) > 0 ? crate->position().x : -1);
    return places;
  };
  const std::vector<float> first = filled();
  // Two of the five are wanted and the models of the others are hidden, so only filled crates are
  // left to be found.
  EXPECT_EQ(first.size(), 2u);
  EXPECT_EQ(std::ranges::count(first, -1), 0);
  go(kBareScene);
  EXPECT_EQ(filled(), first);
}

TEST_F(PlaceScripts, BlueprintPiecesAreSpreadEvenlyAndTheirBoxesMarked) {
  content("templates/Sign.json", "{}");
  beginWith(
      R"({ "AddBlueprintPicesToContainer": { "UseQuestGraph": true, "StartMessage": "Scatter", "Exclamatory": "templates/Sign",
    "ItemSetting": { "Item": "Resources_BlueprintSteeldoganchor", "Count": 4 } }, "children": [)" +
      crates(2) + "] }");
  QuestRuntime::send(nullptr, "Scatter");
  // Sent twice on purpose: the pieces are to be spread only once. Four pieces over two crates make
  // 2 each; a second round would make it 4.
  QuestRuntime::send(nullptr, "Scatter");
  advance(1.5);
  findFirst<AddBlueprintPicesToContainer>()->AddExclamationNote();
  go(kBareScene);
  ASSERT_EQ(every("World/Box_Crate").size(), 2u);
  // The marks are not part of the saved crates; this call puts them back after the place has been
  // entered again.
  findFirst<AddBlueprintPicesToContainer>()->LoadExclamationNote();
  for (Object* crate : every("World/Box_Crate")) {
    EXPECT_EQ(stacksIn(*crate), 2);
    EXPECT_TRUE(crate->descendant("Sign(Clone)"));
  }
}

TEST_F(PlaceScripts, AChestHoldsAllPiecesAndWhoeverLosesThemWhileCraftingGetsThemBack) {
  // The quest's only condition is a manual one, so it does not complete by itself while the test
  // runs.
  content("quests/Story/bridge/Side_OperationSteelBrackets_repair2.json",
          R"({ "nodes": [{ "id": "CraftAncords", "next": [], "conditions": [{ "Manual": {} }] }] })");
  beginWith(R"({ "AddBlueprintPicesToContainerSimple": { "QuestChest": "Box_Crate",
    "ItemSetting": { "Item": "Resources_BlueprintSteeldoganchor" } }, "children": [)" +
            crates(1) + "] }");
  advance(1.5);
  const Object& chest = *every("World/Box_Crate").at(0);
  ASSERT_EQ(stacksIn(chest), 1);
  // The document gives no Count, and the three pieces lie in the chest as one stack.
  EXPECT_EQ(chest.find<Box>()->items().at(0)->currentStackSize, 3u);

  const auto carried = [] { return Inventory::GetItemCount(ItemName::Resources_BlueprintSteeldoganchor, false); };
  for (int piece = 0; piece < 3; ++piece) Inventory::AddItem(ItemName::Resources_BlueprintSteeldoganchor);
  go("Home");
  // He comes back with one of his three pieces while the crafting quest is active. The missing two
  // are given a little after he has entered, not at once.
  Inventory::RemoveItem(ItemName::Resources_BlueprintSteeldoganchor, 2, false);
  giveQuest(QuestRuntime::findQuest("Side_OperationSteelBrackets_repair2"));
  go(kBareScene);
  EXPECT_EQ(carried(), 1u);
  advance(1.5);
  EXPECT_EQ(carried(), 3u);
}

TEST_F(PlaceScripts, BridgesStayBrokenUntilRepairedOrTheirTimeIsUp) {
  beginWith(R"({ "RepairObjectsController": { "SaveName": "Bridges", "WaitTime": 24, "EnableBrokenProbability": 1,
    "ListOfObjects": [{ "Broken": "A" }, { "Broken": "B" }] }, "children": [{ "name": "A" }, { "name": "B" }] })");
  findFirst<RepairObjectsController>()->OnRepair(named("A"));
  // Each entry is the place in the list and whether it is broken: A is number 0 and now whole, B
  // is number 1 and still broken.
  EXPECT_EQ(PlayerPrefsExtend::GetString("Bridges"), "0/false:1/true");
  // The hours add up: after 23 the repair still holds, after 25 the 24 are over and, with a
  // probability of 1, A is broken again. B was never repaired.
  for (const auto& [hours, isBroken] : {std::pair{23, false}, {2, true}}) {
    time().setWall(time().wall() + std::chrono::hours(hours));
    go(kBareScene);
    EXPECT_EQ(named("A").active(), isBroken);
    EXPECT_TRUE(named("B").active());
  }
}

TEST_F(PlaceScripts, TheSmallMapShowsWhatIsNearAndNotHidden) {
  beginWith(R"({ "name": "Near", "position": [16.5, 0, 0], "MapMarker": {} },
    { "name": "Far", "position": [17.5, 0, 0], "MapMarker": {} }, { "name": "Hidden", "MapMarker": {} },
    { "name": "Exit", "position": [25, 0, 0], "MapMarker": { "NotDisable": true } })");
  named("Hidden").find<MapMarker>()->hide();
  // The limit lies between 16.5 and 17.5 from him. The exit at 25 is beyond it and shows only
  // through NotDisable, while the hidden one stands nearest of all and must stay away.
  advance(1.1);
  for (const auto& [name, isSeen] : {std::pair{"Near", true}, {"Far", false}, {"Hidden", false}, {"Exit", true}}) {
    EXPECT_EQ(named(name).find<MapMarker>()->isVisible(), isSeen) << name;
  }
}

TEST_F(PlaceScripts, TheLargeMapRemembersItsZoomAndGoesBackIntoItsCorner) {
  begin(kForest);
  BigMapController& map = *BigMapController::Instance;
  const Object& picture = map.miniMapRectTransform->object();
  const Object* corner = picture.parent();
  map.BigMapShow();
  EXPECT_EQ(picture.localScale().x, 2);
  // Nine steps are more than the zoom allows, so it stops at 4. That is also what the next opening
  // finds, although the small map went back to 1 in between.
  for (int step = 0; step < 9; ++step) map.mapDragging->OnZoomIn();
  map.BigMapHide();
  EXPECT_EQ(picture.parent(), corner);
  EXPECT_EQ(picture.localScale().x, 1);
  map.BigMapShow();
  EXPECT_EQ(picture.localScale().x, 4);
  map.mapDragging->ResetZoom();
  EXPECT_EQ(picture.localScale().x, 2);

  // The map has to be laid out before the pointer is set on its middle, since the wheel counts
  // only over the map.
  frame();
  input().moveMouse(rectangleOf(map.mapDragging->object())->worldArea().centre());
  input().turnWheel({0, 1});
  frame();
  EXPECT_GT(picture.localScale().x, 2);
}

TEST_F(PlaceScripts, TheLargeMapDoesNotOpenBehindTheBag) {
  begin(kForest);
  // The bag's window is open first, and the map must refuse to open while it is.
  Status::Instance->BagButton->tap();
  advance(1);
  BigMapController::Instance->BigMapShow();
  EXPECT_FALSE(BigMapController::Instance->isFullScreenMap);
}

TEST_F(PlaceScripts, TheLargeMapOpensWithTheNextStepInSight) {
  begin(kForest);
  giveQuest(QuestRuntime::findQuest("Main_FamilyMan"));
  hearOut(1);
  advance(1);
  BigMapController& map = *BigMapController::Instance;
  map.BigMapShow();
  // The picture is larger than the part of it that can be seen, so a mark may exist and still lie
  // outside the view.
  const Area view = rectangleOf(map.mapDragging->object())->worldArea();
  const auto marks = map.miniMapRectTransform->object().findAllBelow<Image>();
  EXPECT_TRUE(std::ranges::any_of(marks, [&](const Image* mark) {
    return mark->sprite() == "quest_mark" && view.contains(mark->rectangle().worldArea().centre());
  }));
}

TEST_F(PlaceScripts, NoBoxHidesTheMarkOfHisStepOnTheMap) {
  begin("Event_DroneHunt");
  giveQuest(QuestRuntime::findQuest("Event_DroneHunt"));
  // Sets the finding step as done by hand, so the quest moves on to the step whose mark is looked
  // for.
  playerQuest("Event_DroneHunt")->node("Find")->setState(QuestRuntime::NodeState::True);
  hearOut();
  putHero({-9, 0, -3});  // from afar no box is shown
  advance(2);
  const auto icons = BigMapController::Instance->miniMapRectTransform->object().findAllBelow<Image>();
  const auto mark = std::ranges::find(icons, "quest_mark", [](const Image* icon) { return icon->sprite(); });
  ASSERT_NE(mark, icons.end());
  const Vector2 middle = (*mark)->rectangle().worldArea().centre();
  // Only the icons that follow the mark in the list are asked, as those are drawn after it and
  // could cover its middle.
  EXPECT_TRUE(std::none_of(mark + 1, icons.end(),
                           [&](const Image* icon) { return icon->rectangle().worldArea().contains(middle); }));
}

TEST_F(GameTest, FogIsToldOnlyOfCirclesThatCountAndAreNearTheScreen) {
  content("materials/Fog.json", R"({ "class": "Material" })");
  content("templates/Map.json", R"({ "FogOfWarEffect": { "Shader": "materials/Fog", "locationParentsWrapper": "Land" },
    "children": [{ "name": "Land", "children": [
      { "tag": "FogSpot", "Spot": { "circleRadius": 20 } },
      { "tag": "FogSpot", "position": [5, 0, 0], "Spot": { "circleRadius": 10 } },
      { "tag": "FogSpot", "position": [15, 0, 0], "Spot": { "circleRadius": 10 } },
      { "tag": "FogSpot", "position": [900, 0, 0], "Spot": {} }] }] })");
  const FogOfWarEffect* fog = place<FogOfWarEffect>("Map");
  frame();
  // Of four circles one does not count: at 5 with radius 10 it reaches only to 15 and lies wholly
  // inside the first, which reaches to 20. The one at 15 reaches to 25 and stays.
  EXPECT_EQ(fog->points.size(), 3u);
  EXPECT_EQ(fog->currentMaterial->number("pCount"), 2);
  // Moves the land so that the far circle comes to the middle and the others leave the screen. It
  // names no radius of its own and so reports 50.
  fog->locationParentsWrapper->setPosition({-900, 0, 0});
  frame();
  EXPECT_EQ(fog->currentMaterial->number("pCount"), 1);
  EXPECT_EQ(fog->currentMaterial->list("pRadius").at(0).x, 50);
}

TEST_F(PlaceScripts, HowLoudItWasIsOnTheBarAgain) {
  beginWith(R"({ "name": "Before", "NoiseController": { "noiseLevel": 40 }, "SaverLoaderNoise": {} },
    { "name": "After", "NoiseController": {}, "SaverLoaderNoise": {} })");
  // The data goes straight from one saver to the other, so this tests the pair of SavedDataJson
  // and LoadData without a stored place.
  named("After").find<SaverLoaderObjectBase>()->LoadData(
      named("Before").find<SaverLoaderObjectBase>()->SavedDataJson());
  frame();
  EXPECT_EQ(named("After").find<Noise::NoiseController>()->noiseLevel, 40);
  // The bar runs from 0 to 1, so a noise of 40 shows as 0.4; it takes a frame to follow.
  EXPECT_FLOAT_EQ(Status::Instance->NoiseBar->value(), 0.4f);
}

TEST_F(PlaceScripts, EnemiesAreFoundAmongThoseOfTheGameAndOfTheScene) {
  beginWith(R"({ "ResourcesPrefabs": { "enemies": ["Stray"] }, "children": [{ "name": "Stray" }] })");
  const ResourcesPrefabs& enemies = *ResourcesPrefabs::Instance;
  EXPECT_EQ(enemies.GetPrefabEnemyByName("Enemies/Walker")->name(), "Walker");
  // A name from the scene's own list gives back that very object and not a copy, and a name known
  // to neither gives null.
  EXPECT_EQ(enemies.GetPrefabEnemyByName("Enemy/Stray"), &named("Stray"));
  EXPECT_FALSE(enemies.GetPrefabEnemyByName("Enemy/Nobody"));
}

TEST_F(GameTest, TheStandAloneLoadingScreenLeavesTimeToRead) {
  content("scenes/Next.json", "[]");
  // The name is stored before the component is added, since that is where it learns which scene
  // comes next.
  Stored::kNameNextScene.set("Next");
  createObject("Screen").add<ScenePreloading>();
  // After 3 the screen must still be there, and by 3.5 it must be gone.
  advance(3);
  EXPECT_NE(scenes().active().name(), "Next");
  advance(0.5);
  EXPECT_EQ(scenes().active().name(), "Next");
}

}  // namespace
