/*
 * Weighs the saved picture settings in points and shows them as a share of the points of the
 * richest settings that the device is given. current adds up quality, camera distance and frame
 * rate for both sides and divides them; UpdateParams turns the result into a word, a colour and
 * the fill of the gauge. The settings are read afresh at each call, so a change has to be saved
 * before UpdateParams is called.
 */
#include "game/ui/settings/set_phone_load.h"

#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/services/performance_adaptive_settings.h"

REGISTER(SetPhoneLoad)

using _Game::Scripts::PerformanceScripts::CameraDistance;
using _Game::Scripts::PerformanceScripts::kAuto;
using _Game::Scripts::PerformanceScripts::PerformanceAdaptiveSettings;
using _Game::Scripts::PerformanceScripts::PerformanceSettingData;

namespace {

constexpr std::pair<int, int> _fpsValueToRatioMap[] = {{30, 10}, {36, 12}, {40, 14}, {45, 16},  {48, 18},  {60, 20},
                                                       {72, 24}, {80, 28}, {90, 32}, {120, 40}, {144, 48}, {240, 60}};
// Both limits belong to the higher level: exactly 0.875 is High, and exactly 0.7 or more is
// Middle.
constexpr float kHighFrom = 0.875f;
constexpr float kMiddleFrom = 0.7f;

constexpr const char* SettingsPopupGraphicsLow = "Settings_Popup/Graphics_Low";
constexpr const char* SettingsPopupGraphicsMiddle = "Settings_Popup/Graphics_Middle";
constexpr const char* SettingsPopupGraphicsHigh = "Settings_Popup/Graphics_High";
constexpr Colour _colorLowGraphics{45 / 255.f, 148 / 255.f, 27 / 255.f, 1};
constexpr Colour _colorMiddleGraphics{150 / 255.f, 101 / 255.f, 26 / 255.f, 1};
constexpr Colour _colorHighGraphics{183 / 255.f, 18 / 255.f, 18 / 255.f, 1};
// Indexed by Level, so the order has to be that of the enum.
constexpr std::pair<const char*, Colour> kLooksOfLevels[] = {{SettingsPopupGraphicsLow, _colorLowGraphics},
                                                             {SettingsPopupGraphicsMiddle, _colorMiddleGraphics},
                                                             {SettingsPopupGraphicsHigh, _colorHighGraphics}};

// Only an exact match counts, nothing is interpolated: a rate that is not in the table weighs 0
// and lowers the share.
int pointsOfRate(int rate) {
  for (const auto& [known, points] : _fpsValueToRatioMap) {
    if (known == rate) return points;
  }
  return 0;
}

// Expects a real quality, since kAuto would be multiplied like a level. The distance gives at
// least 30, so the sum stays above zero for any quality from 0 up, and current can divide by it.
float points(int quality, CameraDistance distance, int ofRate) {
  return static_cast<float>(quality * 10 + (distance == CameraDistance::Further ? 40 : 30) + ofRate);
}

}  // namespace

int SetPhoneLoad::GetFPSValue() {
  const int rate = PerformanceSettingData::SavedData().FPSValue;
  return pointsOfRate(rate == kAuto ? PerformanceAdaptiveSettings::RecommendFPS() : rate);
}

SetPhoneLoad::Load SetPhoneLoad::current() {
  const PerformanceSettingData chosen = PerformanceSettingData::SavedData();
  const auto device = PerformanceAdaptiveSettings::DevicePerformanceData();
  const PerformanceSettingData& richest = device.HighQuality;
  // "Auto" is replaced by the quality that suits the device's power, as GetFPSValue does for the
  // rate.
  const int quality = chosen.QualityIndex == kAuto ? device.QualityByDevicePower.QualityIndex : chosen.QualityIndex;

  // With quality 1, the further camera and 30 frames the sum is 10 + 40 + 10 = 60. Against quality
  // 2, the further camera and 60 frames, 20 + 40 + 20 = 80, that is 0.75: Middle.
  const float part = points(quality, chosen.CameraDistance, GetFPSValue()) /
                     points(richest.QualityIndex, richest.CameraDistance, pointsOfRate(richest.FPSValue));
  return {part >= kHighFrom ? Level::High : part >= kMiddleFrom ? Level::Middle : Level::Low, clamp01(part)};
}

void SetPhoneLoad::UpdateParams() {
  const Load load = current();
  const auto& [term, colour] = kLooksOfLevels[static_cast<int>(load.level)];
  load_level->setTerm(term);
  load_level->object().find<Label>()->setColour(colour);
  handle->setColour(colour);
  handle->setFill(load.part);
}
