#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/records/performance_setting_data.h"

class SettingsPopup;

namespace _Game::Scripts::PerformanceScripts {

// What this device can show.
struct DevicePerformanceData {
  PerformanceSettingData HighQuality;           // the most
  PerformanceSettingData QualityByDevicePower;  // what suits it
  std::vector<int> AvailableFPS;                // "Auto", and the rates that fit its display
};

// Applies the player's settings of the picture when the game starts, and says what "Auto" means on this device. While
// the device is hot, that is its lowest frame rate.
class PerformanceAdaptiveSettings : public Component {
 public:
  static inline PerRun<Ref<::SettingsPopup>> SettingsPopup;

  static PerformanceScripts::DevicePerformanceData DevicePerformanceData();
  static int RecommendFPS();

  void onCreate() override;

 private:
  void followHeat();
};

}  // namespace _Game::Scripts::PerformanceScripts
