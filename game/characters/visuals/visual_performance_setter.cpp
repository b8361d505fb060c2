/*
 * Applies frame rate and quality from the saved settings, or from what suits the device where the
 * value is -1. UpdateSetting is the way in for both, and listeners hear of a new level through
 * OnQualityChanged.
 */
#include "game/characters/visuals/visual_performance_setter.h"

#include "engine/platform/window.h"
#include "game/characters/camera/camera_controller.h"
#include "game/core/records/performance_setting_data.h"
#include "game/services/performance_adaptive_settings.h"

namespace {

constexpr int kLeftToDevice = -1;

using _Game::Scripts::PerformanceScripts::PerformanceAdaptiveSettings;
using _Game::Scripts::PerformanceScripts::PerformanceSettingData;

}  // namespace

void VisualPerformanceSetter::SetQuality(int qualityIndex) {
  if (qualityIndex == kLeftToDevice)
    qualityIndex = PerformanceAdaptiveSettings::DevicePerformanceData().QualityByDevicePower.QualityIndex;
  // Compared after -1 has been resolved, so choosing the device's level while it is already set
  // raises no event.
  if (qualityIndex == qualityLevel()) return;
  setQualityLevel(qualityIndex);
  OnQualityChanged(qualityIndex);
}

void VisualPerformanceSetter::SetFPS(int value) {
  setTargetFrameRate(value == kLeftToDevice ? PerformanceAdaptiveSettings::RecommendFPS() : value);
}

void VisualPerformanceSetter::UpdateSetting() {
  const PerformanceSettingData chosen = PerformanceSettingData::SavedData();
  SetFPS(chosen.FPSValue);
  SetQuality(chosen.QualityIndex);
  if (CameraController::Instance) CameraController::Instance->SetCameraViewOffset();

  // Raised once per run, after the first settings have been applied.
  if (isInitialized_) return;
  isInitialized_ = true;
  OnQualityInitialized();
}

void QualityCallback::onStart() {
  // The level at the start only becomes the one to compare with; no callback is called for it.
  currentQualityLevel = qualityLevel();
}

void QualityCallback::SetQuality(int newQualityLevel) {
  if (newQualityLevel == currentQualityLevel) return;
  currentQualityLevel = newQualityLevel;
  // Levels other than 0 to 2 are remembered but call nothing.
  if (newQualityLevel == 0) OnLowQualitySelected();
  if (newQualityLevel == 1) OnMediumQualitySelected();
  if (newQualityLevel == 2) OnHighQualitySelected();
}
