/*
 * Keeps the list of what is built in a base and answers how many there are of a kind, what a
 * blueprint turns into and what that costs. Each change of the list goes through SaveCollection,
 * which stores it, drops the order by place and tells the listeners. Counts leave out the thing
 * that is being moved; the lists of built things still contain it. Both pass over things without a
 * blueprint.
 */
#include "game/building/model/building_model.h"

#include <algorithm>
#include <map>

#include "engine/text/strings.h"
#include "game/building/stock.h"
#include "game/core/saving/shared_values.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"

using Blueprint = BuildingModel::Blueprint;
using enum Blueprint::ConstructionTypes;

namespace {

// Weak pointers, so that this map keeps no model alive: when the last holder lets go, the next
// request reads the base from the saved game again.
PerRun<std::map<BuildingSceneName, std::weak_ptr<BuildingModel>>> liveModels;

bool isFurniture(const Blueprint& blueprint) {
  return buildingTypeOf(blueprint) == BuildingType::Furniture;
}

// Keeps the order of placing and shares the items, so a change to one of them is a change to the
// base.
template <class Test>
BuildingItems those(const BuildingItems& items, Test test) {
  BuildingItems found;
  for (const auto& item : items) {
    if (item->BuildingInventoryItem() && test(*item->BuildingInventoryItem())) found.push_back(item);
  }
  return found;
}

template <class Test>
Blueprint* firstOf(const BuildingModel::Blueprints& blueprints, Test test) {
  const auto found = std::find_if(blueprints.begin(), blueprints.end(), [&](Blueprint* one) { return test(*one); });
  return found == blueprints.end() ? nullptr : *found;
}

Blueprint* levelOfChain(const Blueprint& blueprint, int level) {
  const auto kind = blueprint.constructionType;
  const bool isPartOfHouse = !isFurniture(blueprint);
  // An empty improveName means that there is no chain. Without this check all blueprints without
  // one would count as levels of each other.
  if (blueprint.improveName.empty() || !(isPartOfHouse || kind == Furniture || kind == FurnitureCompleted)) {
    return nullptr;
  }
  // Levels of a chain share the improveName: from level 2, the next is the one with level 3 and
  // the previous the one with level 1. A gap in the levels ends the chain, and the answer is null.
  return firstOf(
      isPartOfHouse ? BuildingModel::GetBuildingBlueprints() : BuildingModel::GetAllFurnitureBlueprint(),
      [&](const Blueprint& other) { return other.level == level && other.improveName == blueprint.improveName; });
}

}  // namespace

template <class Test>
int BuildingModel::count(Test test) const {
  // The test may use the blueprint freely, because things without one are sorted out before it is
  // called.
  return static_cast<int>(std::ranges::count_if(GetAllBuildingItems(), [&](const auto& item) {
    return item->BuildingInventoryItem() && item.get() != lifted_ && test(*item, *item->BuildingInventoryItem());
  }));
}

std::shared_ptr<BuildingModel> BuildingModel::of(BuildingSceneName sceneName) {
  std::shared_ptr<BuildingModel> model = liveModels[sceneName].lock();
  // The shared pointer takes the new model first. Stored in the weak one alone, it would be gone
  // at once.
  if (!model) liveModels[sceneName] = model = std::make_shared<BuildingModel>(sceneName);
  return model;
}

BuildingModel::BuildingModel(BuildingSceneName sceneName)
    : buildingCollection(BuildingCollection::Load(sceneName)), buildingSceneName(sceneName) {}

void BuildingModel::AddItemToCollection(std::shared_ptr<BuildingItem> buildingItem) {
  buildingCollection.buildingItems.push_back(std::move(buildingItem));
  SaveCollection();
}

void BuildingModel::RemoveItemFromCollection(const BuildingItem& buildingItem) {
  // The pointer has to go before the item may be destroyed, or a later item at the same address
  // could pass for the lifted one.
  if (lifted_ == &buildingItem) lifted_ = nullptr;
  // Compares addresses, not contents, so a twin with the same values stays.
  std::erase_if(buildingCollection.buildingItems,
                [gone = &buildingItem](const auto& item) { return item.get() == gone; });
  SaveCollection();
}

void BuildingModel::ClearCollection() {
  lifted_ = nullptr;
  buildingCollection.buildingItems.clear();
  SaveCollection();
}

void BuildingModel::SaveCollection() {
  buildingCollection.Save(buildingSceneName);
  // The order by place holds bare pointers to the items, so it must be dropped before the
  // listeners are told: one of them may ask a rule at once.
  byPlace_.clear();
  changed();
}

BuildingItems BuildingModel::GetAllConstructions() const {
  return those(GetAllBuildingItems(), [](const Blueprint& built) { return built.constructionType == Construction; });
}

BuildingItems BuildingModel::GetBuiltFurniture() const {
  return those(GetAllBuildingItems(), isFurniture);
}

BuildingItems BuildingModel::GetBuiltFloors() const {
  return those(GetAllBuildingItems(), [](const Blueprint& built) { return built.constructionType == Floor; });
}

