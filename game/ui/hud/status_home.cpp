/*
 * Shows the bonus for resting at home and leads the HUD out of building mode.
 */
#include <fmt/format.h>

#include "engine/widgets/label.h"
#include "game/building/building_assistant.h"
#include "game/building/windows/building_ui_controller.h"
#include "game/characters/camera/camera_controller.h"
#include "game/core/energy_generator_behaviour.h"
#include "game/ui/hud/status.h"

// What the HUD has to do with the survivor's home.

namespace {

constexpr float kSecondsBackToHero = 0.5f;

}  // namespace

void Status::CheckEnergyBuff() {
  if (!energyBuff) return;
  const int bonus = EnergyGeneratorBehaviour::restBonus();
  energyBuff->setActive(bonus > 0);
  // A bonus of 15 reads "+15%"; at 0 or below the whole sign is hidden and its text left alone.
  if (bonus > 0) energyBuff->child("HP")->find<Label>()->setText(fmt::format("+{}%", bonus));
}

void Status::HideBuildingMode() {
  BuildingAssistant* assistant = BuildingAssistant::Instance;
  // Outside building mode this does nothing, so the settings and the death popup can call it
  // without asking first.
  if (!assistant || !assistant->isBuildingMode) return;
  assistant->ExitFromBuildingMode();
  if (CameraController::Instance) CameraController::Instance->SetNormalMode(kSecondsBackToHero);
  BuildingUIController::HideBuildingMode();
}
