#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/core/event.h"
#include "engine/core/per_run.h"
#include "game/building/building_item.h"

class BuildingItemController;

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
};
