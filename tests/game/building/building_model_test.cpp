/*
 * Checks the stored model and the geometry of rooms directly, without placing anything through the
 * assistant. Models read their pieces from storage when they are made and write changes back at
 * once, so a second model made from the same key shows what was really saved. The room tests feed
 * walls into branches, derive closed outlines from them and then lay out roofs. Some use small
 * layouts worked out by hand, others random heaps of walls that must satisfy a general property.
 */
#include <set>

#include "engine/looks/model.h"
#include "engine/storage/stored_settings.h"
#include "engine/text/encodings.h"
#include "game/building/model/roof_layout.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/inventory/items/item_shape.h"
#include "tests/game/building/base_test.h"

namespace {

using enum Cell::Positions;

class BuildingModelTest : public GameTest {
 protected:
  // Sets the key instead of deleting it, because a home base without a stored entry comes up with
  // its first 37 pieces.
  static BuildingModel empty() {
    PlayerPrefsExtend::SetString("Home_BuildingData", "");
    return BuildingModel(BuildingSceneName::Home);
  }

  // Keeps the order of the walls and ends each key with a space, so a comparison also checks the
  // direction in which the outline runs.
  static std::string keys(const Rooms::Walls& walls) {
    std::string all;
    for (const Cell& wall : walls) all += wall.Key() + " ";
    return all;
  }

