/*
 * Saves the camera distance that a toggle stands for and has it taken up at once. onStart hooks
 * OnValueChanged to the toggle; that writes the setting first and then calls the camera and the
 * settings popup.
 */
#include "game/core/scene_scripts/toggle_camera_view_setup.h"

#include "engine/widgets/controls/control.h"
#include "game/characters/camera/camera_controller.h"
#include "game/core/records/performance_setting_data.h"
#include "game/ui/settings/settings_popup.h"

REGISTER(ToggleCameraViewSetup)

using _Game::Scripts::PerformanceScripts::CameraDistance;
using _Game::Scripts::PerformanceScripts::PerformanceSettingData;

void ToggleCameraViewSetup::onStart() {
  if (auto* toggle = object().find<Toggle>()) toggle->changed.add(this, &ToggleCameraViewSetup::OnValueChanged);
}

void ToggleCameraViewSetup::OnValueChanged(bool isOn) {
  // Going off is ignored and leaves the saved distance as it was.
  if (!isOn) return;
  const CameraDistance chosen = isCameraFurther ? CameraDistance::Further : CameraDistance::Closer;
  PerformanceSettingData settings = PerformanceSettingData::SavedData();
  // Writes only a real change, but the camera and the popup below are called either way.
  if (settings.CameraDistance != chosen) {
    settings.CameraDistance = chosen;
    PerformanceSettingData::SetSavedData(settings);
  }
  if (CameraController::Instance) CameraController::Instance->SetCameraViewOffset();
  if (!_settingsPopup) _settingsPopup = object().findAbove<SettingsPopup>();
  if (_settingsPopup) _settingsPopup->UpdateParams();
}
