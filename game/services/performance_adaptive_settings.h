#pragma once

#include "engine/platform/window.h"
#include "game/core/not_built.h"

namespace _Game::Scripts::PerformanceScripts {

// What the device can bear. Until devices are told apart, it is whatever the program runs with.
class PerformanceAdaptiveSettings {
 public:
  struct DeviceData {
    struct {
      int QualityIndex;
    } QualityByDevicePower;
  };

  static DeviceData DevicePerformanceData() {
    notBuilt("PerformanceAdaptiveSettings::DevicePerformanceData");
    return {{qualityLevel()}};
  }
  static int RecommendFPS() {
    notBuilt("PerformanceAdaptiveSettings::RecommendFPS");
    return targetFrameRate();
  }
};

}  // namespace _Game::Scripts::PerformanceScripts
