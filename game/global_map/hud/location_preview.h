#pragma once

#include <optional>
#include <vector>

#include "game/global_map/travel/trip.h"
#include "game/ui/hud/ui_hud.h"

class Button;
class DangerSigns;
class Image;
class Label;
class Model;
class Translation;
class WidgetGroup;

namespace Framework::Inventory {
class ItemCollectionSlotUIStatic;
}

namespace UI {

// What the survivor knows of a place, and the ways to get there: walk, run, drive, or enter where he stands before it.
// Where there is no way, it says why.
class UILocationPreview : public UIWindow<GlobalMap::BaseLocation*> {
 public:
  void Initialize() override;
  void ShowWindow(GlobalMap::BaseLocation* data) override;
  // None from the moment in which it begins to close: no button acts then.
  GlobalMap::BaseLocation* selectedLocationData() const;

  void OnWalk() { setOff(GlobalMap::Trip::Way::Walk); }
  void OnRun() { setOff(GlobalMap::Trip::Way::Run); }
  void OnDrive() { setOff(GlobalMap::Trip::Way::Drive); }
  void OnEnter();
  void OnClose();

  void onFrame() override;
  void onDisable() override;

  Ref<WidgetGroup> canvasGroup;
  Ref<Translation> LocationName;
  Ref<Translation> LocationDescriptionLocalize;
  Ref<Image> LocationIcon;
  Ref<DangerSigns> danger;
  Ref<Object> elementsPanel;
  std::vector<Ref<Framework::Inventory::ItemCollectionSlotUIStatic>> locationResourceIcons{6};
  Ref<Label> resourceNames;

  // The picture: a stage of its own, on which the landmark turns in its country.
  Ref<Object> stage;
  Ref<Model> country;
  Ref<Model> landmark;

  Ref<Button> WalkButton, RunButton, DriveButton, EnterButton, CloseButton;
  Ref<Label> WalkBtnTime, RunBtnTime, RunBtnEnergy, DriveBtnTime, DriveBtnFuel;
  Ref<Image> vehicle;
  Ref<Translation> driveOrSail;
  Ref<Object> messagePanel;
  Ref<Translation> message;

  FIELDS(canvasGroup, LocationName, LocationDescriptionLocalize, LocationIcon, danger, elementsPanel,
         locationResourceIcons, resourceNames, stage, country, landmark, WalkButton, RunButton, DriveButton,
         EnterButton, CloseButton, WalkBtnTime, RunBtnTime, RunBtnEnergy, DriveBtnTime, DriveBtnFuel, vehicle,
         driveOrSail, messagePanel, message)
  OPERATIONS(OnClose)

 private:
  void showPlace(const GlobalMap::BaseMapLocationConfiguration& place);
  void showFinds(const GlobalMap::BaseMapLocationConfiguration& place);
  void showWays();
  void setOff(GlobalMap::Trip::Way way);

  Ref<GlobalMap::BaseLocation> selected_;
  std::optional<GlobalMap::Trip> trip_;
  float secondsOpen_ = 0;
};

}  // namespace UI
