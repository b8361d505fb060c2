#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/core/dictionary.h"
#include "engine/core/reflection.h"
#include "game/global_map/places/location_keys.h"

enum class SceneName : int;
struct PlacedLocationDataSO;
struct SettingLocation;

// Where the survivor stands when he comes back from a cave below the location.
struct DataReturnPoint {
  Vector3 returnPoint;
  GlobalMap::LocationNameKey keyLocation{};  // it counts only when he comes from there
  bool useLockAt = false;
  Vector3 lookAtPoint;

  FIELDS(returnPoint, keyLocation, useLockAt, lookAtPoint)
};

// What both documents of a location have: a key in the saved game, and numbers for new things.
class LocationDocument {
 public:
  int GetNewId() { return currentGenId++; }
  void ClearSave() const;
  void keepAside(const std::string& reason) const;  // something in it can't be read

  std::string keySavingPP;
  SceneName sceneName{};
  int currentGenId = 1;

 protected:
  void write(const std::string& document) const;
  // No number is given twice, whatever the document says of its counter.
  void countOnFrom(int storedId, const Dictionary<int, std::string>& objects);
};

// All that has happened in a location, while the survivor is there; one XML document in between.
class LocationSaver : public LocationDocument {
 public:
  static std::shared_ptr<LocationSaver> Create(const SettingLocation& settingLocation);  // none without a key
  static void ClearSave(SceneName sceneName);  // the next visit finds the location renewed
  using LocationDocument::ClearSave;

  bool Load();  // false where it was never saved, or can't be read
  void Save() const;

  Dictionary<int, std::optional<std::string>> staticObjects;  // no value: it is gone
  Dictionary<int, std::string> dynamicObjects;
  Dictionary<std::string, std::string> additionalData;  // notes of the location's scripts
  std::optional<DataReturnPoint> dataReturnPoint;
};

// What outlives the renewal of a location: the bag that the survivor dropped there.
class LocationSaverNonRemoveObjects : public LocationDocument {
 public:
  static std::shared_ptr<LocationSaverNonRemoveObjects> Create(const SettingLocation& settingLocation);
  static void ClearSave(const SettingLocation& setting);
  static void ClearSave(SceneName sceneName);
  using LocationDocument::ClearSave;

  bool Load();
  void Save() const;

  Dictionary<int, std::string> nonRemovableObjects;
};

// Who and where a saved thing is. Raises RecordError for a text that is no record, or a place that can't be.
PlacedLocationDataSO readPlacement(const std::string& dataJson);
