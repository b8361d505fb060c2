/*
 * Exercises building, moving, improving, damaging, repairing and taking down pieces on the grid,
 * mostly through calls on base, the same object that the windows and buttons act upon. A test
 * usually builds its surroundings, gives items, then selects a piece or takes one in hand before
 * it calls the action, because the action works on whatever is current. Outcomes are read from
 * three places: the hint left by a refusal, the records in model(), and what owned() counts, which
 * includes the contents of boxes. Where the saved state matters, playAgain or comeHome comes
 * between the action and its checks, and records are then usually fetched anew. Tests that depend
 * on chance hand in their numbers with draws first.
 */
#include "engine/core/calendar.h"
#include "engine/navigation/navigation.h"
#include "engine/physics/collider.h"
#include "engine/platform/input.h"
#include "engine/platform/window.h"
#include "engine/scenery/camera.h"
#include "engine/widgets/controls/control.h"
#include "game/building/building_damage_controller.h"
#include "game/building/building_events.h"
#include "game/building/grid_markers.h"
#include "game/building/windows/box_sticker_manager.h"
#include "game/building/windows/building_hints.h"
#include "game/building/windows/building_resource_controller.h"
#include "game/building/windows/repair_building_wnd_controller.h"
#include "game/core/energy_generator_behaviour.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/saved_game.h"
#include "game/environment/tornado.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/scripts/rubble.h"
#include "game/world/countdown.h"
#include "game/world/interaction/container_object.h"
#include "game/world/mechanisms/mechanism_trigger.h"
#include "game/world/mechanisms/mechanism_ui.h"
#include "tests/game/building/base_test.h"

