#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/building/model/building_model.h"
#include "game/building/model/repair_offer.h"
#include "game/core/names/short_names.h"

class CellController;
class NavigationSurface;
class Sound;

// The master builder of the base that is loaded. He lays out its grid, sets up everything that its model says is built,
// and does whatever changes it: placing, moving, improving, taking back, damage and repair. Each topic has a source of
// its own; the windows only show what he holds and pass the taps on.
class BuildingAssistant : public Component {
 public:
  using Blueprint = CraftingBlueprint;
  using Built = std::shared_ptr<BuildingItemGameObject>;
  using Refusal = std::optional<std::string>;  // what the player is told; none when nothing speaks against it

  MEMBER_ENUM(BuildingModes, None, Create, Update)  // nothing in hand, something new, something that is being moved

  static inline PerRun<Ref<BuildingAssistant>> Instance;  // none outside a base
  static constexpr int kStartOrder = 10;                  // the survivor's things are loaded by then

  BuildingSceneName buildingScene = BuildingSceneName::Home;
  int maxJ = 26;
  int maxI = 23;
  float floorHeight = 1.1f;

  // The three containers share one frame.
  Ref<Object> gridCont, buildingsCont, roofShingleCont;
  Ref<Object> furnitureFixedPoints;  // a group of anchors for each kind of fixed furniture
  Ref<Object> selectIndicator;
  Ref<NavigationSurface> navMeshSurface;  // the scene's own, unless another is named
  Ref<Object> cellPrefab, roofShinglePrefab, dustPrefab;
  Ref<Material> prepareActiveDrawMaterial, prepareNotActiveDrawMaterial, hiddenDrawMaterial, markMaterial;
  Ref<Sound> placeSound, removeSound;

  // Of a hundred attacked walls of each level, so many fall.
  int raDamageL1Chances = 100, raDamageL2Chances = 75, raDamageL3Chances = 50;
  int raDamageL4Chances = -1, raDamageL5Chances = -1;

  std::shared_ptr<BuildingModel> BuildingDataModel;
  std::vector<Built> buildedItemsGO;
  std::vector<Cell> grid;  // row by row

  bool isBuildingMode = false;
  bool isRepairMode = false;
  std::optional<BuildingType> autoBuildingType;     // the tab that was asked for
  std::optional<BuildingType> currentBuildingType;  // the one that is open

  // What is in hand, where its preview stands and how it is turned; and what is selected or being moved.
  BuildingModes currentBuildingMode = BuildingModes::None;
  Blueprint* currentBlueprint = nullptr;
  std::optional<Cell> currentCell;
  Ref<Object> preparedBuildingItemGO;
  float currRotationPrepareBuilding = 0;
  Built currentBuildingItemGameObject;

  // The base and building mode.
  void EnterToBuildingMode(std::optional<BuildingType> type);
  void ExitFromBuildingMode();
  void openTab(BuildingType type);
  void ResetCurrentBuildingItem();
  void DrawBuiltItems();
  void ReDrawBuiltItems(const BuildingItems& items);  // whole or as rubble, as they are now
  void UpdateNavMesh();
  void helpBuilderDown();
  void ChangeInventoryTrigger(const Built& record, bool on);
  void ChangeInventoryTriggerForAllBuilding(bool on);
  void AllBuildsSetBuildingControllerEnable(bool on);
  Built recordOf(const BuildingItem& item) const;
  int GetAllBuldingsCount() const { return BuildingDataModel->GetCollectionItemsCount(); }

  // The grid, and roofs over it (…_grid.cpp).
  Cell* cellAt(int i, int j);
  const Cell* cellAt(int i, int j) const;
  Cell located(const Cell& address) const;  // with its place and size, also beyond the grid
  Cell addressOf(Vector3 worldPosition) const;
  float heightAt(const Cell& cell) const;  // of its floor, or of the ground
  CellController* controllerAt(const Cell& address) const;
  Rooms::Map DrawRoofs();
  void HideRoofs();
  static bool IsRoofOn();
  static void SetIsRoofOn(bool on);

