/*
 * Drives the small panels of building mode, one for a preview and two for a selected item. A tap
 * is passed on to BuildingAssistant, which holds the blueprint and the selection, so nothing here
 * can fall out of step with it. The confirm panel colours its button when it is enabled and after
 * a turn. The other two share FillWindowInformation, which runs on UPDATE_BUILDING_IMPROVE_INF and
 * leaves to offerButtons the choices that differ between them.
 */
#include "game/building/windows/manage_windows.h"

#include <fmt/format.h>

#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/building/building_assistant.h"
#include "game/building/building_events.h"
#include "game/building/windows/building_camera_controller.h"
#include "game/building/windows/building_resource_controller.h"
#include "game/core/event_manager.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/services/game_analitics_manager.h"

REGISTER(ConfirmBuildingWndController)
REGISTER(ManageWndController)
REGISTER(ManageBuildingWndController)
REGISTER(ManageFurnitureWndController)

using Blueprint = BuildingAssistant::Blueprint;
using enum Blueprint::ConstructionTypes;

namespace {

// A grey one can still be tapped, and says why it is grey.
void lightUp(Button& button, const BuildingAssistant::Refusal& refusal) {
  button.object().find<Image>()->setSprite(refusal ? "button" : "button_accent");
}

}  // namespace

void ConfirmBuildingWndController::onEnable() {
  // With no blueprint in hand there is nothing to judge, and the buttons stay as they were.
  if (!BuildingAssistant::Instance || !BuildingAssistant::Instance->currentBlueprint) return;
  rotateBtn->object().setActive(BuildingAssistant::Instance->currentBlueprint->isRotate);
  lightUp(*confirmBtn, BuildingAssistant::Instance->whyNotPlace());
}

void ConfirmBuildingWndController::OnRotateBtnClick() {
  BuildingAssistant::Instance->RotateInventoryItem();
  // The refusal is asked for again, because the colour set so far was worked out for the old
  // rotation.
  lightUp(*confirmBtn, BuildingAssistant::Instance->whyNotPlace());
}

void ConfirmBuildingWndController::OnCloseBtnClick() {
  // Taken before the reset below, so that the camera can still be sent to the item. Without a
  // record the camera stays where it is.
  const auto moved = BuildingAssistant::Instance->currentBuildingItemGameObject;
  if (moved && BuildingCameraController::Instance) {
    BuildingCameraController::Instance->MoveCameraToPosition(moved->buildingItemGO->position());
  }
  BuildingAssistant::Instance->ResetCurrentBuildingItem();
}

void ConfirmBuildingWndController::OnConfirmBtnClick() {
  const Blueprint* blueprint = BuildingAssistant::Instance->currentBlueprint;
  if (!blueprint) return OnCloseBtnClick();
  // Read before placing, so that it tells the mode the tap was made in, whatever PlaceBuildingItem
  // does to it.
  const bool isNew = BuildingAssistant::Instance->currentBuildingMode == BuildingAssistant::BuildingModes::Create;
  // PlaceBuildingItem has to stay first in this condition: behind isNew it would not be called for
  // an item that is only being moved.
  if (BuildingAssistant::Instance->PlaceBuildingItem() && isNew && GameAnaliticsManager::Instance) {
    const BuildingType type = buildingTypeOf(*blueprint);
    GameAnaliticsManager::Instance->PlacingBuildingItem(textOf(type),
                                                        type == BuildingType::Building ? blueprint->name() : "");
  }
  // Reached whether or not the item could be placed.
  BuildingDeeds::TappedConfirm(hint);
}

void ManageWndController::onCreate() {
  EventManager::StartListening(BuildingEvent::UPDATE_BUILDING_IMPROVE_INF, this,
                               &ManageWndController::FillWindowInformation);
}

void ManageWndController::FillWindowInformation() {
  const auto record = BuildingAssistant::Instance->currentBuildingItemGameObject;
  if (!record || !isRunning()) return;
  const BuildingItem& item = *record->buildingItem;
  const Blueprint& blueprint = *item.BuildingInventoryItem();
  // Wear is shown only where it means something: at 99 the title ends in "  99%", at 100 it is the
  // bare name.
  const bool isWorn = item.canBeRuined() && item.durabilityPercent() < 100;
  title->setText(blueprint.nameLocalize() + (isWorn ? fmt::format("  {}%", item.durabilityPercent()) : ""));
  // A ladder gets no turn button, even if its blueprint allows turning.
  rotateBtn->object().setActive(blueprint.isRotate && blueprint.constructionType != Ladder);
  offerButtons(item);

  const Blueprint* next = BuildingModel::improvementOf(blueprint);
  improveBtn->object().setActive(next);
  improveContainer->setActive(next);
  // The price and the colour below both need a next level, so an item without one ends here with
  // button and price hidden.
  if (!next) return;
  requireResourceItem->listIn(*improveRequiredItemsCont, BuildingModel::priceOfImproving(blueprint, *next));
  lightUp(*improveBtn, BuildingAssistant::Instance->whyNotImprove(record));
}

void ManageWndController::MoveBuilding() {
  BuildingAssistant::Instance->MoveCurrentBuildingItemGameObject();
}

void ManageWndController::RotateBuilding() {
  BuildingAssistant::Instance->RotateCurrentBuildingItemGameObject();
}

void ManageWndController::ImproveBuilding() {
  BuildingAssistant::Instance->ImproveCurrentBuildingItemGameObject();
}

// An item that carries something can be neither moved nor removed. Improving it is not affected.
void ManageBuildingWndController::offerButtons(const BuildingItem& item) {
  const bool isFree = !BuildingAssistant::Instance->carriesSomething(item);
  moveBtn->object().setActive(isFree);
  removeBtn->object().setActive(isFree);
}

void ManageBuildingWndController::RemoveBuilding() {
  BuildingAssistant::Instance->RemoveCurrentBuildingItemGameObject();
}

// The two tests are independent: FurnitureFixed can be put away but not moved, and
// FurnitureCompleted can be moved but not put away.
void ManageFurnitureWndController::offerButtons(const BuildingItem& item) {
  const auto kind = item.BuildingInventoryItem()->constructionType;
  moveBtn->object().setActive(kind != FurnitureFixed);
  putInInventoryBtn->object().setActive(kind != FurnitureCompleted);
}

void ManageFurnitureWndController::PutInInventory() {
  BuildingAssistant::Instance->PutBackInInventoryCurrentBuildingItemGameObject();
}