namespace {

using BuildingTest = BaseTest;

// Reports a countdown that does not run down, so the object that carries it counts as busy for as
// long as the component exists. One test adds it to an empty box to have it refused and destroys
// it again to lift the block.
struct Brew : Component, ICountdown {
  float Countdown() const override { return 1; }
};
REGISTER(Brew)

TEST_F(BuildingTest, BuildingAndCraftingTakeFromTheirBoxesInTheirOwnOrder) {
  // A wall costs three wood. Of the five at hand, one comes from the bag and two from the first
  // box, which leaves one there, while the box that was built keeps its one. The second wall then
  // fails, as only two are left.
  build("Floor", {5, 5});
  Box& built = boxOf(build("Box", {5, 5}));
  Box& first = *findObject("FirstBox")->find<Box>();
  give(Resources_Wood, 1);
  put(first, Resources_Wood, 3);
  put(built, Resources_Wood, 1);

  takeInHand("Wall", {5, 5, Top});
  ASSERT_TRUE(base->PlaceBuildingItem());
  EXPECT_EQ(first.items().at(0)->currentStackSize, 1u);
  EXPECT_FALSE(base->PlaceBuildingItem());
  EXPECT_EQ(hint, BuildingHints::notEnough());

  // Crafting goes to the built box first, the reverse of what the wall did: its only wood is taken
  // and the slot becomes empty. The one wood still owned after reloading is therefore the one in
  // the first box.
  EXPECT_EQ(Stock::forCrafting().take(static_cast<uint32_t>(Resources_Wood), 1), 1u);
  EXPECT_FALSE(built.items().at(0));
  playAgain();
  EXPECT_EQ(owned(Resources_Wood), 1u);
  EXPECT_EQ(model().GetCollectionItemsCount(), 3);
}

TEST_F(BuildingTest, ARefusalSaysWhyAndCostsNothing) {
  // The rock has a collider but no record in the model, so cell {9, 9} is refused because of what
  // stands there in the scene and not because of anything that was built.
  Object& rock = createObject("Rock");
  rock.setPosition(base->controllerAt({9, 9})->object().position() + kUp * 0.5f);
  rock.add<BoxCollider>();
  build("Floor", {5, 5});
  build("Fence", {6, 5, Left});
  build("Box", {5, 5});
  build("Garden", {12, 12});
  give(Resources_Wood, 20);
  give(Furniture_Garden);

  // The reasons come in two kinds: the general message for a cell that something in the scene
  // occupies, and the blueprint's own hint when its rules are broken. The wall on the right of {5,
  // 5} would share an edge with the fence on the left of {6, 5}. The garden at {10, 10} meets the
  // rock at {9, 9} because it covers more cells than the one it is named by.
  const std::tuple<const char*, Cell, std::string> cases[] = {{"Floor", {9, 9}, BuildingHints::cellIsTaken()},
                                                              {"Floor", {5, 5}, blueprint("Floor").hintLocalize()},
                                                              {"Wall", {5, 5, Right}, blueprint("Wall").hintLocalize()},
                                                              {"Wall", {8, 8, Right}, blueprint("Wall").hintLocalize()},
                                                              {"Ladder", {2, 2}, blueprint("Ladder").hintLocalize()},
                                                              {"Garden", {1, 9}, blueprint("Garden").hintLocalize()},
                                                              {"Garden", {10, 10}, BuildingHints::cellIsTaken()},
                                                              {"Floor", {12, 12}, blueprint("Floor").hintLocalize()}};
  for (const auto& [name, cell, reason] : cases) {
    takeInHand(name, cell);
    EXPECT_FALSE(base->PlaceBuildingItem()) << name;
    EXPECT_EQ(hint, reason) << name;
  }
  // Eight refusals must leave the wood untouched and the model with just the four pieces built at
  // the start. A price taken before the check would show up here.
  EXPECT_EQ(owned(Resources_Wood), 20u);
  EXPECT_EQ(model().GetCollectionItemsCount(), 4);

  // A piece that covers several cells needs floor under each of them. The only floor near is the
  // one at {5, 5}, and the hint has to name the size so that the player knows how much is needed.
  give(Furniture_MeltingPlant);
  takeInHand("Melting Plant", {5, 5});
  EXPECT_FALSE(base->PlaceBuildingItem()) << "three of its four cells have no floor";
  EXPECT_NE(hint.find("2 x 2"), std::string::npos) << hint;
}

TEST_F(BuildingTest, OneButtonLaysFloorsTogetherAndWallsAllRoundThem) {
  // Enough for four floors and eight walls at three wood each; pieces that come from build are not
  // paid from this. No cell is chosen between placements, so the assistant has to move on to the
  // next fitting one by itself.
  give(Resources_Wood, 12 * 3);
  takeInHand("Floor", {5, 5});
  for (int floor = 0; floor < 4; ++floor) ASSERT_TRUE(base->PlaceBuildingItem());
  for (const auto& floor : model().GetBuiltFloors()) EXPECT_TRUE(model().IsFloorNearConstruction(floor->CellItem()));

  // The first half only asks that the floors touch one another, not which shape they form. The
  // second half needs a known square of two by two, so it starts again with fixed cells.
  base->ResetBuildingData();
  for (const Cell cell : {Cell(5, 5), {6, 5}, {5, 6}, {6, 6}}) build("Floor", cell);
  takeInHand("Wall", {5, 5, Bottom});
  for (int wall = 0; wall < 8; ++wall) ASSERT_TRUE(base->PlaceBuildingItem());
  // A square of two by two has eight outer edges. One room with eight walls proves that none of
  // them went to an inner edge, and the roof then has one shingle for each of the four cells.
  ASSERT_EQ(model().CalculateRooms().size(), 1u);
  EXPECT_EQ(model().CalculateRooms().begin()->second.size(), 8u);
  base->DrawRoofs();
  EXPECT_EQ(base->roofShingleCont->children().size(), 4u);
}

// The player taps "Place" wherever the game has put it.
TEST_F(BuildingTest, NothingIsPutIntoADoorwayByItself) {
  for (const Cell cell : {Cell(5, 5), {6, 5}, {7, 5}}) build("Floor", cell);
  build("Door", {5, 5, Left});
  give(Furniture_Box, 3);
  Inventory::SetCurrentSkillbarItem(Furniture_Box, 0, 1);  // what lies in a pocket can be placed, too
  openTab(BuildingType::Furniture);
  base->SetCurrentBuildingItem(blueprint("Box"), false, BuildingAssistant::BuildingModes::Create);
  const std::vector<int> columns{6, 7, 5};  // the doorway when nothing else is left
  for (const int column : columns) {
    // The same cell is asked for every time, so a change of column is the assistant's own doing.
    // There are three boxes for three floors: columns 6 and 7 fill up first, and column 5, where
    // the door is, comes last.
    base->InitCell(Cell(5, 5), true, true);
    EXPECT_EQ(base->currentCell->mapI, column);
    ASSERT_TRUE(base->PlaceBuildingItem());
  }
}

// The first lesson asks for a wall on the floor that he has just laid, and no wall is put up where he stands.
TEST_F(BuildingTest, AFloorGoesBesideHisFeetSoThatItsWallCanFollow) {
  give(Resources_Wood, 6);
  openTab(BuildingType::Building);
  // Marks the cell as the one the hero stands in. Six wood pay for exactly one floor and one wall,
  // so neither piece can be placed twice by mistake.
  base->cellAt(5, 5)->isPlacedHero = true;
  for (const char* piece : {"Floor", "Wall"}) {
    // Forgetting the current cell makes each piece choose its place from the requested cell again.
    // Otherwise the wall could simply inherit the cell of the floor.
    base->currentCell.reset();
    base->SetCurrentBuildingItem(blueprint(piece), true, BuildingAssistant::BuildingModes::Create);
    base->InitCell(Cell(5, 5), true, true);
    ASSERT_TRUE(base->PlaceBuildingItem()) << piece << ": " << hint;
  }
  EXPECT_FALSE(model().IsFloorExistInCell(5, 5));
}

TEST_F(BuildingTest, AThingThatIsBeingMovedStaysSavedWhereItWas) {
  build("Floor", {5, 5});
  build("Floor", {6, 5});
  put(boxOf(build("Box", {5, 5})), Resources_Rope, 3);
  select(base->buildedItemsGO.back());
  // Lifting the box and pointing at another cell must not touch the saved record. Reloading
  // without placing it finds the box in column 5 with its three ropes.
  base->MoveCurrentBuildingItemGameObject();
  base->InitCell(Cell(6, 5), false, false);
  playAgain();
  EXPECT_EQ(model().GetBuiltFurniture().at(0)->cellI, 5);
  EXPECT_EQ(owned(Resources_Rope), 3u);

  // This time the move is completed. The new cell has to reach the saved game together with the
  // durability of 77 and the contents, so a move must not be treated as a fresh box. The record is
  // selected again because the base has been reloaded since.
  model().GetBuiltFurniture().at(0)->SetDurability(77);
  select(base->buildedItemsGO.back());
  base->MoveCurrentBuildingItemGameObject();
  base->InitCell(Cell(6, 5), false, false);
  ASSERT_TRUE(base->PlaceBuildingItem());
  playAgain();
  EXPECT_EQ(model().GetBuiltFurniture().at(0)->cellI, 6);
  EXPECT_EQ(model().GetBuiltFurniture().at(0)->durability, 77);
  EXPECT_EQ(owned(Resources_Rope), 3u);
}

TEST_F(BuildingTest, OnlyWhatIsEmptyGoesAndOnlyIntoABagWithRoom) {
  const auto floor = build("Floor", {5, 5});
  const auto box = build("Box", {5, 5});
  // The refusals are met one after another, and each obstacle is removed before the next is tried.
  // The box stays selected through its own refusals, so a refused attempt must not drop the
  // selection.
  select(floor);
  base->RemoveCurrentBuildingItemGameObject();
  EXPECT_EQ(hint, BuildingHints::floorCarriesSomething());

  put(boxOf(box), Resources_Rope, 1);
  select(box);
  base->PutBackInInventoryCurrentBuildingItemGameObject();
  EXPECT_EQ(hint, BuildingHints::isNotEmpty());

  // With its contents gone the box would be free to go, so the countdown is the only thing left
  // that can hold it back.
  boxOf(box).DestroyItems();
  auto& brew = box->buildingItemGO->add<Brew>();
  base->PutBackInInventoryCurrentBuildingItemGameObject();
  EXPECT_EQ(hint, BuildingHints::isBlocked());
  destroyNow(&brew);

  while (Inventory::AddItem(Weapons_Machete)) continue;
  // The loop above adds machetes until the bag takes no more. The box itself is now free to go,
  // and only the missing room stops it.
  base->PutBackInInventoryCurrentBuildingItemGameObject();
  EXPECT_EQ(hint, BuildingHints::bagIsFull());

  // Clearing the bag makes room for the box, and with the box gone the floor carries nothing and
  // can be removed too. One box owned and no buildings left shows that it was returned once and
  // not copied.
  Inventory::RemoveAllItemsInventory(false);
  base->PutBackInInventoryCurrentBuildingItemGameObject();
  select(floor);
  base->RemoveCurrentBuildingItemGameObject();
  playAgain();
  EXPECT_EQ(owned(Furniture_Box), 1u);
  EXPECT_EQ(base->GetAllBuldingsCount(), 0);
}

TEST_F(BuildingTest, AnImprovedBoxKeepsItsContentsAndItsSticker) {
  build("Floor", {5, 5});
  const auto box = build("Box", {5, 5});
  // The name under which the contents are saved is noted before the box is replaced, because the
  // end of the test checks that nothing stays behind under it.
  const std::string oldKey = box->buildingItemGO->find<ObjectSaverLoader>()->saveName();
  box->buildingItemGO->find<ObjectSaverLoader>()->SaveSticker(1, 2);
  EXPECT_FALSE(base->ImproveBuildingItemGameObject(box));

  // It pays from its own contents.
  for (const auto& row : BuildingModel::priceOfImproving(blueprint("Box"), blueprint("Middle Box"))) {
    // One more than the price of each material goes in, so that payment can be told from loss. The
    // improved box must hold exactly the surplus, which is one nail for the nails.
    put(boxOf(box), static_cast<ItemName>(row.item->ID()), row.amount + 1);
  }
  ASSERT_TRUE(base->ImproveBuildingItemGameObject(box));
  playAgain();
  EXPECT_EQ(base->buildedItemsGO.back()->buildingItem->blueprintName, "Middle Box");
  EXPECT_EQ(owned(Resources_Nails), 1u);
  EXPECT_EQ(base->buildedItemsGO.back()->buildingItemGO->find<ObjectSaverLoader>()->GetSticker()->stickerID, 2);
  EXPECT_FALSE(PlayerPrefsExtend::HasKey(oldKey));
}

TEST_F(BuildingTest, ABetterWallNeedsABetterFloorOnEitherSide) {
  build("Floor", {5, 5});
  // The wall on the right of {5, 5} is also the left edge of {6, 5}. Improving only the floor at
  // {6, 5} must therefore be enough to allow the stone wall.
  const auto beside = build("Floor", {6, 5});
  const auto wall = build("Wall", {5, 5, Right});
  give(Resources_StoneBlock, 6);
  give(Resources_Nails, 4);
  EXPECT_EQ(base->whyNotImprove(wall), BuildingHints::floorIsTooPlain(blueprint("Stone Wall")));
  ASSERT_TRUE(base->ImproveBuildingItemGameObject(beside));
  // The improved wall is recorded from the side of the better floor: column 5 on its right becomes
  // column 6 on its left. Keys put the row before the column. The materials given cover the floor
  // and the wall together and end at zero.
  EXPECT_EQ(base->ImproveBuildingItemGameObject(wall)->buildingItem->Key(), "Stone Wall_5_6_Left");
  EXPECT_EQ(owned(Resources_StoneBlock) + owned(Resources_Nails), 0u);
}

TEST_F(BuildingTest, OnlyWhatCarriesNothingIsTornDown) {
  const auto floor = build("Floor", {5, 5}), wall = build("Wall", {5, 5, Left}), box = build("Box", {5, 5});
  // Clears the hint first, because a refusal from an earlier call would otherwise be taken for
  // this one. An empty result thus means that no refusal was shown.
  const auto tearDown = [this](const BuildingAssistant::Built& built) {
    hint.clear();
    select(built);
    base->RemoveCurrentBuildingItemGameObject();
    return hint;
  };
  EXPECT_EQ(tearDown(floor), BuildingHints::floorCarriesSomething());
  select(box);
  const float before = box->buildingItem->rotateAngle;
  // Each turn adds 90 degrees, and the angle wraps at 360: starting from 180, three turns give
  // 450, which is stored as 90.
  for (int turn = 0; turn < 3; ++turn) base->RotateCurrentBuildingItemGameObject();
  EXPECT_EQ(box->buildingItem->rotateAngle, std::fmod(before + 270, 360.f));
  base->PutBackInInventoryCurrentBuildingItemGameObject();
  // The order matters: the wall goes before the floor it stands on, and the box has already left.
  // Tearing down returns no wood, unlike putting a piece back in the bag.
  for (const auto& built : {wall, floor}) EXPECT_EQ(tearDown(built), "");
  EXPECT_EQ(model().GetCollectionItemsCount(), 0);
  EXPECT_EQ(owned(Resources_Wood), 0u);
}

// The view glides to what he has tapped, and another cell gets under his finger.
TEST_F(BuildingTest, ADoubleTapMeansTheCellThatItsFirstOneHasMet) {
  Object& eye = createObject("Eye");
  eye.setPosition({0, 15, -5});
  eye.setRotation(Rotation::fromEuler({70, 0, 0}));
  eye.add<Camera>();
  takeInHand("Floor", {5, 5});
  advance(1);
  // The press gets a frame of its own before the release, so that both are noticed. The cell is
  // returned as a copy, since the current cell may change with the next tap.
  const auto tap = [&] {
    input().moveMouse(windowSize() * 0.6f);
    input().pressMouse(MouseButton::Left);
    frame();
    input().releaseMouse(MouseButton::Left);
    advance(0.1f);
    return *base->currentCell;
  };
  const Cell first = tap();
  // The pointer stays on the same spot of the window while the view moves under it. A second tap
  // after a tenth of a second still means the first cell, but after another half second the same
  // spot gives the cell that is now below it.
  EXPECT_EQ(tap(), first);
  advance(0.5f);
  EXPECT_NE(tap(), first) << "later it is a tap of its own";
}

TEST_F(BuildingTest, WhoHasOpenedTheFurnitureIsNotShownToItsTabAgain) {
  build("Floor", {5, 5});
  BuildingUIController::HideBuildingMode();
  const auto& box = blueprint("Box").resultItems;
  for (int have = 0; have < 2; ++have) ASSERT_TRUE(Inventory::RemoveItemsThenAdd(box, {}));
  openTab(BuildingType::Furniture);
  int shown = 0;
  // Counting starts only after the tab was opened by hand, so that opening does not count. Placing
  // a box and letting a frame pass must not raise the event.
  BuildingDeeds::SawFurnitureTab.add([&](const auto&, Object*) { ++shown; });
  takeInHand("Box", {5, 5});
  ASSERT_TRUE(base->PlaceBuildingItem()) << hint;
  frame();
  EXPECT_EQ(shown, 0);
}

TEST_F(BuildingTest, AMaterialThatIsHeldDownTellsAboutItself) {
  openTab(BuildingType::Building);
  auto& material = *findFirst<BuildingResourceController>();
  Object& tip = *findObject("resourceTipGO", Inactive::Include);
  PointerEvent finger;
  // Holding for 0.2 seconds shows nothing and holding for 0.3 does, so the delay lies between the
  // two. Letting go hides the tip in either case.
  for (const float seconds : {0.2f, 0.3f}) {
    material.onPress(finger);
    advance(seconds);
    EXPECT_EQ(tip.active(), seconds > 0.25f);
    material.onRelease(finger);
    EXPECT_FALSE(tip.active());
  }
  // The tip is asked for at the far corner of the window, where it would stick out on two sides.
  // It has to be pushed back until its upper right corner is inside.
  const Vector2 corner = windowSize();
  tip.find<BuildingResourceTipController>()->ShowResourceItemTip(*blueprint("Floor").requiredItems.front().item,
                                                                 {corner.x, corner.y, 0});
  const Area seen = needRectangle(tip).worldArea();
  EXPECT_TRUE(seen.high.x <= corner.x && seen.high.y <= corner.y);
}

TEST_F(BuildingTest, AKitAndWhatItBecomesShareOneLimitAtHome) {
  // Two blueprints are turned into a kit and its finished form. The shared assembled name ties
  // them together, and the finished one is made the only entry of the mechanism category, so that
  // the kit can become nothing else.
  auto& kit = blueprint("Bonfire");
  auto& finished = blueprint("Rack");
  const auto mechanisms = static_cast<size_t>(Framework::Inventory::BlueprintCategory::Mechanism);
  ItemManager::database()->craftingCategories[mechanisms]->blueprints = {&finished};
  finished.constructionType = BuildingAssistant::Blueprint::ConstructionTypes::FurnitureCompleted;
  finished.isCanAssembled = kit.isCanAssembled = kit.isLimitedCount = true;
  finished.assembledName = kit.assembledName = "Pyre";
  kit.maxCount = 1;

  // Assembling replaces the bonfire by the rack in the same cell, so the count stays at one. That
  // rack uses up the kit's limit of one at home, although no bonfire stands there any more. In the
  // village the same request is allowed.
  base->SaveAssembledFurniture(*build("Bonfire", {5, 5})->buildingItem);
  ASSERT_EQ(base->GetAllBuldingsCount(), 1);
  EXPECT_EQ(base->buildedItemsGO.back()->buildingItem->Key(), "Rack_5_5_Left");
  EXPECT_FALSE(base->IsBuildingPermitted(kit, {9, 9}, true));
  base->buildingScene = BuildingSceneName::BattlepassVillage;
  EXPECT_TRUE(base->IsBuildingPermitted(kit, {9, 9}, true));
}

TEST_F(BuildingTest, AKitWithPartsInItStaysUntilItBecomesAMill) {
  // Opens the mechanism window through the kit's own trigger and puts in whatever parts are in the
  // bag. Filling alone does not assemble anything; that takes the craft button.
  const auto buildIn = [&](const BuildingAssistant::Built& kit) {
    kit->buildingItemGO->find<Corvane::Inventory::MechanismTrigger>()->OnTriggerUsed(nullptr);
    Corvane::Inventory::MechanismUI::Instance->OnFillButtonClicked();
  };
  give(Resources_Fabric, 10);
  give(Resources_WoodPlank, 20);
  buildIn(build("Windmill Kit", {5, 5}));
  Corvane::Inventory::MechanismUI::Instance->window()->Hide();
  // The fabric is now inside the kit and not in the bag. After a reload the kit must still hold
  // its parts, which is why it cannot be put back.
  EXPECT_EQ(owned(Resources_Fabric), 0u);
  playAgain();
  select(base->buildedItemsGO.back());
  base->PutBackInInventoryCurrentBuildingItemGameObject();
  EXPECT_EQ(hint, BuildingHints::isNotEmpty());
  ASSERT_EQ(base->GetAllBuldingsCount(), 1);

  give(Resources_WoodPlank, 10);
  give(Resources_StoneBlock, 8);
  give(Resources_Bearing, 4);
  // The remaining parts go into the kit that was loaded again, so the earlier ones have to count
  // towards the price. The finished windmill takes over the cell, and no kit stays beside it.
  buildIn(base->buildedItemsGO.back());
  Corvane::Inventory::MechanismUI::Instance->OnCraftButtonClicked();
  playAgain();
  ASSERT_EQ(base->GetAllBuldingsCount(), 1);
  EXPECT_EQ(base->buildedItemsGO.back()->buildingItem->Key(), "Assembled Windmill_5_5_Left");
}

TEST_F(BuildingTest, ABedAtHomeBringsEnergyBackFaster) {
  createObject("Energy").add<EnergyGeneratorBehaviour>();
  for (const Cell cell : {Cell(5, 5), {6, 5}, {5, 6}, {6, 6}}) build("Floor", cell);
  build("Bed", {5, 5});
  frame();
  GameManager::Instance->SetEnergy(50);
  // A gain of 1.2 in 73 seconds is about one point a minute: 73 / 60 is 1.217. The tolerance of
  // 0.05 leaves about three seconds of play for the timing of frames.
  advance(73);
  EXPECT_NEAR(GameManager::Instance->Energy(), 51.2f, 0.05f);
}

TEST_F(BuildingTest, FixedFurnitureTakesTheFirstFreePoint) {
  blueprint("Stakes").constructionType = BuildingAssistant::Blueprint::ConstructionTypes::FurnitureFixed;
  Object& group = createObject("Stakes", base->furnitureFixedPoints);
  auto& points = group.add<FurnitureFixedPoints>().points;
  for (const float x : {1.f, 4.f}) points.emplace_back(&createObject("Point", &group))->setPosition({x, 0, 0});
  // Places one piece without naming a cell, so the assistant has to pick the point. Resetting the
  // current item afterwards lets the next call start afresh.
  const auto placeOne = [&] {
    base->AutoBuildFurniture(&blueprint("Stakes"));
    EXPECT_TRUE(base->PlaceBuildingItem());
    base->ResetCurrentBuildingItem();
    return base->buildedItemsGO.back();
  };

  // Three pieces are enough for four placements, because the first one is taken back into the bag
  // before the last is placed.
  give(Furniture_Stakes, 3);
  const auto first = placeOne();
  EXPECT_EQ(placeOne()->buildingItemGO->position().x, 4);
  EXPECT_EQ(placeOne()->buildingItemGO->position().x, 1) << "with all points taken it goes to the first again";
  select(first);
  base->PutBackInInventoryCurrentBuildingItemGameObject();
  EXPECT_EQ(placeOne()->buildingItemGO->position().x, 1);
}

TEST_F(BuildingTest, OneWalksUpTheStepsAndThroughAWallOnlyWhenItHasFallen) {
  build("Floor", {5, 5});
  const auto place = [&](Cell cell) {
    return base->controllerAt(cell)->object().position().atHeight(base->heightAt(cell));
  };
  // Leaves building mode before asking for a path. The path must also be complete, since a route
  // that ends short of the floor would not mean that he can get there.
  const auto isOpen = [&] {
    BuildingUIController::HideBuildingMode();
    NavigationPath path;
    return navigation().findPath(place({9, 5}), place({5, 5}), path) && path.complete();
  };
  EXPECT_FALSE(isOpen());
  build("Ladder", {6, 5});
  EXPECT_TRUE(isOpen());
  // The wall stands on the edge between the ladder's cell and the floor, and so closes the only
  // way up.
  const auto wall = build("Wall", {5, 5, Right});
  EXPECT_FALSE(isOpen());
  // A wall starts with 200, so 230 leaves -30. Durability is not cut off at zero, and anything at
  // or below it has to be treated as fallen, also by the navigation.
  base->BringDamageBuilding(*wall->buildingItem, 230);
  EXPECT_EQ(wall->buildingItem->durability, -30);
  EXPECT_TRUE(isOpen());

  // Two of its three logs are still of use.
  frame();
  // The number drawn settles how much of the price can be saved from the rubble. It must be handed
  // in before the interaction starts.
  draws({67});
  wall->buildingItemGO->findBelow<BuildingDestroyedController>()->ApplyInteraction();
  advance(1);
  EXPECT_EQ(owned(Resources_Wood), 2u);
  EXPECT_EQ(model().GetConstructionCount(), 0);
}

TEST_F(BuildingTest, TheRubbleOfABoxKeepsWhatAQuestNeeds) {
  build("Floor", {5, 5});
  const auto box = build("Box", {5, 5});
  put(boxOf(box), Resources_IslandKey, 1);
  put(boxOf(box), Resources_Nails, 10);
  base->BringDamageBuilding(*box->buildingItem, 10000);
  // The key comes through whole while the nails shrink with the number drawn: 20 percent of 10
  // leaves 2. Items a quest needs must not be subject to this loss.
  draws({20, 20, 20, 20});
  base->RemoveDestroyedObject(*box->buildingItem);
  EXPECT_EQ(owned(Resources_IslandKey), 1u);
  EXPECT_EQ(owned(Resources_Nails), 2u);
}

TEST_F(BuildingTest, BlowsAreSavedWithTheGameAndWhenHeLeavesHome) {
  build("Floor", {5, 5});
  const auto wall = build("Wall", {5, 5, Left})->buildingItem;
  // Builds a new model from storage each time, so it sees only what has been written. Reading the
  // live record would show the damage even if it had never been saved.
  const auto saved = [] { return BuildingModel(BuildingSceneName::Home).GetAllConstructions().at(0)->durability; };
  base->BringDamageBuilding(*wall, 50);
  SavedGame::askForSave();
  frame();
  EXPECT_EQ(saved(), 150);
  // The second blow is not followed by a request to save. Coming home has to store it, which takes
  // the saved value from 150 to 120.
  base->BringDamageBuilding(*wall, 30);
  comeHome();
  EXPECT_EQ(saved(), 120);
}

TEST_F(BuildingTest, TheRepairWindowBeginsWithWhatNeedsItMost) {
  for (const int column : {5, 6}) build("Floor", {column, 5});
  build("Rustic Chair", {5, 5});
  const auto box = build("Box", {6, 5});
  // With 10 left the box is in a worse state than the chair, so it must come first although the
  // chair was built earlier.
  box->buildingItem->SetDurability(10);
  BuildingUIController::HideBuildingMode();
  BuildingUIController::OpenRepairBuildingWnd(nullptr);
  const auto* repair = findFirst<RepairBuildingWndController>();
  repair->buildingTypeGroup->object().child("FurnitureTab")->find<Toggle>()->setOn(true);
  EXPECT_EQ(repair->mainIcon->sprite(), blueprint("Box").resultItems.front().item->icon());

  // It is smashed before he has decided.
  base->BringDamageBuilding(*box->buildingItem, 10);
  // The blow takes the last 10 points. The open window has to drop the fallen box by the next
  // frame and show the chair, so that no repair is offered for a thing that is gone.
  frame();
  EXPECT_EQ(repair->mainIcon->sprite(), blueprint("Rustic Chair").resultItems.front().item->icon());
}

TEST_F(BuildingTest, ARepairGoesAsFarAsItIsPaidFor) {
  using enum RepairOffer::PriceType;
  build("Floor", {5, 5});
  const BuildingItems walls{build("Wall", {5, 5, Left})->buildingItem, build("Wall", {5, 5, Top})->buildingItem};
  struct Case {
    float first, second;
    int wood;
    int percent;  // afterwards
  };
  // Two walls of 200 make 400 points, and three wood restore 200. From 100 and 100, one wood adds
  // 66.7, and 266.7 of 400 rounds to 67. A full repair from 200 and 0 takes only three of twenty
  // wood. The last missing point on each wall still costs a whole wood. At -9920 the three wood
  // vanish in the deficit; the wall counts as zero, so the other alone gives 50 percent.
  for (const Case& c :
       {Case{100, 100, 1, 67}, {200, 0, 20, 100}, {199, 199, 1, 100}, {-9920, 200, 3, 50}, {50, 50, 0, 25}}) {
    walls[0]->SetDurability(c.first);
    walls[1]->SetDurability(c.second);
    Inventory::RemoveAllItemsInventory(false);
    give(Resources_Wood, c.wood);
    base->RepairBuiltItems(RepairOffer(walls), Resources);
    EXPECT_EQ(RepairOffer::GetDurabilityPercent(walls), c.percent) << c.first;
    EXPECT_EQ(owned(Resources_Wood), c.wood == 20 ? 17u : 0u) << c.first;
  }

  // The walls still stand at 50 each. Gold for four sixths of the price restores four sixths of
  // the missing 300 points: 100 + 200 is 300 of 400, or 75 percent, and all the gold is spent.
  RepairOffer offer(walls);
  offer.requiredGold = 6;
  GameManager::Instance->SaveGold(4);
  base->RepairBuiltItems(offer, Gold);
  EXPECT_EQ(RepairOffer::GetDurabilityPercent(walls), 75);
  EXPECT_EQ(GameManager::Instance->gold(), 0);
}

TEST_F(BuildingTest, InAVillageTheWindowRepairsTheVillage) {
  comeHome("BattlepassVillage");
  GameManager::Instance->SaveGold(10000);
  BuildingUIController::OpenRepairBuildingWnd(nullptr);
  auto* repair = findFirst<RepairBuildingWndController>();
  repair->RepairForGold();
  repair->repairConfirmWnd->ConfirmRepair();
  // A new model is read from storage, so the repair must have been saved under the village and not
  // under the home base.
  EXPECT_EQ(
      RepairOffer::GetDurabilityPercent(BuildingModel(BuildingSceneName::BattlepassVillage).GetAllConstructions()),
      100);
  EXPECT_FALSE(findFirst<RepairBuildingWndController>()->repairInfContBtns->active());
}

TEST_F(BuildingTest, InAVillageHisEmptyBoxGivesWayToNothing) {
  comeHome("BattlepassVillage");
  build("Floor", {5, 5});
  auto& box = *build("Box", {5, 5})->buildingItemGO->find<ContainerObject>();
  box.boxTrigger->FirstCheck = false;
  // Makes sure that the box really counts as empty; with something in it, the distance of zero
  // would prove nothing about empty boxes.
  ASSERT_TRUE(box.boxTrigger->isEmpty());
  EXPECT_EQ(box.metresAside(), 0) << "he may want to fill it";
}

TEST_F(BuildingTest, EveryDayAwayWearsTheHomeBeforeItIsSetUp) {
  build("Floor", {5, 5});
  const auto wall = build("Wall", {5, 5, Left})->buildingItem;
  // Time away is counted in days to the nearest one, and each takes a point: 35 hours make one day
  // (13 to 12), 37 hours make two (12 to 10). The rounds build on each other, as only the first
  // sets the durability. Thirty days stop at zero, unlike blows, which go below it, and a fallen
  // wall does not wear further.
  for (const auto& [hours, left] : {std::pair(35, 12.f), {37, 10.f}, {24 * 30, 0.f}, {48, 0.f}}) {
    if (hours == 35) wall->SetDurability(13);
    BuildingDamageController::SetDateLastVisit(trustedLocalNow() - TimeSpan::ofHours(hours));
    comeHome();
    EXPECT_EQ(wall->durability, left) << hours;
  }
  EXPECT_FALSE(base->recordOf(*wall)->buildingItemModel->active());
  EXPECT_EQ(model().GetBuiltFloors().at(0)->durability, 200);
}

TEST_F(BuildingTest, AWaveHitsOnlyWhatStandsOutermostInItsBand) {
  // The second wall stands further right in the same row as the first, so an attack from the right
  // meets it first and it shields the one behind. The third is in a row far away from the band
  // that is hit.
  const BuildingItems walls{piece("Wall", {3, 4}), piece("Wall", {5, 4}), piece("Wall", {3, 20})};
  for (const auto& wall : walls) model().AddItemToCollection(wall);
  draws({2, 1, static_cast<int>(BuildingDamageController::WaveDirections::FromRight), 0, 80});
  findFirst<BuildingDamageController>()->RunZombieWaveAttack(1);
  EXPECT_EQ(std::tuple(walls[0]->durability, walls[1]->durability, walls[2]->durability), std::tuple(200, 160, 200));
}

TEST_F(BuildingTest, ATornadoTearsAtWhatItPassesUntilThatHasFallen) {
  build("Floor", {5, 5});
  const auto wall = build("Wall", {5, 5, Left});
  const auto far = build("Fence", {20, 20, Left});
  BuildingUIController::HideBuildingMode();
  Object& tornado = instantiate(*loadTemplate("environment/effects/Tornado"), wall->buildingItemGO->position(), {});
  // Keeps the tornado over the wall, so that the number of blows depends on time alone.
  tornado.findBelow<TornadoMovement>()->setEnabled(false);
  const float whole = wall->buildingItem->durability;
  advance(3.5);
  EXPECT_EQ(wall->buildingItem->durability, whole - 30);
  // Blows take 10 each: 15 becomes 5 and then -5. Four seconds would allow more, so staying at -5
  // shows that the tornado leaves a fallen wall alone.
  wall->buildingItem->durability = 15;
  advance(4);
  EXPECT_EQ(wall->buildingItem->durability, -5);
  EXPECT_EQ(far->buildingItem->durabilityPercent(), 100);
}

TEST_F(BuildingTest, RaidersReachAnInnerRoomOnlyThroughTheOuterOne) {
  addRoom(model(), {2, 2, 6, 6}, "Brick Wall");
  // The last wall of the brick room gives way to a stone one on the right of {6, 6}, just behind
  // the stakes at {7, 6}. The outline has to stay closed, or the hall would not count as a room.
  model().RemoveItemFromCollection(*model().GetAllBuildingItems().back());
  model().AddItemToCollection(piece("Stone Wall", {6, 6, Right}));
  addRoom(model(), {4, 4, 4, 4});
  const auto stakes = piece("Stakes", {7, 6}), inHall = piece("Box", {2, 2}), inVault = piece("Box", {4, 4});
  for (const auto& item : {stakes, inHall, inVault}) model().AddItemToCollection(item);

  draws({75, 0});
  EXPECT_EQ(base->RunRaiderAttack(), BuildingItems{stakes});
  EXPECT_FALSE(stakes->isRuined());

  base->raDamageL1Chances = 50;
  draws({74, 50});
  // The targets come back from the outside inwards: the stakes, then the box in the hall. The box
  // in the inner room stays out of the list, even when the raiders get past the outer wall.
  EXPECT_EQ(base->RunRaiderAttack(), (BuildingItems{stakes, inHall}));
  EXPECT_TRUE(stakes->isRuined());
}

TEST_F(BuildingTest, AStickerIsPaidForAndOnlyGoesAfterAQuestion) {
  build("Floor", {5, 5});
  auto* saver = build("Box", {5, 5})->buildingItemGO->find<ObjectSaverLoader>();
  BoxStickerManager& stickers = *BoxStickerManager::Instance;
  // Goes the whole way a player would: opens the window for this box, picks a style and presses
  // buy. Whether a question is asked first depends on a sticker being there already.
  const auto buyTreasure = [&] {
    stickers.OpenWindow(saver, static_cast<int>(Furniture_Box));
    findObject("Treasures")->find<Toggle>()->setOn(true);
    stickers.OnBuyButton();
  };
  GameManager::Instance->SaveGold(4);
  buyTreasure();
  EXPECT_FALSE(saver->GetSticker());
  EXPECT_FALSE(findObject("Danger"));

  // A sticker costs 5, so 11 becomes 6 after the first purchase. The second could still be paid
  // for, so it is only the refusal of the question that keeps the gold at 6.
  GameManager::Instance->SaveGold(11);
  buyTreasure();
  buyTreasure();
  stickers.confirmWindow->OnNegativeButton();
  EXPECT_EQ(saver->GetSticker()->styleID, 2);
  EXPECT_EQ(GameManager::Instance->gold(), 6);

  stickers.OnDeleteButton();
  stickers.confirmWindow->OnPositiveButton();
  // Deleting writes -1 for both numbers and keeps the key, so code that looks only for the key
  // would still find an entry.
  EXPECT_EQ(PlayerPrefsExtend::GetString(saver->saveName() + "_sticker"), "styleID=-1&stickerID=-1");
}

}  // namespace
