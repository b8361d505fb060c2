// What can be crafted and built.

#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"

namespace Framework::Inventory {

std::vector<CraftingBlueprint*> InventoryManager::GetBlueprints(BlueprintCategory category) {
  const auto& categories = ItemManager::database()->craftingCategories;
  const auto place = static_cast<size_t>(category);
  return place < categories.size() ? categories[place]->blueprints : std::vector<CraftingBlueprint*>();
}

std::vector<CraftingBlueprint*> InventoryManager::GetBuildingBlueprints() {
  return GetBlueprints(BlueprintCategory::Building);
}

std::vector<CraftingBlueprint*> InventoryManager::GetBuildingBlueprints(int level) {
  auto blueprints = GetBuildingBlueprints();
  std::erase_if(blueprints, [&](const CraftingBlueprint* blueprint) { return blueprint->level != level; });
  return blueprints;
}

std::vector<CraftingBlueprint*> InventoryManager::GetFurnitureBlueprints() {
  return GetBlueprints(BlueprintCategory::Furniture);
}

std::vector<CraftingBlueprint*> InventoryManager::GetMechanismBlueprints() {
  return GetBlueprints(BlueprintCategory::Mechanism);
}

std::vector<CraftingBlueprint*> InventoryManager::GetAllBuildingBlueprints() {
  using enum BlueprintCategory;
  std::vector<CraftingBlueprint*> all;
  for (const BlueprintCategory category : {Building, Furniture, Mechanism, CarpetWeavingMachine, HomeFurniture}) {
    const auto some = GetBlueprints(category);
    all.insert(all.end(), some.begin(), some.end());
  }
  return all;
}

CraftingBlueprint* InventoryManager::GetBuildingBlueprint(std::string_view name) {
  for (CraftingBlueprint* blueprint : GetAllBuildingBlueprints()) {
    if (blueprint->name() == name) return blueprint;
  }
  return nullptr;
}

}  // namespace Framework::Inventory