  // How things look in building mode.
  void HideSomeBuildings();  // dims what belongs to the other tab
  void ShowAllBuildigs();
  void SetNormalMaterial(const Built& record);
  void SetHideMaterial(const Built& record);
  void SetMarkMaterial(const Built& record);
  void SetUnmarkMaterial(const Built& record) { SetNormalMaterial(record); }
  static void SetMaterialToObject(Object* object, Material* material);

  // Furniture in the bag: its blueprint once for every slot.
  static std::vector<Blueprint*> GetFurnitureBlueprint();
  static bool IsFurnitureInInventory(const Blueprint* blueprint);
  bool IsFurnitureInInventory() const { return IsFurnitureInInventory(currentBlueprint); }

  // Placing (…_placing.cpp).
  void SetCurrentBuildingItem(Blueprint& blueprint, bool isAutoSelectCell, BuildingModes buildingMode);
  void InitCell(std::optional<Cell> cell, bool isAutoSelectCell, bool isFirstTimeAutoSelectCell);
  float RotateInventoryItem();
  bool IsBuildingPermitted(const Blueprint& blueprint, const Cell& cell, bool isTakeMaxCount) const;
  bool IsBuildingOnGrid(const Blueprint& blueprint, const Cell& cell) const;
  bool IsBuildingOnCellWithSomeResouce(const Blueprint& blueprint, const Cell& cell) const;
  Refusal whyNotPlace() const;
  bool PlaceBuildingItem();
  void AutoBuildFurniture(Blueprint* blueprint);  // opens building mode with it in hand

  // The nearest place for what is in hand (…_cell_choice.cpp).
  std::vector<Cell> GetAvailableCells(int j, int i) const;
  std::optional<Cell> GetNearestCell(const Cell& cell) const;
  std::optional<Cell> GetNearestFloorCell(const std::vector<Cell>& available, const Cell& cell) const;
  std::optional<Cell> CheckCorrectionCell(const Cell& cell) const;
  std::optional<Cell> GetCorrectionCellCurrentContruction(const Cell& cell) const;
  std::optional<Cell> GetAvaliableConstructionCell(int j, int i, Cell::Positions side) const;

  // Changing what stands (…_changing.cpp).
  void SelectBuildedItem(const BuildingItem& buildingItem, Vector3 position, Vector3 size);
  void HideSelectedIndicator();
  bool carriesSomething(const BuildingItem& item) const;  // such a floor stays where it is
  void MoveCurrentBuildingItemGameObject();
  void RotateCurrentBuildingItemGameObject();
  void RemoveCurrentBuildingItemGameObject();
  void RemoveBuildingItemGameObject(Built record, bool isSendMess);
  void RemoveBuildingItemGameObject(const BuildingItem& buildingItem);
  Refusal whyNotPutBack(const Built& record) const;
  void PutBackInInventoryCurrentBuildingItemGameObject();
  Refusal whyNotImprove(const Built& record) const;
  Built ImproveBuildingItemGameObject(Built record);  // what stands there now; none when it was refused
  void ImproveCurrentBuildingItemGameObject() { ImproveBuildingItemGameObject(currentBuildingItemGameObject); }
  void SaveAssembledFurniture(const BuildingItem& buildingItem);
  void CustomCreateAtv();

  // Damage and repair (…_damage.cpp).
  void BringDamageBuilding(BuildingItem& buildingItem, float damage);
  void RemoveDestroyedObject(const BuildingItem& buildingItem);
  bool RepairBuiltItems(const RepairOffer& offer, RepairOffer::PriceType priceType);  // as far as it can be paid
  BuildingItems RunRaiderAttack();  // answers the furniture that lies open afterwards
  void TestRaiderAttack() const;
  static bool IsRaiderAttackPassed();
  static void SetIsRaiderAttackPassed(bool passed);
  void SetMaxDurabilityForAllBuiltItems();
  void RepairBuildings();
  void DamageBuildings();
  void ResetBuildingData();

