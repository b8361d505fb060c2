#pragma once

#include "engine/core/reflection.h"

namespace _Game::Scripts::PerformanceScripts {

ENUM(CameraDistance, None = -1, Closer, Further)

// How the player wants his picture. −1 leaves a choice to the device.
struct PerformanceSettingData {
  int QualityIndex = -1;
  int FPSValue = -1;
  PerformanceScripts::CameraDistance CameraDistance = PerformanceScripts::CameraDistance::Further;

  static PerformanceSettingData SavedData();
  static void SetSavedData(const PerformanceSettingData& data);

  FIELDS(QualityIndex, FPSValue, CameraDistance)
};

}  // namespace _Game::Scripts::PerformanceScripts
