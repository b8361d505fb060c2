#pragma once

#include <vector>

#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"

class Object;

// The events by which the building assistant and his windows keep each other up to date.
struct UIEvent {
  static constexpr const char* UNCHECK_ALL_INVENTORY_ITEM_TOGGLE = "UNCHECK_ALL_INVENTORY_ITEM_TOGGLE";
  static constexpr const char* UPDATE_BUILDING_HINT = "UPDATE_BUILDING_HINT";  // with where the thing can stand
  static constexpr const char* SHOW_RESOURCE_INF = "SHOW_RESOURCE_INF";        // with the item and its icon's place
  static constexpr const char* HIDE_RESOURCE_INF = "HIDE_RESOURCE_INF";
};

struct BuildingEvent {
  static constexpr const char* UPDATE_REQUIRED_INVENTORY_ITEM =
      "UPDATE_REQUIRED_INVENTORY_ITEM";  // with what was paid for
  static constexpr const char* UPDATE_FURNITURE_ITEMS = "UPDATE_FURNITURE_ITEMS";
  static constexpr const char* UPDATE_BUILDING_IMPROVE_INF = "UPDATE_BUILDING_IMPROVE_INF";
  static constexpr const char* UPDATE_REPAIR_BUILDING_WND = "UPDATE_REPAIR_BUILDING_WND";
  static constexpr const char* CHECK_INVENTORY_ITEM = "CHECK_INVENTORY_ITEM";  // with the blueprint that is in hand now
};

// What the player does in building mode, for the tutorials. Each comes with the hint that stands there for them to
// show.
struct BuildingDeeds {
  using Blueprint = CraftingBlueprint;

  static inline PerRun<Event<>> OpenedBuilding;
  static inline PerRun<Event<Object*>> ChoseTab;
  static inline PerRun<Event<const std::vector<Blueprint*>&, Object*>> SawFurnitureTab;  // with what is in the bag
  static inline PerRun<Event<Blueprint*, Object*>> SawCard;
  static inline PerRun<Event<Blueprint*, Object*>> ChoseCard;
  static inline PerRun<Event<Object*>> TappedConfirm;
};
