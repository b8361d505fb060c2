/*
 * Moves the deal's record between memory and the saved game as JSON, through one saver shared by
 * the whole run.
 */
#include "game/events/raider_event/raider_event_data.h"

#include "engine/content/json_records.h"
#include "game/core/saving/game_saver.h"
#include "game/core/saving/stored_record.h"

namespace RaiderEventSystem {

RaiderEventSaver& RaiderEventSaver::Create() {
  if (!GameSaver::raiderEventSaver) GameSaver::raiderEventSaver = std::make_shared<RaiderEventSaver>();
  return *GameSaver::raiderEventSaver;
}

void RaiderEventSaver::Clear() {
  // Deletes the stored text; savedData in memory stays, and a later Save would write it back.
  PlayerPrefsExtend::DeleteKey(keySavingPP);
}

bool RaiderEventSaver::Load() {
  const auto stored = readRecord<std::optional<RaiderEvent_SavedData>>(
      keySavingPP, std::nullopt, [](const std::string& text) { return fromJson<RaiderEvent_SavedData>(text); });
  // A failed read leaves a default record with both times at 0, not the values of an earlier load.
  savedData = stored.value_or(RaiderEvent_SavedData());
  return stored.has_value();
}

void RaiderEventSaver::Save() const {
  PlayerPrefsExtend::SetString(keySavingPP, toJson(savedData));
}

}  // namespace RaiderEventSystem
