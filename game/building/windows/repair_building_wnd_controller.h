#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/building/model/repair_offer.h"

class Button;
class Image;
class Label;
class RequiredResourceController;
class Slider;
class Toggle;
class ToggleGroup;

// The walls of one material, which are repaired together.
struct ConstructionLevel {
  std::string _title;
  std::string icon;
  int level = 1;

  std::string title() const;

  FIELDS(_title, icon, level)
};

// One line of the repair window's list: the walls of one level, or one piece of furniture.
class RepairEntry : public Component {
 public:
  void FillInf(BuildingItems group, const std::string& picture, const std::string& name);
  void showCondition();

  BuildingItems items;
  Ref<Image> icon;
  Ref<Label> title;
  Ref<Label> countItems;
  Ref<Slider> durability;

  FIELDS(icon, title, countItems, durability)
};

// Says how far a payment gets, before it is made.
class ConfirmRepairBuildingWndController : public Component {
 public:
  using PriceType = RepairOffer::PriceType;

  void FillInf(const RepairOffer& offer, PriceType type);
  void ConfirmRepair();
  void follow(const RepairOffer& offer);  // while it is open
  void OnCloseBtnClick() { object().setActive(false); }

  Ref<Button> confirmBtn;
  Ref<Label> newDurabilityText;

  FIELDS(confirmBtn, newDurabilityText)
  OPERATIONS(ConfirmRepair, OnCloseBtnClick)

 private:
  RepairOffer offer_;
  PriceType priceType = PriceType::Resources;
};

// What is worn in the base where the survivor stands, and what mending it costs in materials or in gold.
class RepairBuildingWndController : public Component {
 public:
  void RepairSomeFurniture(std::shared_ptr<BuildingItem> bi);  // opens it; with none, on the walls
  void OnCloseBtnClick();
  void RepairForResources();
  void RepairForGold();
  void AddGold();

  void onCreate() override;
  void onFrame() override;
  void onDisable() override;

  std::vector<ConstructionLevel> constructionLevelList;
  Ref<ToggleGroup> buildingTypeGroup, entries;
  Ref<Toggle> buildingTypePrefab;
  Ref<RepairEntry> entryPrefab;
  Ref<Object> emptyFurnitureText;

  // About what is chosen.
  Ref<Object> mainPart;
  Ref<Label> title, durabilityText, repairPriceText, addGoldText;
  Ref<Image> mainIcon, durablityImage;
  Colour soundColour, wornColour;  // of the bar, above and below the half
  Ref<Object> resourcesContainer, repairNotNessText, repairInfContBtns;
  Ref<RequiredResourceController> requiredResource;  // a template
  Ref<Button> repairForResouresBtn;
  Ref<ConfirmRepairBuildingWndController> repairConfirmWnd;

  FIELDS(constructionLevelList, buildingTypeGroup, entries, buildingTypePrefab, entryPrefab, emptyFurnitureText,
         mainPart, title, durabilityText, repairPriceText, addGoldText, mainIcon, durablityImage, soundColour,
         wornColour, resourcesContainer, repairNotNessText, repairInfContBtns, requiredResource, repairForResouresBtn,
         repairConfirmWnd)
  OPERATIONS(OnCloseBtnClick, RepairForResources, RepairForGold, AddGold)

 private:
  void FillBuildingTypeContainer(BuildingType opened);
  void SelectBuildingType(BuildingType buildingType);
  void FillConstructionLevelsContainer();
  void FillFurnitureItemsContainer();
  Toggle& addEntry(BuildingItems group, const std::string& picture, const std::string& name);
  void UpdateWnd();
  void FillMainPart();

  std::shared_ptr<BuildingItem> currBuildingItem;  // that it was opened for
  Ref<RepairEntry> chosen_;
  float toldCondition_ = 0;  // of what is chosen
  RepairOffer offer_;
};
