/*
 * Wraps the stored settings and remembers which keys hold floats, ints and strings, so that all
 * values of a kind can be listed. Setting a value, or reading one that exists, notes its key in
 * the list of that kind. The lists live in memory, are loaded on first use and reach the store as
 * XML texts only in `Save`, which also flushes. Changes to a list and to the store have to go
 * together, or the lists would name values that are gone.
 */
#include "game/core/player_prefs_extend.h"

#include <algorithm>
#include <unordered_set>

#include "engine/core/log.h"
#include "engine/core/per_run.h"
#include "engine/storage/stored_settings.h"
#include "game/core/xml_helper.h"

namespace {

constexpr std::string_view kFloatListKey = "_listOfKeyFloat";
constexpr std::string_view kIntListKey = "_listOfKeyInt";
constexpr std::string_view kStringListKey = "_listOfKeyString";

// Keys that say which device this is. A rebuilt list must not carry them to another one.
constexpr std::string_view kDeviceKeys[] = {"userID", "VersionApp", "notifications_requested"};

// The keys of one kind of value, each once, in order of first use.
class KeyList {
 public:
  // The set answers whether a key is known, the vector keeps the order; the key enters the vector
  // only if it was new to the set, so a second `add` changes nothing.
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
  KeyList floats, ints, strings;
  bool loaded = false;
};

// Gives the lists without loading them, for those who replace them whole; all others go through
// `lists`.
KeyLists& known() {
  static PerRun<KeyLists> lists;
  return lists;
}

bool belongsToTheGame(std::string_view key) {
  return key != kFloatListKey && key != kIntListKey && key != kStringListKey &&
         std::ranges::find(kDeviceKeys, key) == std::end(kDeviceKeys);
}

template <class Kind>
void load(std::string_view listKey, KeyList& list) {
  const StoredSettings& store = storedSettings();
  if (!store.has(listKey)) return;
  try {
    // The whole text is parsed before the first key is added, so a damaged one leaves no
    // half-filled list for the rebuilding below.
    for (const std::string& key : XMLHelper::Deserialize<std::vector<std::string>>(store.getText(listKey))) {
      // A key whose value has since left the store is dropped here.
      if (store.has(key)) list.add(key);
    }
  } catch (const RecordError& error) {
    // An empty list would be saved over this one, and the next copy of the game would lack all these values.
    storedSettings().keepAside(listKey, error.what());
    // `Kind` matters only here: it picks the stored values of one type, from which the list is
    // built anew.
    for (const std::string& key : store.keysOf<Kind>()) {
      if (belongsToTheGame(key) && !StoredSettings::isKeptAside(key)) list.add(key);
    }
  }
}

// The lists as the last run left them, read on first use.
KeyLists& lists() {
  KeyLists& lists = known();
  if (lists.loaded) return lists;
  // Raised before the loading, so a call that comes back here meanwhile gets the lists as they
  // stand instead of starting over.
  lists.loaded = true;
  load<float>(kFloatListKey, lists.floats);
  load<int32_t>(kIntListKey, lists.ints);
  load<std::string>(kStringListKey, lists.strings);
  return lists;
}

bool isUsable(std::string_view key, const char* operation) {
  if (key.empty()) logError("PlayerPrefsExtend.{} : key is null", operation);
  return !key.empty();
}

// Reading a key that does not exist leaves no trace.
void noteIfStored(KeyList& list, std::string_view key) {
  if (!list.holds(key) && storedSettings().has(key)) list.add(key);
}

}  // namespace

float PlayerPrefsExtend::GetFloat(std::string_view key, float defaultValue) {
  // An empty key gives 0 and not `defaultValue`; the default is for usable keys without a value.
  if (!isUsable(key, "GetFloat")) return 0;
  noteIfStored(lists().floats, key);
  return storedSettings().getFloat(key, defaultValue);
}

int32_t PlayerPrefsExtend::GetInt(std::string_view key, int32_t defaultValue) {
  if (!isUsable(key, "GetInt")) return 0;
  noteIfStored(lists().ints, key);
  return storedSettings().getInt(key, defaultValue);
}

std::string PlayerPrefsExtend::GetString(std::string_view key, std::string_view defaultValue) {
  if (!isUsable(key, "GetString")) return "";
  noteIfStored(lists().strings, key);
  return storedSettings().getText(key, defaultValue);
}

void PlayerPrefsExtend::SetFloat(std::string_view key, float value) {
  if (!isUsable(key, "SetFloat")) return;
  lists().floats.add(key);
  storedSettings().setFloat(key, value);
}

void PlayerPrefsExtend::SetInt(std::string_view key, int32_t value) {
  if (!isUsable(key, "SetInt")) return;
  lists().ints.add(key);
  storedSettings().setInt(key, value);
}

void PlayerPrefsExtend::SetString(std::string_view key, std::optional<std::string_view> value) {
  if (!isUsable(key, "SetString")) return;
  // A missing value is logged and leaves the stored one as it was; it doesn't delete the key.
  if (!value) return logError("PlayerPrefsExtend.SetString : value is null");
  lists().strings.add(key);
  storedSettings().setText(key, *value);
}

bool PlayerPrefsExtend::HasKey(std::string_view key) {
  return storedSettings().has(key);
}

void PlayerPrefsExtend::DeleteKey(std::string_view key) {
  KeyLists& all = lists();
  // One key can stand in several lists if it was used with more than one kind, so all three are
  // searched.
  for (KeyList* list : {&all.floats, &all.ints, &all.strings}) list->remove(key);
  storedSettings().remove(key);
}

void PlayerPrefsExtend::DeleteAll() {
  // Marked as loaded, so the next use doesn't go looking for lists in the store.
  known() = {.floats = {}, .ints = {}, .strings = {}, .loaded = true};
  storedSettings().clear();
  storedSettings().flush();
}

void PlayerPrefsExtend::Save() {
  const KeyLists& all = lists();
  // Written straight to the store: through `SetString` the keys of the lists would themselves land
  // in the list of strings.
  storedSettings().setText(kFloatListKey, XMLHelper::Serialize(all.floats.keys()));
  storedSettings().setText(kIntListKey, XMLHelper::Serialize(all.ints.keys()));
  storedSettings().setText(kStringListKey, XMLHelper::Serialize(all.strings.keys()));
  storedSettings().flush();
}

bool PlayerPrefsExtend::AllOrNothing(const std::function<void()>& change) {
  // Taken through `lists`, so the copy holds the loaded lists even if this is their first use. The
  // store answers for the values; this copy puts the keys back, whether the change fails by
  // returning false or by an exception, which is passed on.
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

// A reference to the living list: setting or deleting keys while looping over it changes it
// underfoot, so copy it first.
const std::vector<std::string>& PlayerPrefsExtend::ListOfKeyFloat() {
  return lists().floats.keys();
}

const std::vector<std::string>& PlayerPrefsExtend::ListOfKeyInt() {
  return lists().ints.keys();
}

const std::vector<std::string>& PlayerPrefsExtend::ListOfKeyString() {
  return lists().strings.keys();
}
