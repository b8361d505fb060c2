#include "engine/widgets/label.h"
#include "game/building/building_assistant.h"
#include "game/building/model/building_model.h"
#include "game/building/windows/building_ui_controller.h"
#include "game/characters/camera/camera_controller.h"
#include "game/core/game_manager.h"
#include "game/ui/hud/status.h"

// What the HUD has to do with the survivor's home.

namespace {

constexpr float kSecondsBackToHero = 0.5f;
// The best thing to rest on, and how much faster his energy comes back with it.
constexpr std::pair<const char*, const char*> kRestingPlaces[] = {{"Bed", "+20%"}, {"Sofa", "+10%"}};

}  // namespace

void Status::CheckEnergyBuff() {
  if (!energyBuff) return;
  energyBuff->setActive(false);
  const BuildingModel* home = GameManager::Instance->BuildingDataModel.get();
  if (!home || GameManager::GetActiveSceneName() != SceneName::Home) return;
  for (const auto& [furniture, bonus] : kRestingPlaces) {
    if (home->GetBuiltFurnitureCount(furniture) < 1) continue;
    energyBuff->child("HP")->find<Label>()->setText(bonus);
    return energyBuff->setActive(true);
  }
}

void Status::HideBuildingMode() {
  BuildingAssistant* assistant = BuildingAssistant::Instance;
  if (!assistant || !assistant->isBuildingMode) return;
  assistant->ExitFromBuildingMode();
  if (CameraController::Instance) CameraController::Instance->SetNormalMode(kSecondsBackToHero);
  BuildingUIController::HideBuildingMode();
}
