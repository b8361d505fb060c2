#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "game/building/model/cell.h"
#include "game/core/names/short_names.h"

class Material;

// The places where the survivor may build.
ENUM(BuildingSceneName, Home, BattlepassVillage, BattlepassChristmas)

// The two tabs of building mode: floors, walls and ladders; and all that is put in or beside the house.
ENUM(BuildingType, Building, Furniture)

BuildingType buildingTypeOf(const CraftingBlueprint& blueprint);
Footprint footprintOf(const CraftingBlueprint& blueprint, const Cell& anchor);

// One thing that stands in a base, as the saved game knows it. The model, the thing's object and the windows share it.
struct BuildingItem {
  using Blueprint = CraftingBlueprint;

  BuildingItem() = default;
  BuildingItem(std::string name, const Blueprint& blueprint, const Cell& cell, float angle, float d);

  std::string blueprintName;
  std::string uniqueName;  // under which its contents are saved
  int cellI = 0;
  int cellJ = 0;
  float rotateAngle = 0;
  Cell::Positions position = Cell::Positions::Left;  // the edge that a wall stands on
  float durability = 0;                              // counts down, also below 0

  // None when the game knows no blueprint of that name: such a thing stays saved, and no rule sees it.
  Blueprint* BuildingInventoryItem() const { return blueprint_ ? blueprint_ : findBlueprint(); }

  // Never more than the blueprint allows.
  float Durability() const;
  void SetDurability(float value);
  bool canBeRuined() const;
  bool isRuined() const { return canBeRuined() && durability <= 0; }
  int durabilityPercent() const;  // rounded down

  Cell CellItem() const { return {cellI, cellJ, position}; }
  void SetCellItem(const Cell& cell);
  int OppositeCellI() const;
  int OppositeCellJ() const;
  Footprint footprint() const { return {OppositeCellI(), OppositeCellJ(), cellI, cellJ}; }
  std::string Key() const;  // "Window_3_21_Bottom"

  FIELDS(blueprintName, uniqueName, cellI, cellJ, rotateAngle, position, durability)

 private:
  Blueprint* findBlueprint() const;

  mutable Blueprint* blueprint_ = nullptr;
};

using BuildingItems = std::vector<std::shared_ptr<BuildingItem>>;

// A thing of the loaded base together with its object. It always has a blueprint.
struct BuildingItemGameObject {
  BuildingItemGameObject(std::shared_ptr<BuildingItem> item, Object& object);

  std::shared_ptr<BuildingItem> buildingItem;
  Ref<Object> buildingItemGO;
  Ref<Object> buildingItemModel;                // what is seen of it while it is whole
  std::vector<Ref<Material>> defaultMaterials;  // of each model in there, to undo a highlight
};
