#pragma once

#include <memory>

#include "engine/core/component.h"

class BuildingItemController;
class Label;
struct BuildingItem;

// The hammer and the wrench on the HUD, which only a base has. The hammer counts the furniture that waits in the bag.
class BuildingHud : public Component {
 public:
  void OpenBuilding();
  void OpenRepair();
  void UpdateFurnitureCountInformation();

  void onStart() override;
  void onEnable() override { isCountStale_ = true; }
  void onFrame() override;

  Ref<Object> buldingBtn, repairBuldingBtn;
  Ref<Object> furnitureCountMark;
  Ref<Label> furnitureCountText;

  FIELDS(buldingBtn, repairBuldingBtn, furnitureCountMark, furnitureCountText)
  OPERATIONS(OpenBuilding, OpenRepair)

 private:
  bool isCountStale_ = true;
};

// A wrench that floats over worn furniture while the survivor stands before it.
class RepairBuildingBtnController : public Component {
 public:
  void Show(BuildingItemController* bic);
  void Hide();
  void RepairBuilding();

  void onCreate() override;
  void onLateFrame() override;

  Ref<Object> button;
  Vector3 dPos;  // from the foot of the thing, in metres

  FIELDS(button, dPos)
  OPERATIONS(RepairBuilding)

 private:
  Ref<BuildingItemController> shown_;
};
