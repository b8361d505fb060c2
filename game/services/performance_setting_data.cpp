/*
 * Keeps the player's picture settings as one JSON text under a single key, and hands `readRecord`
 * a default record to fall back on.
 */
#include "game/services/performance_setting_data.h"

#include "engine/content/json_records.h"
#include "game/core/saving/stored_record.h"

namespace _Game::Scripts::PerformanceScripts {

namespace {

// Under another key, settings saved earlier would not be found.
constexpr const char* kKey = "PerformanceSettingDataKeyPP";

}  // namespace

PerformanceSettingData PerformanceSettingData::SavedData() {
  return readRecord(kKey, PerformanceSettingData(), &fromJson<PerformanceSettingData>);
}

void PerformanceSettingData::SetSavedData(const PerformanceSettingData& data) {
  PlayerPrefsExtend::SetString(kKey, toJson(data));
}

}  // namespace _Game::Scripts::PerformanceScripts
