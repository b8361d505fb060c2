#pragma once

#include <string>
#include <vector>

#include "game/building/windows/building_ui_controller.h"
#include "game/core/names/short_names.h"

class BuildingResourceController;
class Image;
class Label;
class ScrollView;
class ToggleGroup;
class Translation;

// One tab of the building window. That of the furniture counts what waits in the bag.
class InventoryTypeToggleController : public Component {
 public:
  void FillItemInfo(const BuildingInventoryType& type);
  void UpdateFurnMarkCountInf();

  BuildingInventoryType buildingType;
  Ref<Image> icon;
  Ref<Translation> title;
  Ref<Object> markCount;
  Ref<Label> markCountText;
  Ref<Object> hint;

  FIELDS(icon, title, markCount, markCountText, hint)
};

// The card of one thing that can be placed. A part of the house shows its price; furniture shows how much room it
// takes and what it has to stand on.
class InventoryToggleController : public Component {
 public:
  using Blueprint = CraftingBlueprint;

  void FillItemInfo(Blueprint& blueprint);
  void FillRequiredItemInfo();

  Blueprint* itemBlueprint = nullptr;
  Ref<Translation> resultItemName;
  Ref<Image> resultItemIcon;
  Ref<Object> constructionInf, furnitureInf;
  Ref<BuildingResourceController> requiredResource;  // a template
  Ref<Label> requiredConstruction, requiredPlace;
  Ref<Label> furniturePlaced;  // so many of so many, where a home has a limit
  Ref<Object> hintContainer;

  FIELDS(resultItemName, resultItemIcon, constructionInf, furnitureInf, requiredResource, requiredConstruction,
         requiredPlace, furniturePlaced, hintContainer)
};

// The panel of building mode: two tabs, and a card for everything that the open one has to place. While it is shown the
// survivor looks at his plans, and nothing in the base can be used.
class BuildingWndController : public Component {
 public:
  void OnCloseBtnClick();  // leaves building mode
  void Hide();             // the base is his to live in again

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;

  Ref<Label> hintText;  // where the thing in hand can stand
  Ref<ToggleGroup> inventoryTypeGroup, inventoryItemsContainer;
  Ref<InventoryTypeToggleController> inventoryTypePrefab;
  Ref<InventoryToggleController> inventoryItemPrefab;
  Ref<Object> inventoryInfoText;  // says that the bag holds no furniture
  Ref<ScrollView> inventoryScrollRect;

  FIELDS(hintText, inventoryTypeGroup, inventoryItemsContainer, inventoryTypePrefab, inventoryItemPrefab,
         inventoryInfoText, inventoryScrollRect)
  OPERATIONS(OnCloseBtnClick)

 private:
  using Blueprint = CraftingBlueprint;

  void FillHeaderContent();
  void SelectItem(bool value, InventoryTypeToggleController& tab);
  void FillInventoryItemsContainer();
  std::vector<InventoryToggleController*> cards() const;
  void chooseCard(InventoryToggleController& card);
  void OnCheckInventoryItem(Blueprint* blueprint);
  void UncheckAllInventoryItemToggle() { OnCheckInventoryItem(nullptr); }
  void OnRequiredItemInfUpdated(Blueprint* blueprint);
  void OnUpdateFurnitureItems();
  void showHint(std::string text);
};
