/*
 * Derives picture settings from the display rate, power and heat of the device, and has them
 * applied at the start and when the heat changes. Everything rests on `ratesOfDisplay`, whose list
 * must run from lowest to highest, because the others pick from it by position.
 */
#include "game/services/performance_adaptive_settings.h"

#include "engine/platform/device.h"
#include "game/characters/visuals/visual_performance_setter.h"
#include "game/ui/settings/settings_popup.h"

REGISTER(_Game::Scripts::PerformanceScripts::PerformanceAdaptiveSettings)

namespace _Game::Scripts::PerformanceScripts {

namespace {

constexpr int kRichestQuality = 2;
constexpr int kFastDisplays[] = {240, 144, 120, 90};  // these show a third and a half of their pictures evenly, too
constexpr int kUsualDisplay = 60;

std::vector<int> ratesOfDisplay() {
  for (const int rate : kFastDisplays) {
    // The 1 forgives a display that reports slightly too little: 119 counts as 120 and gives 40,
    // 60 and 120. At 75 nothing matches, which leaves 30 and 60.
    if (device().displayRate + 1 >= rate) return {rate / 3, rate / 2, rate};
  }
  return {kUsualDisplay / 2, kUsualDisplay};
}

}  // namespace

DevicePerformanceData PerformanceAdaptiveSettings::DevicePerformanceData() {
  std::vector<int> rates = ratesOfDisplay();
  const PerformanceSettingData richest{kRichestQuality, rates.back(), CameraDistance::Further};
  const bool isWeak = device().power == 0;
  const PerformanceSettingData suiting{device().power, isWeak ? rates[0] : rates[1],
                                       isWeak ? CameraDistance::Closer : CameraDistance::Further};
  // "Auto" goes in last, since it shifts the positions used above.
  rates.insert(rates.begin(), kAuto);
  return {richest, suiting, std::move(rates)};
}

int PerformanceAdaptiveSettings::RecommendFPS() {
  return device().isHot ? ratesOfDisplay().front() : DevicePerformanceData().QualityByDevicePower.FPSValue;
}

void PerformanceAdaptiveSettings::onCreate() {
  VisualPerformanceSetter::UpdateSetting();
  device().heatChanged.add(this, &PerformanceAdaptiveSettings::followHeat);
}

void PerformanceAdaptiveSettings::followHeat() {
  // A rate that the player chose himself does not depend on heat.
  if (PerformanceSettingData::SavedData().FPSValue != kAuto) return;
  if (SettingsPopup) SettingsPopup->UpdateParams();
  VisualPerformanceSetter::UpdateSetting();
}

}  // namespace _Game::Scripts::PerformanceScripts
