/*
 * Each read that finds a value and each permitted write also enters the key in one of three lists,
 * by kind. The lists are loaded from their own stored texts at the first need in a run, and
 * writeKeyLists puts them back before a flush. AllOrNothing replaces everything in one step; while
 * it runs, isBeingReplaced lets writes pass a closed game and makes nested calls join the outer
 * one.
 */
#include "game/core/saving/player_prefs_extend.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <unordered_set>

#include "engine/core/log.h"
#include "engine/core/per_run.h"
#include "engine/storage/stored_settings.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/xml_helper.h"

namespace {

constexpr std::string_view kFloatListKey = "_listOfKeyFloat";
constexpr std::string_view kIntListKey = "_listOfKeyInt";
constexpr std::string_view kStringListKey = "_listOfKeyString";

// The keys of one kind of value, each once, in order of first use.
class KeyList {
 public:
  void add(std::string_view key) {
    if (!known_.emplace(key).second) return;
    keys_.emplace_back(key);
    isWritten_ = false;
  }
  void remove(std::string_view key) {
    if (known_.erase(std::string(key)) == 0) return;
    std::erase(keys_, key);
    isWritten_ = false;
  }
  void write(std::string_view listKey) {
    // A list is serialised again only after a key came or went. A new one counts as unwritten, so
    // even an empty list replaces the old text once.
    if (!std::exchange(isWritten_, true)) storedSettings().setText(listKey, XMLHelper::Serialize(keys_));
  }
  bool holds(std::string_view key) const { return known_.contains(std::string(key)); }
  const std::vector<std::string>& keys() const { return keys_; }

