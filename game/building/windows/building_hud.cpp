/*
 * Keeps the building and repair buttons of the HUD in step with whether there is a base, and
 * floats a wrench over one piece of furniture. Changes in the places at hand only mark the
 * furniture count as stale, and the next frame in a base counts again. Both parts open their
 * windows by raising events of BuildingUIController.
 */
#include "game/building/windows/building_hud.h"

#include "engine/scenery/camera.h"
#include "engine/widgets/label.h"
#include "game/building/building_assistant.h"
#include "game/building/building_item_controller.h"
#include "game/building/windows/building_ui_controller.h"
#include "game/inventory/collections/collection_watch.h"
#include "game/quests/belongings.h"
#include "game/world/resource_controller.h"
#include "quest_runtime/messages.h"

REGISTER(BuildingHud)
REGISTER(RepairBuildingBtnController)

void BuildingHud::onStart() {
  for (auto* place : placesAtHand()) changesOf(*place).add(this, [this] { isCountStale_ = true; });
}

void BuildingHud::onFrame() {
  const bool isInBase = BuildingAssistant::Instance;
  buldingBtn->setActive(isInBase);
  repairBuldingBtn->setActive(isInBase);
  // Outside a base the exchange is not reached, so the mark stays until there is one; several
  // changes within a frame cost a single count.
  if (isInBase && std::exchange(isCountStale_, false)) UpdateFurnitureCountInformation();
}

void BuildingHud::UpdateFurnitureCountInformation() {
  const size_t count = BuildingAssistant::GetFurnitureBlueprint().size();
  furnitureCountMark->setActive(count > 0);
  furnitureCountText->setText(std::to_string(count));
}

void BuildingHud::OpenBuilding() {
  BuildingUIController::OpenBuildingWnd(false, std::nullopt);
}

void BuildingHud::OpenRepair() {
  BuildingUIController::OpenRepairBuildingWnd(nullptr);
}

void RepairBuildingBtnController::onCreate() {
  BuildingUIController::ShowRepairBuldingItemBtn.add(this, &RepairBuildingBtnController::Show);
  BuildingUIController::HideRepairBuldingItemBtn.add(this, &RepairBuildingBtnController::Hide);
}

void RepairBuildingBtnController::Show(BuildingItemController* bic) {
  shown_ = bic;
  button->setActive(true);
}

void RepairBuildingBtnController::Hide() {
  shown_ = nullptr;
  button->setActive(false);
}

void RepairBuildingBtnController::onLateFrame() {
  const auto* ring = shown_ ? shown_->object().find<ResourceController>() : nullptr;
  // Furniture without a ResourceController keeps its wrench until the hide event comes; with one,
  // the wrench also goes as soon as isActiveMark is off.
  if (!shown_ || !mainCamera() || (ring && !ring->isActiveMark)) return Hide();
  const Vector3 point = mainCamera()->worldToScreen(shown_->object().position() + dPos);
  button->setPosition({point.x, point.y, 0});
}

void RepairBuildingBtnController::RepairBuilding() {
  if (!shown_) return;
  QuestRuntime::send(this, "DeactivateCarpentryArrow");
  // The item has to be read before Hide, which forgets the furniture.
  BuildingUIController::OpenRepairBuildingWnd(shown_->buildingItem);
  Hide();
}