  // Text that is set aside stays as it was under a numbered key beside the original. The settings
  // are read directly here.
  static bool isKeptAside(const std::string& key, const std::string& text) {
    return storedSettings().getText(key + ".unreadable1") == text;
  }
};

TEST_F(BuildingModelTest, EveryBlueprintHasItsOwnNameAShapeAndAWholeChain) {
  std::set<std::string> names;
  for (const auto* plan : InventoryManager::GetAllBuildingBlueprints()) {
    SCOPED_TRACE(plan->name());
    EXPECT_TRUE(names.insert(plan->name()).second);
    // Mechanisms have had their names checked above, but they are left out of the checks on shape
    // and improvement.
    if (plan->name() == "" || plan->resultItems.front().item->categoryName() == "Mechanism") continue;
    for (const Model* model : ItemShape::of(*plan->resultItems.front().item).findAllBelow<Model>(Inactive::Include)) {
      EXPECT_TRUE(model->shownLook()) << model->look;
    }
    const auto* next = BuildingModel::GetNextLevelBuildingBleprint(*plan);
    EXPECT_EQ(next != nullptr, plan->isCanImproved);
    // An improved thing takes the place of the old one without asking for room.
    if (next) {
      // Compares the rows and columns that both cover. A larger successor could overlap its
      // neighbours, since improving does not look for room.
      EXPECT_EQ(std::pair(next->row, next->col), std::pair(plan->row, plan->col));
    }
  }
}

TEST_F(BuildingModelTest, TheThreeFirstBasesKeepTheRulesOfBuilding) {
  using enum BuildingSceneName;
  for (const auto& [scene, count] : {std::pair(Home, 37), {BattlepassVillage, 216}, {BattlepassChristmas, 240}}) {
    BuildingModel base(scene);
    EXPECT_EQ(base.GetCollectionItemsCount(), count);
    // Merely reading a first base must not store it.
    EXPECT_FALSE(PlayerPrefsExtend::HasKey(textOf(scene) + "_BuildingData"));
    for (const auto& item : base.GetAllBuildingItems()) {
      const auto* plan = item->BuildingInventoryItem();
      ASSERT_TRUE(plan) << item->Key();
      // Lifting a piece takes it out of the comparison. Otherwise it would collide with its own
      // record. Only pieces that need a floor get the full test; the others are checked just for
      // crossing something else.
      base.setLifted(item.get());
      const bool needsFloor = plan->needConstructionType == CraftingBlueprint::ConstructionTypes::Floor;
      EXPECT_TRUE(needsFloor ? base.IsCanBuildingOnPlace(*plan, item->CellItem())
                             : !base.IsCrossConstruction(*plan, item->CellItem()))
          << item->Key();
    }
  }
  EXPECT_EQ(BuildingModel(Home).CalculateRooms().size(), 1u);
}

TEST_F(BuildingModelTest, ABaseComesBackAsItWasSavedAlsoEmpty) {
  BuildingModel base = empty();
  // The values are chosen to be hard to keep: an angle just short of 270, a durability far below
  // zero, and a row and column that differ, so that swapping them would show in the key.
  const auto wall = piece("Window", {21, 3, Top}, 269.999878f);
  wall->SetDurability(-9920);
  base.AddItemToCollection(wall);

  const std::string xml = unpacked(PlayerPrefsExtend::GetString("Home_BuildingData"));
  for (const char* part :
       {"<BuildingCollection", "<BuildingItems>", "<BuildingItem>", "<position>Top<", "<durability>-9920<"}) {
    EXPECT_NE(xml.find(part), xml.npos) << part;
  }
  // Puts the unpacked text back in place of the packed one, so the model must be able to read both
  // forms.
  PlayerPrefsExtend::SetString("Home_BuildingData", xml);
  const auto back = BuildingModel(BuildingSceneName::Home).GetAllBuildingItems().at(0);
  EXPECT_EQ(std::tuple(back->Key(), back->rotateAngle, back->durability),
            std::tuple("Window_3_21_Top", 269.999878f, -9920));

  base.RemoveItemFromCollection(*wall);
  EXPECT_EQ(BuildingModel(BuildingSceneName::Home).GetCollectionItemsCount(), 0);
}

TEST_F(BuildingModelTest, NoStoredBaseIsOverwrittenUnseen) {
  empty().AddItemToCollection(piece("Floor", {1, 1}));
  const std::string oneFloor = PlayerPrefsExtend::GetString("Home_BuildingData");

  // The key of older games counts only where there is no newer one.
  PlayerPrefsExtend::SetString("buildingCollection", "older");
  // With both keys present the newer one is used, and the older text is set aside instead of being
  // lost. Without a newer one the older entry is taken over and its key goes away.
  EXPECT_EQ(BuildingModel(BuildingSceneName::Home).GetCollectionItemsCount(), 1);
  EXPECT_TRUE(isKeptAside("buildingCollection", "older"));
  PlayerPrefsExtend::DeleteKey("Home_BuildingData");
  PlayerPrefsExtend::SetString("buildingCollection", oneFloor);
  EXPECT_EQ(BuildingModel(BuildingSceneName::Home).GetCollectionItemsCount(), 1);
  EXPECT_FALSE(PlayerPrefsExtend::HasKey("buildingCollection"));

  // Text that cannot be read gives a base with no pieces, but it has to be kept, since the next
  // save would write over it.
  PlayerPrefsExtend::SetString("Home_BuildingData", "abc");
  EXPECT_EQ(BuildingModel(BuildingSceneName::Home).GetCollectionItemsCount(), 0);
  EXPECT_TRUE(isKeptAside("Home_BuildingData", "abc"));
}

TEST_F(BuildingModelTest, WhatMayStandWhere) {
  BuildingModel base = empty();
  // Stone lies only in column 1, which is what the two cases with a stone wall depend on.
  for (int j = 1; j <= 6; ++j) {
    for (int i = 1; i <= 6; ++i) base.AddItemToCollection(piece(i == 1 ? "Stone Floor" : "Floor", {i, j}));
  }
  base.AddItemToCollection(piece("Wall", {4, 5, Right}));
  base.AddItemToCollection(piece("Smithy", {3, 2}));  // on 2 and 3 by 1 and 2
  base.AddItemToCollection(piece("Box", {6, 1}));

  // A wall needs a floor in the very cell it is named by, so {7, 5, Left} fails although the floor
  // at {6, 5} touches that edge. The smithy at {3, 2} covers columns 2 and 3: a wall on the left
  // of column 3 would cut through it, while one on top of row 2 runs along its side. A smithy at
  // {5, 5} would have the standing wall in its middle; at {4, 5} it only touches it.
  const std::tuple<const char*, Cell, bool> cases[] = {{"Wall", {4, 5, Right}, false},
                                                       {"Door", {5, 5, Left}, false},
                                                       {"Wall", {4, 5, Top}, true},
                                                       {"Wall", {7, 5, Left}, false},
                                                       {"Stone Wall", {2, 5, Top}, false},
                                                       {"Stone Wall", {1, 5, Top}, true},
                                                       {"Wall", {3, 2, Left}, false},
                                                       {"Wall", {2, 1, Top}, false},
                                                       {"Wall", {3, 2, Top}, true},
                                                       {"Wall", {6, 1, Left}, true},
                                                       {"Box", {2, 1}, false},
                                                       {"Wicker rug", {2, 1}, true},
                                                       {"Box", {4, 5}, true},
                                                       {"Smithy", {5, 5}, false},
                                                       {"Smithy", {4, 5}, true},
                                                       {"Smithy", {7, 4}, false},
                                                       {"Smithy", {4, 3}, false}};
  for (const auto& [name, cell, fits] : cases) {
    EXPECT_EQ(base.IsCanBuildingOnPlace(blueprint(name), cell), fits) << name << " " << cell.Key();
  }
}

TEST_F(BuildingModelTest, ARoomIsTheOutlineOfWallsThatClose) {
  BuildingModel base = empty();
  addRoom(base, {5, 5, 5, 5});
  EXPECT_EQ(keys(base.CalculateRooms().at("5,5_Right")), "5,5_Right 5,5_Top 5,5_Left 5,5_Bottom ");

  // A second one shares a wall; a stub sticks out; a line of walls leads to a third.
  for (const Cell wall :
       {Cell(6, 5, Top), {7, 5, Left}, {6, 5, Bottom}, {5, 6, Left}, {7, 5, Bottom}, {8, 5, Bottom}}) {
    // The shared wall between the two cells is not part of the result: both become one room with
    // an outline of six. The stub and the connecting walls drop out as well, as they close
    // nothing.
    base.AddItemToCollection(piece("Wall", wall));
  }
  addRoom(base, {9, 5, 10, 6});
  const Rooms::Map rooms = base.CalculateRooms();
  ASSERT_EQ(rooms.size(), 2u);
  EXPECT_EQ(keys(rooms.at("5,7_Left")), "5,7_Left 5,6_Top 5,5_Top 5,5_Left 5,5_Bottom 5,6_Bottom ");
  // Reorganizing names the edge from inside the room: the left of column 7 becomes the right of
  // column 6.
  EXPECT_EQ(Rooms::ReorganizeRooms(rooms).at("5,7_Left").at(1).Key(), "5,6_Right");
  EXPECT_TRUE(Rooms::IsBuildingItemInRoom(*piece("Box", {6, 5}), rooms.at("5,7_Left")));
  EXPECT_FALSE(Rooms::IsBuildingItemInRoom(*piece("Box", {6, 6}), rooms.at("5,7_Left")));

  // The last piece added belongs to the third room. At zero durability it no longer counts as a
  // wall, so that outline is open and only one room remains.
  base.GetAllBuildingItems().back()->SetDurability(0);
  EXPECT_EQ(base.CalculateRooms().size(), 1u);
}

TEST_F(BuildingModelTest, ARoofCoversARoomAndNotTheOneInsideIt) {
  BuildingModel base = empty();
  addRoom(base, {2, 2, 6, 6});
  addRoom(base, {4, 4, 4, 4});
  const auto layout = Rooms::CreateRoofShingle(Rooms::ReorganizeRooms(base.CalculateRooms()));
  const auto inner = Rooms::GetInternalRoomKeys(layout);
  ASSERT_FALSE(inner.empty());
  // Columns and rows 2 to 6 make 25 cells for the outer roof. The inner room is a single cell, so
  // its only shingle has edges on four sides.
  EXPECT_EQ(layout.at(inner[0].parentKey).size(), 25u);
  EXPECT_EQ(layout.at(inner[0].key).at(0).positions.size(), 4u);
}

TEST_F(BuildingModelTest, AnyHeapOfWallsGivesClosedRooms) {
  for (int round = 0; round < 300; ++round) {
    Rooms::Map branches;
    for (int place = 0; place < 72; ++place) {
      // The first 36 numbers stand for left edges and the next 36 for top edges of a grid of six
      // by six; 43, for example, is the top of column 2, row 2. About half are given as seen from
      // the cell across, since both names mean the same edge.
      const Cell wall(place % 6 + 1, place / 6 % 6 + 1, place < 36 ? Left : Top);
      if (dice().happens(0.6f)) Rooms::AddCellToRoomBranchesDict(branches, dice().happens(0.5f) ? wall : wall.across());
    }
    for (const auto& [key, outline] : Rooms::CalculateRooms(branches)) {
      // Following an outline from wall to wall must come to as many walls as it has. A shorter
      // walk would mean a gap or a wall that does not belong.
      ASSERT_EQ(Rooms::GetCompletedRoomCell(outline).size(), outline.size()) << keys(outline);
    }
  }
}

TEST_F(BuildingModelTest, AWallThatGoesLeavesWhatTheOthersWouldMakeWithoutIt) {
  // Turns branches into sets of sets, so that only the grouping counts. Keys and the order of
  // walls depend on the order of adding and may differ.
  const auto together = [](const Rooms::Map& branches) {
    std::set<std::set<std::string>> all;
    for (const auto& [key, branch] : branches) {
      std::set<std::string> keys;
      for (const Cell& wall : branch) keys.insert(wall.Key());
      all.insert(std::move(keys));
    }
    return all;
  };
  for (int round = 0; round < 100; ++round) {
    Rooms::Walls walls;
    for (int place = 0; place < 32; ++place) {
      if (dice().happens(0.5f)) walls.emplace_back(place % 4 + 1, place / 4 % 4 + 1, place < 16 ? Left : Top);
    }
    Rooms::Map branches, rest;
    for (const Cell& wall : walls) Rooms::AddCellToRoomBranchesDict(branches, wall);
    // Building the branches in one go must give just what adding the walls one by one gives,
    // including keys and order.
    EXPECT_TRUE(std::ranges::equal(Rooms::branchesOf(walls), branches));
    const Cell gone = walls.back();
    walls.pop_back();
    for (const Cell& wall : walls) Rooms::AddCellToRoomBranchesDict(rest, wall);

    const auto before = branches.size();
    // Goes through a copy, so whatever the check does to a branch cannot affect the removal tested
    // below. A wall separates its branch exactly when the remaining walls form more branches than
    // before; at the end of a line it does not.
    for (auto [key, branch] : Rooms::Map(branches)) {
      if (std::ranges::count(branch, gone) == 0) continue;
      EXPECT_EQ(Rooms::IsCanSeparateRoomBranche(branch, gone), rest.size() > before);
    }
    Rooms::RemoveCellFromRoomBranchesDict(branches, gone);
    EXPECT_EQ(together(branches), together(rest));
  }
}

}  // namespace
