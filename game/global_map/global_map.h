#pragma once

#include <string_view>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/if_present.h"
#include "game/core/names/short_names.h"
#include "game/global_map/places/map_location_configuration.h"

class DynamicLocationController;
class LocationMarker;

namespace GlobalMap {

class BaseLocation;
class GlobalMapMarkers;

namespace Pathfinding {
class MapPath;
class MapPathfinding;
enum class PlayerPathType : int;
}  // namespace Pathfinding

// The map's scene: where the survivor stands, where he sets off and where he arrives. What is static here outlives the
// scene, and tells every other one which place it belongs to.
class GlobalMap : public Component {
 public:
  static inline PerRun<Ref<GlobalMap>> Instance;

  // Whether the survivor is at that place or on his way to it.
  static bool CheckCurrentLocation(LocationNameKey locationName);
  // When the survivor next sees the map, he stands where one gets into that scene.
  static void beginAt(SceneName scene);
  // The current place becomes the past one.
  static void SetCurrentLocationInfo(BaseMapLocationConfiguration* configuration);
  static BaseMapLocationConfiguration* GetCurrentLocationInfo() { return _currentLocationConfiguration; }
  static BaseMapLocationConfiguration* GetPastLocationInfo() { return _pastLocationConfiguration; }
  static void ClearPastLocationConfiguration() { _pastLocationConfiguration = nullptr; }
  static inline PerRun<Ref<BaseMapLocationConfiguration>> _currentLocationConfiguration;
  static inline PerRun<Ref<BaseMapLocationConfiguration>> _pastLocationConfiguration;

  // None while he is on his way.
  BaseLocation* GetCurrentLocation() const;
  Event<BaseLocation*> CurrentLocationChanged;
  // Where he stands, or how far he has come.
  Vector3 survivorPosition() const;

  // Begins a journey of that many seconds, whatever it costs: `Trip` asks and pays first.
  void CreatePath(BaseLocation& targetLocation, int time, Pathfinding::PlayerPathType type);
  // Places whose time is up are made anew, unless the survivor or a quest is there.
  void UpdateLocations();

  // A place and its label come and go together.
  void setShown(BaseLocation& location, bool shown);
  LocationMarker& labelOf(BaseLocation& location) const;
  const Pathfinding::MapPathfinding& ways() const;
  Pathfinding::MapPath& journey() const;

  void onCreate() override;
  void onStart() override;
  void onDestroy() override;

  bool IsInit = false;
  std::vector<Ref<BaseLocation>> AllLocations;  // those that are to be seen
  Ref<IStat> Perk_MapFastTravelCostReduction;

  Ref<BaseLocation> HomeLocation;
  Ref<Pathfinding::MapPathfinding> _mapPathfinding;
  Ref<Pathfinding::MapPath> _mapPath;
  Ref<GlobalMapMarkers> _globalMapMarkers;
  Ref<::DynamicLocationController> DynamicLocationController;

  FIELDS(HomeLocation, _mapPathfinding, _mapPath, _globalMapMarkers, DynamicLocationController)

 private:
  void clearScenesAfterQuests();
  void settleStoredLocation();
  void placeSurvivor();
  void standAt(BaseLocation& location);
  void OnArrival(BaseLocation* location);
  void reportArrival(const std::string& locationName);
  void renew(BaseLocation& location, StaticMapLocationConfiguration& configuration);
  BaseLocation* find(std::string_view storedName) const;

  Ref<BaseLocation> currentLocation_;
};

}  // namespace GlobalMap
