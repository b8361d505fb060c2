#include "game/core/saving/player_prefs_extend.h"

#include <algorithm>
#include <unordered_set>

#include "engine/core/log.h"
#include "engine/core/per_run.h"
#include "engine/storage/stored_settings.h"
#include "game/core/saving/xml_helper.h"

namespace {

constexpr std::string_view kFloatListKey = "_listOfKeyFloat";
constexpr std::string_view kIntListKey = "_listOfKeyInt";
constexpr std::string_view kStringListKey = "_listOfKeyString";

// The keys of one kind of value, each once, in order of first use.
class KeyList {
 public:
  void add(std::string_view key) {
    if (known_.emplace(key).second) keys_.emplace_back(key);
  }
  void remove(std::string_view key) {
    if (known_.erase(std::string(key)) > 0) std::erase(keys_, key);
  }
  bool holds(std::string_view key) const { return known_.contains(std::string(key)); }
  const std::vector<std::string>& keys() const { return keys_; }

 private:
  std::vector<std::string> keys_;
  std::unordered_set<std::string> known_;
};

struct KeyLists {
  KeyList _listOfKeyFloat;
  KeyList _listOfKeyInt;
  KeyList _listOfKeyString;
  bool isInitialization = false;  // they have been read in this run
};

KeyLists& known() {
  static PerRun<KeyLists> lists;
  return lists;
}

bool belongsToTheGame(std::string_view key) {
  return key != kFloatListKey && key != kIntListKey && key != kStringListKey &&
         std::ranges::find(PlayerPrefsExtend::kDeviceKeys, key) == std::end(PlayerPrefsExtend::kDeviceKeys);
}

template <class Kind>
void InitKeysCollection(std::string_view ppName, KeyList& collection) {
  const StoredSettings& store = storedSettings();
  if (!store.has(ppName)) return;
  try {
    for (const std::string& key : XMLHelper::Deserialize<std::vector<std::string>>(store.getText(ppName))) {
      if (store.has(key)) collection.add(key);
    }
  } catch (const RecordError& error) {
    // An empty list would be saved over this one, and the next copy of the game would lack all these values.
    storedSettings().keepAside(ppName, error.what());
    for (const std::string& key : store.keysOf<Kind>()) {
      if (belongsToTheGame(key) && !StoredSettings::isKeptAside(key)) collection.add(key);
    }
  }
}

void InitKeys() {
  KeyLists& all = known();
  all.isInitialization = true;
  InitKeysCollection<float>(kFloatListKey, all._listOfKeyFloat);
  InitKeysCollection<int32_t>(kIntListKey, all._listOfKeyInt);
  InitKeysCollection<std::string>(kStringListKey, all._listOfKeyString);
}

// The lists as the last run left them, and what this one has added.
KeyLists& lists() {
  if (!known().isInitialization) InitKeys();
  return known();
}

// Reading a key that does not exist leaves no trace.
void _AddKey(std::string_view key, KeyList& collection, bool get) {
  if (collection.holds(key) || (get && !storedSettings().has(key))) return;
  collection.add(key);
}

bool isUsable(std::string_view key, const char* operation) {
  if (key.empty()) logError("PlayerPrefsExtend.{} : key is null", operation);
  return !key.empty();
}

}  // namespace

float PlayerPrefsExtend::GetFloat(std::string_view key, float defaultValue) {
  if (!isUsable(key, "GetFloat")) return 0;
  _AddKey(key, lists()._listOfKeyFloat, true);
  return storedSettings().getFloat(key, defaultValue);
}

int32_t PlayerPrefsExtend::GetInt(std::string_view key, int32_t defaultValue) {
  if (!isUsable(key, "GetInt")) return 0;
  _AddKey(key, lists()._listOfKeyInt, true);
  return storedSettings().getInt(key, defaultValue);
}

std::string PlayerPrefsExtend::GetString(std::string_view key, std::string_view defaultValue) {
  if (!isUsable(key, "GetString")) return "";
  _AddKey(key, lists()._listOfKeyString, true);
  return storedSettings().getText(key, defaultValue);
}

void PlayerPrefsExtend::SetFloat(std::string_view key, float value) {
  if (!isUsable(key, "SetFloat")) return;
  _AddKey(key, lists()._listOfKeyFloat, false);
  storedSettings().setFloat(key, value);
}

void PlayerPrefsExtend::SetInt(std::string_view key, int32_t value) {
  if (!isUsable(key, "SetInt")) return;
  _AddKey(key, lists()._listOfKeyInt, false);
  storedSettings().setInt(key, value);
}

void PlayerPrefsExtend::SetString(std::string_view key, std::optional<std::string_view> value) {
  if (!isUsable(key, "SetString")) return;
  if (!value) return logError("PlayerPrefsExtend.SetString : value is null");
  _AddKey(key, lists()._listOfKeyString, false);
  storedSettings().setText(key, *value);
}

bool PlayerPrefsExtend::HasKey(std::string_view key) {
  return storedSettings().has(key);
}

void PlayerPrefsExtend::DeleteKey(std::string_view key) {
  KeyLists& all = lists();
  for (KeyList* list : {&all._listOfKeyFloat, &all._listOfKeyInt, &all._listOfKeyString}) list->remove(key);
  storedSettings().remove(key);
}

void PlayerPrefsExtend::DeleteAll() {
  known() = {};
  known().isInitialization = true;
  storedSettings().clear();
  storedSettings().flush();
}

void PlayerPrefsExtend::Save() {
  const KeyLists& all = lists();
  storedSettings().setText(kFloatListKey, XMLHelper::Serialize(all._listOfKeyFloat.keys()));
  storedSettings().setText(kIntListKey, XMLHelper::Serialize(all._listOfKeyInt.keys()));
  storedSettings().setText(kStringListKey, XMLHelper::Serialize(all._listOfKeyString.keys()));
  storedSettings().flush();
}

bool PlayerPrefsExtend::AllOrNothing(const std::function<void()>& change) {
  const KeyLists before = lists();
  try {
    if (storedSettings().allOrNothing(change)) return true;
  } catch (...) {
    known() = before;
    throw;
  }
  known() = before;
  return false;
}

const std::vector<std::string>& PlayerPrefsExtend::ListOfKeyFloat() {
  return lists()._listOfKeyFloat.keys();
}

const std::vector<std::string>& PlayerPrefsExtend::ListOfKeyInt() {
  return lists()._listOfKeyInt.keys();
}

const std::vector<std::string>& PlayerPrefsExtend::ListOfKeyString() {
  return lists()._listOfKeyString.keys();
}
