#pragma once

#include "engine/core/reflection.h"

namespace _Game::Scripts::PerformanceScripts {

constexpr int kAuto = -1;  // leaves a choice to the device

ENUM(CameraDistance, None = -1, Closer, Further)

// How the player wants his picture.
struct PerformanceSettingData {
  int QualityIndex = kAuto;
  int FPSValue = kAuto;
  PerformanceScripts::CameraDistance CameraDistance = PerformanceScripts::CameraDistance::Further;

  static PerformanceSettingData SavedData();
  static void SetSavedData(const PerformanceSettingData& data);

  FIELDS(QualityIndex, FPSValue, CameraDistance)
};

}  // namespace _Game::Scripts::PerformanceScripts
