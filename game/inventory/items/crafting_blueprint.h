#pragma once

#include <string>
#include <vector>

#include "game/core/names/short_names.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_database.h"

class Sound;

namespace Framework::Inventory {

// The crafting categories, one for each bench and each family of buildings, in the order of the database.
ENUM(BlueprintCategory, Weapons, Clothes, Food, Resources, Heal, Furniture, Building, Mechanism, Transport, Trader,
     Quest, Repair, SpecialBlueprint, Bonfire, CarpentryWorkbench, WaterCollector, Juicer, SkinDryer, StoneWorkbench,
     SewingTable, BonfireWithABarrel, HandMill, Windmill, FishingNets, MeatDryer, Garden, FishingRod,
     HomemadeConcreteMixer, Smithy, MeltingPlant, ImprovedMeltingPlant, MedicalTable, MedicalTableP, Event,
     CarpetWeavingMachine, HomeFurniture, WeaponUnique, Distiller, Generator, FishingSpider, Watermill, Stove)

// How the things of a recipe lie in the grid of a bench.
struct CraftingBlueprintLayout {
  struct Cell {
    int index = 0;
    Ref<InventoryItemBase> item;
    int amount = 0;

    FIELDS(index, item, amount)
  };
  struct Row {
    int index = 0;
    std::vector<Cell> columns;

    FIELDS(index, columns)
  };

  int ID = 0;
  bool enabled = true;
  std::vector<Row> rows;

  FIELDS(ID, enabled, rows)
};

// A recipe: what it needs, what it makes and how long it takes. Everything that can be built at home has one too, with
// its place on the grid of the base.
class CraftingBlueprint : public Asset {
 public:
  MEMBER_ENUM(ConstructionTypes, Floor, Construction, Furniture, Vehicle, FurnitureCompleted, Ground, GroundOrFloor,
              Ladder, FurnitureFixed, FloorCovering)
  MEMBER_ENUM(FuelShown, Nowhere, AtBench, InRecipeWindow)

  int ID = 0;         // its place in the database
  int _ID = 0;        // by which the saved game knows it
  int _ID_group = 0;  // of several that are one thing to the player
  bool useItemResultNameAndDescription = true;
  std::string customName;
  std::string customDescription;
  std::vector<ItemAmountRow> requiredItems;
  std::vector<StatRequirement> usageRequirement;
  bool playerLearnedBlueprint = true;
  CurrencyDecorator craftingCost;
  float successChanceFactor = 1;
  std::vector<ItemAmountRow> resultItems;
  float craftingTimeDuration = 0;       // seconds for the first one
  float craftingTimeSpeedupFactor = 1;  // each further one takes the time before divided by this
  float craftingTimeSpeedupMax = 1;
  FuelShown fuelShown = FuelShown::Nowhere;  // which list names what else only burns
  std::vector<CraftingBlueprintLayout> blueprintLayouts;

  // What it builds, and where that can stand.
  ConstructionTypes constructionType = ConstructionTypes::Floor;
  int row = 1;
  int col = 1;
  bool isRotate = false;
  bool isLimitedCount = false;
  int maxCount = 0;
  int level = 1;
  ConstructionTypes needConstructionType = ConstructionTypes::Floor;
  int needConstructionLevel = 0;
  bool isCanImproved = false;
  std::string improveName;
  bool isCanAssembled = false;
  std::string assembledName;
  bool isBox = false;
  bool isSafeBox = false;
  bool isCanBeRuined = false;
  bool isDefenceFurn = false;
  bool isPassedOverByRaiders = false;  // with all that lies in it
  float maxDurability = 200;

  // How it is learned and listed.
  int accessLevel = 1;
  int accessPoints = 0;
  int orderBy = 0;
  int orderByTier = 0;
  bool isFinding = false;
  bool specialBlueprint = false;

  std::string name() const;
  std::string nameLocalize() const;
  std::string description() const;
  std::string hintLocalize() const;  // where it can stand

  FIELDS(ID, _ID, _ID_group, useItemResultNameAndDescription, customName, customDescription, requiredItems,
         usageRequirement, playerLearnedBlueprint, craftingCost, successChanceFactor, resultItems, craftingTimeDuration,
         craftingTimeSpeedupFactor, craftingTimeSpeedupMax, fuelShown, blueprintLayouts, constructionType, row, col,
         isRotate, isLimitedCount, maxCount, level, needConstructionType, needConstructionLevel, isCanImproved,
         improveName, isCanAssembled, assembledName, isBox, isSafeBox, isCanBeRuined, isDefenceFurn,
         isPassedOverByRaiders, maxDurability, accessLevel, accessPoints, orderBy, orderByTier, isFinding,
         specialBlueprint)
};

// What one bench can make, or one family of buildings.
class CraftingCategory : public Asset {
 public:
  int ID = 0;  // a BlueprintCategory
  std::string name;
  std::string description;
  std::string icon;
  std::string icon2;
  bool alsoScanBankForRequiredItems = false;
  bool isBench = false;  // with a grid
  uint32_t rows = 3;
  uint32_t cols = 3;
  std::vector<std::string> fuels;  // any of these items does for a fuel in the second place of the grid
  float savedByCoal = 0;           // the part of its time
  uint32_t leastCatch = 0;         // nets bring between this and the recipe's amount
  std::vector<CraftingBlueprint*> blueprints;
  Ref<Sound> successAudioClip;
  Ref<Sound> craftingAudioClip;
  Ref<Sound> canceledAudioClip;
  Ref<Sound> failedAudioClip;

  std::string nameLocalize() const;
  bool burnsFuel() const { return !fuels.empty(); }

  FIELDS(ID, name, description, icon, icon2, alsoScanBankForRequiredItems, isBench, rows, cols, fuels, savedByCoal,
         leastCatch, successAudioClip, craftingAudioClip, canceledAudioClip, failedAudioClip)
};

}  // namespace Framework::Inventory
