#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "game/core/scene_name.h"
#include "game/global_map/timed/dynamic_locations_save.h"

namespace GlobalMap {
class BaseLocation;
}

// Shows the places of events on the map while they last. They are asked for through `DynamicLocationsSpawnList`; a
// `name` is the text of a LocationNameKey, and one that is no such place is passed over.
class DynamicLocationController : public Component {
 public:
  static constexpr int LocationLifetime = 1800;

  // Brings back those that still last, then grants the wishes that wait.
  void Init();
  void SpawnEventLocations();
  // Hides those whose time is up, unless they hold the survivor.
  void CheckDynamicLocation();

  // `time` is its end; either flag leaves the countdown out.
  void EnableLoc(const std::string& name, int time, bool disableTimer, bool offTimer);
  void DisableLoc(const std::string& name);
  bool IsDynamicLocation(SceneName sceneName) const;

  std::vector<Ref<GlobalMap::BaseLocation>> DynamicLocations;

  FIELDS(DynamicLocations)

 private:
  using Save = GlobalMap::SaveSystem::DynamicLocationsSave;
  using Entry = GlobalMap::SaveSystem::DynamicLocationData;

  void PerformActionsWithLocation(const SpawnLocationInfo& locationInfo, Save& locationsFromSave);
  void DeleteLocationSave(const GlobalMap::BaseLocation& place) const;
  GlobalMap::BaseLocation* find(const std::string& name) const;

  void moveOlderSaves();
  std::optional<Entry> olderLocation() const;
  std::optional<Entry> olderEvent() const;

  bool isInit_ = false;
};
