/*
 * Keeps what a location remembers in two documents, each stored as text under a key of its own:
 * one for the objects of the scene, those added to it and additional data, the other for the
 * objects that are not removed. Create() makes a document for a location, Load() fills it and
 * Save() writes it back. Loading checks the places and lists first and throws RecordError on bad
 * ones, before the objects in memory are replaced.
 */
#include "game/locations/save/location_saver.h"

#include <algorithm>
#include <cmath>

#include "engine/content/json_records.h"
#include "engine/core/log.h"
#include "game/core/place_saving/location_data.h"
#include "game/core/saving/data_dictionary.h"
#include "game/core/saving/game_saver.h"
#include "game/core/saving/stored_record.h"
#include "game/core/saving/xml_helper.h"
#include "game/core/scene_name.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/location_manager.h"

// The names of these two are the root elements of the documents.
struct DataLocationSaver {
  // The next id to be given out. On loading, countOnFrom() raises it above the ids in use.
  int currentGenId = 1;
  Data_Dictionary<int, std::optional<std::string>> staticObjects;
  Data_Dictionary<int, std::string> dynamicObjects;
  Data_Dictionary<std::string, std::string> additionalData;
  std::optional<DataReturnPoint> dataReturnPoint;

  FIELDS(currentGenId, staticObjects, dynamicObjects, additionalData, dataReturnPoint)
};

struct DataLocationNonRemoveObjectsSaver {
  int currentGenId = 1;
  Data_Dictionary<int, std::string> nonRemovableObjects;

  FIELDS(currentGenId, nonRemovableObjects)
};

namespace {

constexpr float kFarthestPlace = 10000;  // metres from the middle of a location
constexpr float kTurnTolerance = 0.01f;
constexpr int kHighestId = 1'000'000'000;

void checkPlace(Vector3 place) {
  // Put as "not less than" so that a NaN is refused too, since every comparison with it is false.
  if (!(place.length() < kFarthestPlace)) throw RecordError("a place lies outside of the world");
}

template <class Key, class Value>
Dictionary<Key, Value> entriesOf(const Data_Dictionary<Key, Value>& data) {
  // Keys and values are stored as two parallel lists. Three keys with two values could not be
  // paired, so the record is refused.
  if (!data.keys || !data.values || data.keys->size() != data.values->size()) {
    throw RecordError("keys and values don't match");
  }
  return Data_Dictionary<Key, Value>::Create(data);
}

template <class Document>
std::shared_ptr<Document> makeDocument(std::string key, SceneName scene) {
  // A location without a key gets no document, so callers of Create() must be ready for null.
  if (key.empty()) return nullptr;
  auto document = std::make_shared<Document>();
  document->keySavingPP = std::move(key);
  document->sceneName = scene;
  return document;
}

void clearKey(const std::string& key) {
  PlayerPrefsExtend::DeleteKey(key);
  LocationManager::DebugLog("Location was cleared: " + key);
}

}  // namespace

PlacedLocationDataSO readPlacement(const std::string& dataJson) {
  const auto record = fromJson<PlacedLocationDataSO>(dataJson);
  checkPlace(record.position);
  // The squared length of a rotation must be within 0.01 of 1. All zeros give a difference of 1
  // and are refused, and so is a NaN.
  if (!(std::abs(dot(record.rotation, record.rotation) - 1) < kTurnTolerance)) throw RecordError("a turn is none");
  return record;
}

void LocationDocument::ClearSave() const {
  // Erases only the stored text. The objects in memory stay, and a later Save() would write them
  // again.
  PlayerPrefsExtend::DeleteKey(keySavingPP);
}

void LocationDocument::keepAside(const std::string& reason) const {
  storedSettings().keepAside(keySavingPP, reason);
}

void LocationDocument::write(const std::string& document) const {
  // Unchanged text is neither stored nor logged again.
  if (PlayerPrefsExtend::GetString(keySavingPP) == document) return;
  PlayerPrefsExtend::SetString(keySavingPP, document);
  LocationManager::DebugLog("Сохранение локации: " + keySavingPP);
}

