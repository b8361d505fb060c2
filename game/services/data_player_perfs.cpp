/*
 * Turns the stored values of the game into a copy that can travel as text, and puts such a copy
 * back. CreateCurrentState brings memory into storage, then gathers the tracked values by kind;
 * SerializeToXML and CreateFromXML convert between that state and packed XML. RewritePlayerPerfs
 * replaces what is stored, except for the keys that belong to the device. Failures in reading or
 * rewriting are logged and show in the return value.
 */
#include "game/services/data_player_perfs.h"

#include <algorithm>
#include <vector>

#include "engine/core/log.h"
#include "engine/storage/stored_settings.h"
#include "engine/text/encodings.h"
#include "game/core/game_manager.h"
#include "game/core/saving/data_dictionary.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/xml_helper.h"

// The copy as its document holds it.
struct Data_PlayerPerfs {
  int timeOfSave = 0;
  Data_Dictionary<std::string, float> listFloat;
  Data_Dictionary<std::string, std::string> listString;
  Data_Dictionary<std::string, int> listInt;

  FIELDS(timeOfSave, listFloat, listString, listInt)
};

namespace {

bool belongsToTheDevice(std::string_view key) {
  return std::ranges::find(PlayerPrefsExtend::kDeviceKeys, key) != std::end(PlayerPrefsExtend::kDeviceKeys);
}

// The tracked values of one kind. A key that has held another kind once still stands in that list; it travels with the
// kind that it has now.
template <class Value>
Dictionary<std::string, Value> valuesOf(const std::vector<std::string>& keys) {
  Dictionary<std::string, Value> values;
  for (const std::string& key : keys) {
    const auto stored = storedSettings().value(key);
    const Value* value = stored ? std::get_if<Value>(&*stored) : nullptr;
    if (value && !key.empty()) values[key] = *value;
  }
  return values;
}

}  // namespace

namespace SaveToCloud {

DataPlayerPerfs DataPlayerPerfs::CreateCurrentState(bool preSaveLocal) {
  // A copy is one moment of the whole game too, so memory is always written; `preSaveLocal` tells the quests of it.
  if (preSaveLocal && GameManager::Instance) GameManager::Instance->SaveInventory();
  // Has to come before the lists are gathered, since valuesOf reads storage and not memory.
  SavedGame::writeMemory();
  PlayerPrefsExtend::Save();
  DataPlayerPerfs state;
  state.timeOfSave = GameManager::CurrentDate();
  state.listFloat = valuesOf<float>(PlayerPrefsExtend::ListOfKeyFloat());
  state.listString = valuesOf<std::string>(PlayerPrefsExtend::ListOfKeyString());
  state.listInt = valuesOf<int>(PlayerPrefsExtend::ListOfKeyInt());
  return state;
}

std::string DataPlayerPerfs::SerializeToXML() const {
  const Data_PlayerPerfs document{timeOfSave, Data_Dictionary<std::string, float>::Create(listFloat),
                                  Data_Dictionary<std::string, std::string>::Create(listString),
                                  Data_Dictionary<std::string, int>::Create(listInt)};
  return packed(XMLHelper::Serialize(document));
}

std::optional<DataPlayerPerfs> DataPlayerPerfs::CreateFromXML(std::string_view text) {
  // Empty text counts as no copy and isn't logged, unlike text that can't be read.
  if (text.empty()) return std::nullopt;
  try {
    const auto document = XMLHelper::Deserialize<Data_PlayerPerfs>(unpacked(text));
    DataPlayerPerfs state;
    state.timeOfSave = document.timeOfSave;
    state.listFloat = Data_Dictionary<std::string, float>::Create(document.listFloat);
    state.listString = Data_Dictionary<std::string, std::string>::Create(document.listString);
    state.listInt = Data_Dictionary<std::string, int>::Create(document.listInt);
    return state;
  } catch (const std::exception& error) {
    logError("### CreateFromXML() [ {}]", error.what());
    return std::nullopt;
  }
}

bool DataPlayerPerfs::RewritePlayerPerfs() const {
  // Taken before DeleteAll runs, with values and not just keys. A device key without a value is
  // left out, so it stays unset afterwards.
  std::vector<std::pair<std::string_view, StoredSettings::Value>> ofTheDevice;
  for (const std::string_view key : PlayerPrefsExtend::kDeviceKeys) {
    if (const auto value = storedSettings().value(key)) ofTheDevice.emplace_back(key, *value);
  }
  const auto rewrite = [&](const auto& values, auto write) {
    for (const auto& [key, value] : values) {
      // valuesOf doesn't filter out device keys, so a copy could bring those of another device.
      // Skipping them here keeps them from overwriting the values just put back.
      if (!key.empty() && !belongsToTheDevice(key)) write(key, value);
    }
  };
  try {
    // Deleting and writing share one call, so that a failure halfway doesn't count as a finished
    // rewrite.
    return PlayerPrefsExtend::AllOrNothing([&] {
      // Clears first, because the copy only names keys that it has: a value gained after the copy
      // was made would otherwise survive beside the older ones.
      PlayerPrefsExtend::DeleteAll();
      // The stored variant carries its own kind, so one loop serves all kinds.
      for (const auto& [key, value] : ofTheDevice) storedSettings().set(key, value);
      rewrite(listFloat, PlayerPrefsExtend::SetFloat);
      rewrite(listString, PlayerPrefsExtend::SetString);
      rewrite(listInt, PlayerPrefsExtend::SetInt);
    });
  } catch (const std::exception& error) {
    logError("### RewritePlayerPerfs() [ {}]", error.what());
    return false;
  }
}

}  // namespace SaveToCloud