  void onCreate() override;
  void onStart() override;
  void onLateFrame() override;
  void onDestroy() override;
  int startOrder() const override;

  FIELDS(buildingScene, maxJ, maxI, floorHeight, gridCont, buildingsCont, roofShingleCont, furnitureFixedPoints,
         selectIndicator, navMeshSurface, cellPrefab, roofShinglePrefab, dustPrefab, prepareActiveDrawMaterial,
         prepareNotActiveDrawMaterial, hiddenDrawMaterial, markMaterial, placeSound, removeSound, raDamageL1Chances,
         raDamageL2Chances, raDamageL3Chances, raDamageL4Chances, raDamageL5Chances)
  OPERATIONS(RepairBuildings, DamageBuildings, ResetBuildingData, DrawRoofs, HideRoofs)

 private:
  void makeRoomForHero();
  void FIllGrid();
  void DrawGrid();
  void markTakenCells();
  void markCells(Vector3 centre, Vector3 halfSize, bool Cell::*mark);
  void showWhereItFits();

  void DrawBuildedItem(const std::shared_ptr<BuildingItem>& item);
  Object& DrawPlaceBuildingItem(const Blueprint& blueprint, const Cell& cell, float angle);
  // Where a thing stands, in the frame of all buildings.
  struct Stand {
    Vector3 place;
    Rotation turn;
  };
  Stand standOf(const Blueprint& blueprint, const Cell& cell, float angle) const;
  void putInPlace(Object& thing, const Blueprint& blueprint, const Cell& cell, float angle);
  void FillLootInBuiltGO(BuildingItem& item, Object& thing);
  Built remember(std::shared_ptr<BuildingItem> item, Object& thing);
  void showCondition(const Built& record);
  void setUsable(const Built& record, bool usable);

  void PrepareDrawInventoryItem(const Cell& cell, bool isAutoSelectCell, bool isFirstAutoSelectCell);
  void DrawInventoryItem(const Cell& cell);
  void SetAvaliableBuildingView(bool isActive);
  void RemovePreparedBuildingItem();
  void RotatePreparedBuildingItemGO(Object* looks, float angle);
  static float turnOf(const Blueprint& blueprint);
  bool isAtItsLimit(const Blueprint& blueprint) const;
  Refusal whyNotHere() const;
  Cell nextFixedCell(const Blueprint& blueprint) const;
  std::vector<Ref<Object>> fixedPointsOf(const Blueprint& blueprint) const;
  Built SavePlacedBuildingItem(Object& thing, const Blueprint& blueprint, const Cell& cell, float rotateAngle);
  void UpdatePlacedBuildingItem(const Built& record, const Cell& cell, float rotateAngle);
  void celebrate(const Built& record);
  void raiseDust(Vector3 place, Sound* sound);
  void CheckQuest(const Blueprint& blueprint);
  void tellQuests(const char* deed, const Blueprint& blueprint);
  void WriteOffRequeredInventory(Blueprint& blueprint);

  std::vector<Cell> candidateCells() const;
  std::optional<Cell> fitted(const Cell& cell) const;  // for a wall, with the first side that is free
  void ReinitBuildingCell(const Cell& cell);
  void InitAutoConstructionCell(const Cell& cell);

  void ShowSelectedIndicator(Vector3 position, Vector3 size);
  std::optional<Cell> placeForImproved(const BuildingItem& item, const Blueprint& next) const;

  float cellWidth = 1, cellHeight = 1;  // along x and along z
  bool needExternalSave = false;        // a name was corrected while the base was set up
  bool isGridStale_ = false;            // it no longer shows where the thing in hand fits
  Built marked_;
};