 private:
  std::vector<std::string> keys_;
  std::unordered_set<std::string> known_;
  bool isWritten_ = false;
};

struct KeyLists {
  KeyList _listOfKeyFloat;
  KeyList _listOfKeyInt;
  KeyList _listOfKeyString;
  bool isInitialization = false;  // they have been read in this run
  bool isBeingReplaced = false;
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
    // The list is rebuilt from the values themselves. The store also holds device values, the list
    // texts and what was kept aside, and these must stay out.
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

void _AddKey(std::string_view key, KeyList& collection) {
  if (!collection.holds(key)) collection.add(key);
}

bool isUsable(std::string_view key, const char* operation) {
  if (key.empty()) logError("PlayerPrefsExtend.{} : key is null", operation);
  return !key.empty();
}

bool isWritable(std::string_view key, const char* operation) {
  // Once the saved game is closed, writes and deletions are dropped without a message, except
  // while AllOrNothing is replacing it.
  return isUsable(key, operation) && (!SavedGame::isClosed() || known().isBeingReplaced);
}

template <class Kind>
Kind read(std::string_view key, KeyList& collection, Kind fallback) {
  std::optional<StoredSettings::Value> stored = storedSettings().value(key);
  // A missing key is not listed, so merely asking for one adds nothing to the copies.
  if (!stored) return fallback;
  _AddKey(key, collection);
  Kind* value = std::get_if<Kind>(&*stored);
  // The comparison is negated so that NaN is refused as well. As a float the limit rounds up to
  // 2147483648, so that number and its negative are refused too.
  if constexpr (std::is_same_v<Kind, float>) {
    // Level, health and the like become whole numbers.
    if (value && !(std::abs(*value) < static_cast<float>(std::numeric_limits<int>::max()))) value = nullptr;
  }
  if (value) return std::move(*value);
  storedSettings().keepAside(key, "it is no value of the kind that belongs there");
  return fallback;
}

}  // namespace

float PlayerPrefsExtend::GetFloat(std::string_view key, float defaultValue) {
  return isUsable(key, "GetFloat") ? read(key, lists()._listOfKeyFloat, defaultValue) : 0;
}

int32_t PlayerPrefsExtend::GetInt(std::string_view key, int32_t defaultValue) {
  return isUsable(key, "GetInt") ? read(key, lists()._listOfKeyInt, defaultValue) : 0;
}

std::string PlayerPrefsExtend::GetString(std::string_view key, std::string_view defaultValue) {
  return isUsable(key, "GetString") ? read(key, lists()._listOfKeyString, std::string(defaultValue)) : "";
}

void PlayerPrefsExtend::SetFloat(std::string_view key, float value) {
  if (!isWritable(key, "SetFloat")) return;
  _AddKey(key, lists()._listOfKeyFloat);
  storedSettings().setFloat(key, value);
}

void PlayerPrefsExtend::SetInt(std::string_view key, int32_t value) {
  if (!isWritable(key, "SetInt")) return;
  _AddKey(key, lists()._listOfKeyInt);
  storedSettings().setInt(key, value);
}

void PlayerPrefsExtend::SetString(std::string_view key, std::optional<std::string_view> value) {
  if (!isWritable(key, "SetString")) return;
  if (!value) return logError("PlayerPrefsExtend.SetString : value is null");
  _AddKey(key, lists()._listOfKeyString);
  storedSettings().setText(key, *value);
}

bool PlayerPrefsExtend::HasKey(std::string_view key) {
  return storedSettings().has(key);
}

void PlayerPrefsExtend::DeleteKey(std::string_view key) {
  if (!isWritable(key, "DeleteKey")) return;
  KeyLists& all = lists();
  // The same key may have been used as more than one kind, so each list must let go of it.
  for (KeyList* list : {&all._listOfKeyFloat, &all._listOfKeyInt, &all._listOfKeyString}) list->remove(key);
  storedSettings().remove(key);
}

void PlayerPrefsExtend::DeleteAll() {
  AllOrNothing([] {
    // The flag must stay set, or the rest of an enclosing change could no longer write to a closed
    // game. Marking the empty lists as read keeps lists() from loading the old ones.
    known() = {.isInitialization = true, .isBeingReplaced = true};
    storedSettings().clear();
  });
}

void PlayerPrefsExtend::Save() {
  SavedGame::askForSave();
}

void PlayerPrefsExtend::writeKeyLists() {
  KeyLists& all = lists();
  all._listOfKeyFloat.write(kFloatListKey);
  all._listOfKeyInt.write(kIntListKey);
  all._listOfKeyString.write(kStringListKey);
}

bool PlayerPrefsExtend::AllOrNothing(const std::function<void()>& change) {
  // A nested call, such as DeleteAll inside a change, only joins in: the outer one flushes, so
  // true says nothing yet about the disk.
  if (lists().isBeingReplaced) {
    change();
    return true;
  }
  // The call of lists() above has loaded the keys, so this copy is complete. Its isBeingReplaced
  // is false, hence restoring it also ends the replacement.
  const KeyLists before = known();
  known().isBeingReplaced = true;
  bool isDone = false;
  try {
    isDone = storedSettings().allOrNothing([&] {
      change();
      // Belongs to the same step, so that the values and the lists naming them reach the disk
      // together.
      writeKeyLists();
    });
  } catch (...) {
    known() = before;
    throw;
  }
  known().isBeingReplaced = false;
  if (!isDone) known() = before;
  // Listeners of Writing may still hold the old game; without closing, the next save would let
  // them write it over the new one.
  if (isDone && !SavedGame::Writing.empty()) SavedGame::close();
  return isDone;
}

// The reference leads to the live list: using a new key while looping over it may reallocate it.
const std::vector<std::string>& PlayerPrefsExtend::ListOfKeyFloat() {
  return lists()._listOfKeyFloat.keys();
}

const std::vector<std::string>& PlayerPrefsExtend::ListOfKeyInt() {
  return lists()._listOfKeyInt.keys();
}

const std::vector<std::string>& PlayerPrefsExtend::ListOfKeyString() {
  return lists()._listOfKeyString.keys();
}
