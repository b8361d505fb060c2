#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/core/event.h"
#include "engine/core/per_run.h"
#include "game/building/model/building_item.h"
#include "game/core/names/short_names.h"

class BuildingHintController;
class BuildingItemController;
class BuildingResourceTipController;
class RepairBuildingWndController;

// One tab of the building window and of the repair window.
struct BuildingInventoryType {
  std::string _title;
  std::string icon_n, icon_hl;  // shut and open
  BuildingType type = BuildingType::Building;

  std::string titleLocKey() const { return "Building_Popup/" + _title; }

  FIELDS(_title, icon_n, icon_hl, type)
};

// Steers the windows of building mode. Whoever wants one opened or closed raises one of its actions; outside a base
// nobody answers.
class BuildingUIController : public Component {
 public:
  static inline PerRun<Event<>> HideBuildingMode;
  static inline PerRun<Event<std::string, float>> ShowBuildingHint;  // the text, and the seconds until it comes
  static inline PerRun<Event<BuildingItemController*>> ShowRepairBuldingItemBtn;
  static inline PerRun<Event<>> HideRepairBuldingItemBtn;
  static inline PerRun<Event<bool, std::optional<BuildingType>>> OpenBuildingWnd;  // without a glide; on that tab
  static inline PerRun<Event<>> CloseBuildingWnd;
  static inline PerRun<Event<>> OpenManageBuildingWnd, CloseManageBuildingWnd;
  static inline PerRun<Event<>> OpenConfirmBuildingWnd, CloseConfirmBuildingWnd;
  static inline PerRun<Event<>> OpenManageFurnitureWnd, CloseManageFurnitureWnd;
  static inline PerRun<Event<std::shared_ptr<BuildingItem>>> OpenRepairBuildingWnd;  // none: on its first tab
  static inline PerRun<Event<>> CloseRepairBuildingWnd;

  void onEnable() override;
  void onDisable() override;

  // Opening one is making it active; it fills itself then.
  Ref<Object> buildingWnd, confirmBuildingWnd, manageBuildingWnd, manageFurnitureWnd;
  Ref<RepairBuildingWndController> repairBuildingWnd;
  Ref<BuildingResourceTipController> resourceTipGO;
  Ref<BuildingHintController> buildingHint;
  std::vector<BuildingInventoryType> buildingTypes;

  FIELDS(buildingWnd, confirmBuildingWnd, manageBuildingWnd, manageFurnitureWnd, repairBuildingWnd, resourceTipGO,
         buildingHint, buildingTypes)

 private:
  void OnOpenBuildingWnd(bool isAutoBuild, std::optional<BuildingType> buildingType);
  void OnCloseBuildingWnd();
  void OnHideBuildingMode();
  void takeBackKey(bool& isTaken);
  void ShowResorceInf(InventoryItemBase* inventoryBase, Vector3 pos);
  void HideResorceInf();
};
