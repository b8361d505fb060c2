/*
 * Works out what a saved thing amounts to once its blueprint is known: its kind, the cells it
 * covers and how whole it is. The anchor is the corner with the highest indices, and a footprint
 * reaches from there towards the lower ones. Without a blueprint a thing covers its one cell, and
 * its durability has no upper limit.
 */
#include "game/building/model/building_item.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/looks/model.h"
#include "engine/maths/rounding.h"
#include "game/building/building_item_controller.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"

BuildingType buildingTypeOf(const CraftingBlueprint& blueprint) {
  using enum CraftingBlueprint::ConstructionTypes;
  const auto kind = blueprint.constructionType;
  return kind == Floor || kind == Construction || kind == Ladder ? BuildingType::Building : BuildingType::Furniture;
}

Footprint footprintOf(const CraftingBlueprint& blueprint, const Cell& anchor) {
  // With col 2 and row 3, the anchor I 5, J 7 gives I 4 to 5 and J 5 to 7.
  return {anchor.mapI - blueprint.col + 1, anchor.mapJ - blueprint.row + 1, anchor.mapI, anchor.mapJ};
}

BuildingItem::BuildingItem(std::string name, const Blueprint& blueprint, const Cell& cell, float angle, float d)
    : blueprintName(blueprint.name()), uniqueName(std::move(name)), rotateAngle(angle) {
  SetCellItem(cell);
  SetDurability(d);
}

CraftingBlueprint* BuildingItem::findBlueprint() const {
  // Only a found blueprint is remembered; a missing one is looked up again at each question.
  return blueprint_ = InventoryManager::GetBuildingBlueprint(blueprintName);
}

float BuildingItem::Durability() const {
  const Blueprint* blueprint = BuildingInventoryItem();
  return blueprint ? std::min(durability, blueprint->maxDurability) : durability;
}

void BuildingItem::SetDurability(float value) {
  durability = value;
  // Reading the value back cuts it at the top only: with a maximum of 100, 130 becomes 100 and -5
  // stays.
  durability = Durability();
}

bool BuildingItem::canBeRuined() const {
  return BuildingInventoryItem() && BuildingInventoryItem()->isCanBeRuined;
}

int BuildingItem::durabilityPercent() const {
  const Blueprint* blueprint = BuildingInventoryItem();
  // The check for a maximum above 0 prevents a division by zero. 199 of 200 gives 99, so 100 means
  // untouched.
  return blueprint && blueprint->maxDurability > 0 ? roundedDown(Durability() * 100 / blueprint->maxDurability) : 0;
}

void BuildingItem::SetCellItem(const Cell& cell) {
  cellI = cell.mapI;
  cellJ = cell.mapJ;
  position = cell.position;
}

int BuildingItem::OppositeCellI() const {
  return BuildingInventoryItem() ? cellI - BuildingInventoryItem()->col + 1 : cellI;
}

int BuildingItem::OppositeCellJ() const {
  return BuildingInventoryItem() ? cellJ - BuildingInventoryItem()->row + 1 : cellJ;
}

std::string BuildingItem::Key() const {
  return fmt::format("{}_{}_{}_{}", blueprintName, cellJ, cellI, textOf(position));
}

BuildingItemGameObject::BuildingItemGameObject(std::shared_ptr<BuildingItem> item, Object& object)
    : buildingItem(std::move(item)), buildingItemGO(&object), buildingItemModel(&object) {
  const auto* controller = object.findBelow<BuildingItemController>(Inactive::Include);
  if (controller && controller->buildingModel) buildingItemModel = controller->buildingModel;
  for (const Model* model : buildingItemModel->findAllBelow<Model>(Inactive::Include)) {
    // A model without materials still gets an entry, so that the n-th material belongs to the n-th
    // model found.
    defaultMaterials.push_back(model->materials.empty() ? nullptr : model->materials.front());
  }
}
