/*
 * Stores the player's picture settings as one JSON text under a single key, so a change means
 * reading the record, altering it and handing it back whole.
 */
#include "game/core/records/performance_setting_data.h"

#include "engine/content/json_records.h"
#include "game/core/saving/stored_record.h"
#include "game/services/performance_adaptive_settings.h"

namespace _Game::Scripts::PerformanceScripts {

namespace {

constexpr const char* kKey = "PerformanceSettingDataKeyPP";

}  // namespace

PerformanceSettingData PerformanceSettingData::SavedData() {
  // Quality and frame rate keep `kAuto`; only the camera distance is taken from the device's own
  // data.
  const PerformanceSettingData first{
      .CameraDistance = PerformanceAdaptiveSettings::DevicePerformanceData().QualityByDevicePower.CameraDistance};
  return readRecord(kKey, first, &fromJson<PerformanceSettingData>);
}

void PerformanceSettingData::SetSavedData(const PerformanceSettingData& data) {
  PlayerPrefsExtend::SetString(kKey, toJson(data));
}

}  // namespace _Game::Scripts::PerformanceScripts