int BuildingModel::GetBuiltFurnitureCount(std::string_view name) const {
  return count([&](const BuildingItem& item, const Blueprint& built) {
    // Any part of the name will do: "Box" also counts a "BigBox", and an empty text counts all
    // furniture.
    return isFurniture(built) && item.blueprintName.find(name) != std::string::npos;
  });
}

int BuildingModel::GetBuiltFurnitureCount(int id) const {
  return count([&](const BuildingItem&, const Blueprint& built) { return isFurniture(built) && built.ID == id; });
}

int BuildingModel::GetBuiltFurnitureByResultItemIDCount(int itemID) const {
  return count([&](const BuildingItem&, const Blueprint& built) {
    // Looks at the first result alone, and needs furniture blueprints to have at least one.
    return isFurniture(built) && static_cast<int>(built.resultItems.front().item->ID()) == itemID;
  });
}

int BuildingModel::GetBuiltFurnitureNotRuinedCount(int id) const {
  return count([&](const BuildingItem& item, const Blueprint& built) {
    // Exactly 0 no longer counts, even for a kind that cannot be ruined.
    return isFurniture(built) && built._ID == id && item.durability > 0;
  });
}

int BuildingModel::GetCountBuildedBlueprint(const Blueprint& blueprint) const {
  const std::string name = blueprint.name();
  const int named = count([&](const BuildingItem& item, const Blueprint&) { return item.blueprintName == name; });

  // A vehicle that was finished has left the grid, and still counts.
  if (blueprint.constructionType == Vehicle) {
    // With one on the grid and a stored value of 1 this gives 2.
    return named + Stored::kIsAssembled.get(trimmed(name));
  }
  if (!blueprint.isCanAssembled) return named;
  // All stages of a mechanism share an assembledName and one limit, so this count replaces the one
  // by name and is not added to it.
  return count(
      [&](const BuildingItem&, const Blueprint& built) { return built.assembledName == blueprint.assembledName; });
}

BuildingModel::Blueprints BuildingModel::GetBuildingBlueprints() {
  return InventoryManager::GetBuildingBlueprints();
}

BuildingModel::Blueprints BuildingModel::GetBuildingBlueprints(int level) {
  return InventoryManager::GetBuildingBlueprints(level);
}

BuildingModel::Blueprints BuildingModel::GetAllFurnitureBlueprint() {
  return InventoryManager::GetFurnitureBlueprints();
}

BuildingModel::Blueprints BuildingModel::GetAllMechanismCompletedBlueprint() {
  return InventoryManager::GetMechanismBlueprints();
}

Blueprint* BuildingModel::GetNextLevelBuildingBleprint(const Blueprint& blueprint) {
  return levelOfChain(blueprint, blueprint.level + 1);
}

Blueprint* BuildingModel::improvementOf(const Blueprint& blueprint) {
  return blueprint.isCanImproved ? GetNextLevelBuildingBleprint(blueprint) : nullptr;
}

Blueprint* BuildingModel::GetPrevLevelBuildingBleprint(const Blueprint& blueprint) {
  // Going down, a ladder has no chain, though it may have a next level.
  return blueprint.constructionType == Ladder ? nullptr : levelOfChain(blueprint, blueprint.level - 1);
}

Blueprint* BuildingModel::GetAssembledMechanismBleprint(const Blueprint& blueprint) {
  return firstOf(GetAllMechanismCompletedBlueprint(), [&](const Blueprint& other) {
    return other.isCanAssembled && other.assembledName == blueprint.assembledName &&
           other.constructionType == FurnitureCompleted;
  });
}

// The thing that is improved stands there already.
BuildingModel::Rows BuildingModel::priceOfImproving(const Blueprint& currBlueprint, const Blueprint& blueprint) {
  Rows price = blueprint.requiredItems;
  // Works on a copy, so the blueprint keeps its full price. If the next level asks for five planks
  // and the present wall, five planks are left to pay.
  std::erase_if(price, [name = currBlueprint.name()](const auto& row) { return row.item->name() == name; });
  return price;
}

bool BuildingModel::IsRequiredInventoryEnough(const Rows& requiredItems, bool isLookInBox) {
  return (isLookInBox ? Stock::forBuilding() : Stock::inBag()).has(requiredItems);
}

bool BuildingModel::IsRequiredInventoryEnough(const Blueprint& blueprint, bool isLookInBox) {
  return IsRequiredInventoryEnough(blueprint.requiredItems, isLookInBox);
}

bool BuildingModel::IsRequiredInventoryEnough(const Blueprint& currBlueprint, const Blueprint& blueprint,
                                              bool isLookInBox) {
  return IsRequiredInventoryEnough(priceOfImproving(currBlueprint, blueprint), isLookInBox);
}

Rooms::Map BuildingModel::GetRoomBranches() const {
  Rooms::Walls walls;
  for (const auto& wall : GetAllConstructions()) {
    // A wall worn down to 0 or below closes no room, though it is still saved and listed.
    if (wall->Durability() > 0) walls.push_back(wall->CellItem());
  }
  return Rooms::branchesOf(walls);
}
