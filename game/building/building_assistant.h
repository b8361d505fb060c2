#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

namespace Framework::Inventory {
class CraftingBlueprint;
}

// Builds and furnishes the home.
class BuildingAssistant : public Component {
 public:
  static inline PerRun<Ref<BuildingAssistant>> Instance;

  // One thing that stands at home.
  struct BuildedItem {
    Ref<Object> buildingItemGO;
    bool isBox = false;  // holds items
  };
  static inline PerRun<std::vector<BuildedItem>> buildedItemsGO;

  virtual void AutoBuildFurniture(Framework::Inventory::CraftingBlueprint* blueprint) = 0;
};
