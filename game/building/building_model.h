#pragma once

#include <string>
#include <vector>

namespace Framework::Inventory {
class CraftingBlueprint;
}

// One thing that stands in a base.
struct BuildingItem {
  std::string uniqueName;
  const Framework::Inventory::CraftingBlueprint* BuildingInventoryItem = nullptr;
};

// What is built in one base, whether its scene is loaded or not.
class BuildingModel {
 public:
  virtual ~BuildingModel() = default;
  virtual std::vector<BuildingItem> GetBuiltFurniture() const = 0;
};