void LocationDocument::countOnFrom(int storedId, const Dictionary<int, std::string>& objects) {
  // The result is above each id that counts: a stored 5 with objects 3 and 8 gives 9. A stored
  // number beyond the highest id starts again from 1, and so does one below 1.
  int next = storedId > kHighestId ? 1 : std::max(storedId, 1);
  for (const auto& [id, state] : objects) {
    // Ids at or above the limit are passed over, which keeps id + 1 from overflowing.
    if (id < kHighestId) next = std::max(next, id + 1);
  }
  currentGenId = next;
}

std::shared_ptr<LocationSaver> LocationSaver::Create(const SettingLocation& settingLocation) {
  // This only logs. The new document is made even so.
  if (GameSaver::locationSaver) logError("LocationSaver has already created. It`s must be one");
  return makeDocument<LocationSaver>(settingLocation.GetKeyPP(), settingLocation.nameScene);
}

void LocationSaver::ClearSave(SceneName sceneName) {
  const SettingLocation* setting = GlobalSettingsLocations::settingOf(sceneName);
  if (!setting) return;
  clearKey(setting->GetKeyPP());
}

bool LocationSaver::Load() {
  return readRecord(keySavingPP, false, [this](const std::string& text) {
    const auto data = XMLHelper::Deserialize<DataLocationSaver>(text);
    if (data.dataReturnPoint) {
      checkPlace(data.dataReturnPoint->returnPoint);
      checkPlace(data.dataReturnPoint->lookAtPoint);
    }
    // Whole or not at all: nothing is taken over until all has been read.
    auto ofScene = entriesOf(data.staticObjects);
    auto added = entriesOf(data.dynamicObjects);
    // The last step that can refuse the record. If it throws, nothing has been assigned yet, and
    // the moves below only hand over what has been read.
    additionalData = entriesOf(data.additionalData);
    staticObjects = std::move(ofScene);
    dynamicObjects = std::move(added);
    dataReturnPoint = data.dataReturnPoint;
    // Has to follow the move, as it looks through the new dynamicObjects. The ids of staticObjects
    // are not counted.
    countOnFrom(data.currentGenId, dynamicObjects);
    return true;
  });
}

void LocationSaver::Save() const {
  DataLocationSaver data{.currentGenId = currentGenId, .dataReturnPoint = dataReturnPoint};
  // Create() turns the dictionary into the lists of keys and values that entriesOf() reads back.
  data.staticObjects = data.staticObjects.Create(staticObjects);
  data.dynamicObjects = data.dynamicObjects.Create(dynamicObjects);
  data.additionalData = data.additionalData.Create(additionalData);
  write(XMLHelper::Serialize(data));
}

std::shared_ptr<LocationSaverNonRemoveObjects> LocationSaverNonRemoveObjects::Create(
    const SettingLocation& settingLocation) {
  if (GameSaver::locationSaverNonRemovableObjects) {
    logError("LocationSaverNonRemovableObjects  has already created. It`s must be one");
  }
  return makeDocument<LocationSaverNonRemoveObjects>(settingLocation.GetKeyNonRemoveObjectsPP(),
                                                     settingLocation.nameScene);
}

void LocationSaverNonRemoveObjects::ClearSave(const SettingLocation& setting) {
  clearKey(setting.GetKeyNonRemoveObjectsPP());
}

void LocationSaverNonRemoveObjects::ClearSave(SceneName sceneName) {
  if (const SettingLocation* setting = GlobalSettingsLocations::settingOf(sceneName)) ClearSave(*setting);
}

bool LocationSaverNonRemoveObjects::Load() {
  return readRecord(keySavingPP, false, [this](const std::string& text) {
    const auto data = XMLHelper::Deserialize<DataLocationNonRemoveObjectsSaver>(text);
    // If the lists don't match, entriesOf() throws before the assignment and the former objects
    // stay.
    nonRemovableObjects = entriesOf(data.nonRemovableObjects);
    countOnFrom(data.currentGenId, nonRemovableObjects);
    return true;
  });
}

void LocationSaverNonRemoveObjects::Save() const {
  DataLocationNonRemoveObjectsSaver data{.currentGenId = currentGenId};
  data.nonRemovableObjects = data.nonRemovableObjects.Create(nonRemovableObjects);
  // Goes through the same comparison as the other document, under its own key, so saving one never
  // touches the other.
  write(XMLHelper::Serialize(data));
}
