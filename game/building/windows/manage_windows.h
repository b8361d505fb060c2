#pragma once

#include "engine/core/component.h"

class Button;
class BuildingResourceController;
class Label;
struct BuildingItem;

// The three small windows of building mode. They keep nothing: all they show is what the assistant has in hand.

// Under a preview: put it there, turn it, or leave it.
class ConfirmBuildingWndController : public Component {
 public:
  void OnConfirmBtnClick();
  void OnRotateBtnClick();
  void OnCloseBtnClick();

  void onEnable() override;

  Ref<Button> confirmBtn, rotateBtn;
  Ref<Object> hint;

  FIELDS(confirmBtn, rotateBtn, hint)
  OPERATIONS(OnConfirmBtnClick, OnRotateBtnClick, OnCloseBtnClick)
};

// What both windows for a selected thing have: its name, moving, turning, and its next level with the price.
class ManageWndController : public Component {
 public:
  void MoveBuilding();
  void RotateBuilding();
  void ImproveBuilding();

  void onCreate() override;

  Ref<Label> title;
  Ref<Button> moveBtn, rotateBtn, improveBtn;
  Ref<Object> improveContainer, improveRequiredItemsCont;
  Ref<BuildingResourceController> requireResourceItem;  // a template

  FIELDS(title, moveBtn, rotateBtn, improveBtn, improveContainer, improveRequiredItemsCont, requireResourceItem)
  OPERATIONS(MoveBuilding, RotateBuilding, ImproveBuilding)

 protected:
  virtual void offerButtons(const BuildingItem& item) = 0;

 private:
  void FillWindowInformation();
};

// For a floor, a wall or a ladder. What is torn down is gone.
class ManageBuildingWndController : public ManageWndController {
 public:
  void RemoveBuilding();

  Ref<Button> removeBtn;

  FIELDS(removeBtn)
  OPERATIONS(RemoveBuilding)

 protected:
  void offerButtons(const BuildingItem& item) override;
};

// For furniture, which can go back into the bag.
class ManageFurnitureWndController : public ManageWndController {
 public:
  void PutInInventory();

  Ref<Button> putInInventoryBtn;

  FIELDS(putInInventoryBtn)
  OPERATIONS(PutInInventory)

 protected:
  void offerButtons(const BuildingItem& item) override;
};
