/*
 * Answers the static events that open and close the windows of building mode, and passes hints and
 * material tips to the widgets that show them. Opening the main window hands the view to the
 * builder's camera, hides the HUD and puts the assistant into building mode before the window
 * appears. Closing gives the view back and lets the window tidy up after itself. It listens only
 * while enabled, so the events do nothing when no such controller is active.
 */
#include "game/building/windows/building_ui_controller.h"

#include "game/building/building_assistant.h"
#include "game/building/building_events.h"
#include "game/building/windows/building_camera_controller.h"
#include "game/building/windows/building_hint_controller.h"
#include "game/building/windows/building_resource_controller.h"
#include "game/building/windows/building_wnd_controller.h"
#include "game/building/windows/repair_building_wnd_controller.h"
#include "game/characters/camera/camera_controller.h"
#include "game/core/event_manager.h"
#include "game/core/if_present.h"
#include "game/ui/hud/status.h"
#include "game/ui/popups/exit_game.h"

REGISTER(BuildingUIController)

namespace {

void showHud(bool isShown) {
  if (Status::Instance) setShown(Status::Instance->objectUI, isShown);
}

// One of the two camera controllers is on at a time, since both steer the same camera.
void giveViewToBuilder(bool isHis) {
  if (CameraController::Instance) CameraController::Instance->setEnabled(!isHis);
  if (BuildingCameraController::Instance) BuildingCameraController::Instance->setEnabled(isHis);
}

}  // namespace

void BuildingUIController::onEnable() {
  // The three side windows need no more than being switched on and off, so they share this; the
  // window pointer is copied into both listeners.
  const auto serve = [this](Event<>& open, Event<>& close, Object* window) {
    open.add(this, [window] { window->setActive(true); });
    close.add(this, [window] { window->setActive(false); });
  };
  serve(OpenConfirmBuildingWnd, CloseConfirmBuildingWnd, confirmBuildingWnd);
  serve(OpenManageBuildingWnd, CloseManageBuildingWnd, manageBuildingWnd);
  serve(OpenManageFurnitureWnd, CloseManageFurnitureWnd, manageFurnitureWnd);

  OpenBuildingWnd.add(this, &BuildingUIController::OnOpenBuildingWnd);
  CloseBuildingWnd.add(this, &BuildingUIController::OnCloseBuildingWnd);
  HideBuildingMode.add(this, &BuildingUIController::OnHideBuildingMode);
  OpenRepairBuildingWnd.add(
      this, [this](std::shared_ptr<BuildingItem> item) { repairBuildingWnd->RepairSomeFurniture(item); });
  CloseRepairBuildingWnd.add(this, [this] { repairBuildingWnd->OnCloseBtnClick(); });
  ShowBuildingHint.add(this, [this](std::string text, float delay) { buildingHint->ShowBuildingHint(text, delay); });
  ExitGame::BackPressed.add(this, &BuildingUIController::takeBackKey, ExitGame::kBuildingMode);
  EventManager::StartListening(UIEvent::SHOW_RESOURCE_INF, this, &BuildingUIController::ShowResorceInf);
  EventManager::StartListening(UIEvent::HIDE_RESOURCE_INF, this, &BuildingUIController::HideResorceInf);
}

void BuildingUIController::onDisable() {
  // Whatever onEnable adds has to be taken off here or in the lines below, or it would still be
  // answered while this is disabled. The two events for the floating wrench are missing because
  // its own controller listens to them.
  for (Event<>* action : {&OpenConfirmBuildingWnd, &CloseConfirmBuildingWnd, &OpenManageBuildingWnd,
                          &CloseManageBuildingWnd, &OpenManageFurnitureWnd, &CloseManageFurnitureWnd, &CloseBuildingWnd,
                          &HideBuildingMode, &CloseRepairBuildingWnd}) {
    action->remove(this);
  }
  OpenBuildingWnd.remove(this);
  OpenRepairBuildingWnd.remove(this);
  ShowBuildingHint.remove(this);
  ExitGame::BackPressed.remove(this);
  EventManager::StopListening(UIEvent::SHOW_RESOURCE_INF, this, &BuildingUIController::ShowResorceInf);
  EventManager::StopListening(UIEvent::HIDE_RESOURCE_INF, this, &BuildingUIController::HideResorceInf);
}

void BuildingUIController::OnOpenBuildingWnd(bool isAutoBuild, std::optional<BuildingType> buildingType) {
  // A second request while the window is open is dropped, so building mode is not entered twice.
  if (buildingWnd->active() || !BuildingAssistant::Instance) return;
  repairBuildingWnd->object().setActive(false);
  giveViewToBuilder(true);
  if (BuildingCameraController::Instance) BuildingCameraController::Instance->SetBuildingMode(isAutoBuild);
  showHud(false);
  // This comes before the window is made active, because its onEnable asks the assistant which tab
  // to open first.
  BuildingAssistant::Instance->EnterToBuildingMode(buildingType);
  buildingWnd->setActive(true);
}

void BuildingUIController::OnCloseBuildingWnd() {
  if (!buildingWnd->active()) return;
  giveViewToBuilder(false);
  // The glide has to stop, or it would go on moving a camera that CameraController now steers.
  if (BuildingCameraController::Instance) BuildingCameraController::Instance->leaveBuildingMode();
  buildingWnd->find<BuildingWndController>()->Hide();
}

void BuildingUIController::OnHideBuildingMode() {
  if (!buildingWnd->active()) return;
  // The side windows are closed here and the HUD comes back at the end; CloseBuildingWnd alone
  // does neither.
  for (Object* window : {confirmBuildingWnd, manageBuildingWnd, manageFurnitureWnd}) window->setActive(false);
  OnCloseBuildingWnd();
  showHud(true);
}

void BuildingUIController::takeBackKey(bool& isTaken) {
  // The flag is shared by those who listen for the key: one that is already taken is left alone,
  // and taking it here tells the others. The key then does the same as the close button.
  if (isTaken || !buildingWnd->active()) return;
  isTaken = true;
  buildingWnd->find<BuildingWndController>()->OnCloseBtnClick();
}

void BuildingUIController::ShowResorceInf(InventoryItemBase* inventoryBase, Vector3 pos) {
  resourceTipGO->ShowResourceItemTip(*inventoryBase, pos);
}

void BuildingUIController::HideResorceInf() {
  resourceTipGO->object().setActive(false);
}
