/*
 * Turns the list of daily tasks into JSON text under a single key, so each save replaces the one
 * before.
 */
#include "game/liveops/tasks/json_save_system.h"

#include "engine/content/json_records.h"
#include "game/core/saving/stored_record.h"

namespace DailyTasks {

void JsonSaveSystem::Save(const SaveData& data) {
  PlayerPrefsExtend::SetString(_keySave, toJson(data));
}

SaveData JsonSaveSystem::Load() {
  return readRecord(_keySave, SaveData(), fromJson<SaveData>);
}

}  // namespace DailyTasks
