#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/core/event.h"
#include "game/building/model/building_collection.h"
#include "game/building/model/rooms.h"
#include "game/core/names/short_names.h"

// What is built in one base, whether its scene is loaded or not, and the rules for what else may stand there. Whoever
// changes one of its items calls `SaveCollection`.
class BuildingModel {
 public:
  using Blueprint = CraftingBlueprint;
  using Blueprints = std::vector<Blueprint*>;
  using Rows = std::vector<ItemAmountRow>;

  // The one model of a base: it is read when nobody holds it yet, and shared by all who do.
  static std::shared_ptr<BuildingModel> of(BuildingSceneName sceneName);
  explicit BuildingModel(BuildingSceneName sceneName);

  const BuildingItems& GetAllBuildingItems() const { return buildingCollection.buildingItems; }
  void AddItemToCollection(std::shared_ptr<BuildingItem> buildingItem);
  void RemoveItemFromCollection(const BuildingItem& buildingItem);
  void ClearCollection();
  void SaveCollection();
  Event<> changed;  // told at each save

  BuildingItems GetAllConstructions() const;  // whatever stands on an edge: walls, windows, doors, fences
  BuildingItems GetBuiltFurniture() const;
  BuildingItems GetBuiltFloors() const;
  int GetCollectionItemsCount() const { return static_cast<int>(GetAllBuildingItems().size()); }
  int GetBuildingFurnitureCount() const { return static_cast<int>(GetBuiltFurniture().size()); }
  int GetFloorCount() const { return static_cast<int>(GetBuiltFloors().size()); }
  int GetConstructionCount() const { return static_cast<int>(GetAllConstructions().size()); }
  int GetBuiltFurnitureCount(std::string_view name) const;  // with that in their name
  int GetBuiltFurnitureCount(int id) const;
  int GetBuiltFurnitureByResultItemIDCount(int itemID) const;
  int GetBuiltFurnitureNotRuinedCount(int id) const;
  int GetCountBuildedBlueprint(const Blueprint& blueprint) const;  // as limits count

  // What can be built, what it becomes and what it costs.
  static Blueprints GetBuildingBlueprints();
  static Blueprints GetBuildingBlueprints(int level);
  static Blueprints GetAllFurnitureBlueprint();
  static Blueprints GetAllMechanismCompletedBlueprint();
  static Blueprint* GetNextLevelBuildingBleprint(const Blueprint& blueprint);
  static Blueprint* improvementOf(const Blueprint& blueprint);  // that, where it can be improved at all
  static Blueprint* GetPrevLevelBuildingBleprint(const Blueprint& blueprint);
  static Blueprint* GetAssembledMechanismBleprint(const Blueprint& blueprint);
  static Rows priceOfImproving(const Blueprint& currBlueprint, const Blueprint& blueprint);
  static bool IsRequiredInventoryEnough(const Rows& requiredItems, bool isLookInBox);
  static bool IsRequiredInventoryEnough(const Blueprint& blueprint, bool isLookInBox);
  static bool IsRequiredInventoryEnough(const Blueprint& currBlueprint, const Blueprint& blueprint, bool isLookInBox);

  // A thing that is being moved stays saved where it was, but neither the rules nor the limits see it there.
  void setLifted(const BuildingItem* item) { lifted_ = item; }

  // Where things may stand (building_model_placement.cpp). `cell` is the anchor; for a wall it names the edge too.
  bool IsCanBuildingOnPlace(const Blueprint& buildBlueprint, const Cell& cell) const;
  bool IsCanBuildingOnGround(const Blueprint& buildBlueprint, const Cell& cell) const;
  bool IsCanBuildingOnGroundOrFloor(const Blueprint& buildBlueprint, const Cell& cell) const;
  bool IsCanBuildConstructionOnCell(const Blueprint& buildBlueprint, const Cell& cell) const;
  bool IsExistConstructionPositionOnNearCell(const Blueprint& buildBlueprint, const Cell& cell) const;
  bool IsCanBuildConstructionOnCellWithFurniture(const Blueprint& buildBlueprint, const Cell& cell) const;
  bool IsCanBuildFurnitureOnCellWithConstruction(const Blueprint& buildBlueprint, const Cell& cell) const;
  bool IsEnoughNecessaryConstructions(const Blueprint& buildBlueprint, const Cell& cell) const;
  bool IsCrossConstruction(const Blueprint& buildBlueprint, const Cell& cell) const;
  // It may stand there, but nobody gets through that door any more.
  bool blocksDoorway(const Blueprint& buildBlueprint, const Cell& cell) const;

  // A ladder leans on the floor that it faces.
  static bool IsLadderConnectedWithFloorItem(const Cell& fcell, const Cell& lCell, float angle);
  bool IsLadderConnectedWithFloors(const Cell& cell, float angle) const;
  int GetCountFloorNearLadder(const Cell& cell) const;
  bool IsFloorNearConstruction(const Cell& cell) const { return GetCountFloorNearLadder(cell) > 0; }

  // What a floor carries.
  bool IsFloorExistInCell(int j, int i) const;
  bool IsFloorInCell(int j, int i) const { return IsFloorExistInCell(j, i); }
  bool IsFloorUnderFurniture(const Cell& cell) const;
  bool IsConstructionOnFloor(const Cell& cell) const;
  bool IsFloorConntectedWithLadder(const Cell& cell) const;

  // The walls that stand, in groups that touch each other; and the outlines of the rooms that they close.
  Rooms::Map GetRoomBranches() const;
  Rooms::Map CalculateRooms() const { return Rooms::CalculateRooms(GetRoomBranches()); }

 private:
  // How many of the things that rules see fit; the test gets the item and its blueprint. The second looks only at those
  // that can reach these cells or their neighbours.
  template <class Test>
  int count(Test test) const;
  template <class Test>
  int countNear(const Footprint& place, Test test) const;
  void sortByPlace() const;

  BuildingCollection buildingCollection;
  BuildingSceneName buildingSceneName;
  const BuildingItem* lifted_ = nullptr;

  // Row by row; empty after a change, until a rule is asked.
  mutable std::vector<const BuildingItem*> byPlace_;
  mutable int longestSide_ = 1;
};
