#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/global_map/places/map_location_configuration.h"

class DynamicLocationController;

namespace GlobalMap {

// The map's scene: where the survivor stands, where he sets off and where he arrives. What is static here outlives the
// scene, and tells every other one which place it belongs to.
class GlobalMap : public Component {
 public:
  static inline PerRun<Ref<GlobalMap>> Instance;

  // Whether the survivor is at that place or on his way to it.
  static bool CheckCurrentLocation(LocationNameKey locationName);
  // The current place becomes the past one.
  static void SetCurrentLocationInfo(BaseMapLocationConfiguration* configuration);
  static BaseMapLocationConfiguration* GetCurrentLocationInfo() { return _currentLocationConfiguration; }
  static BaseMapLocationConfiguration* GetPastLocationInfo() { return _pastLocationConfiguration; }
  static void ClearPastLocationConfiguration() { _pastLocationConfiguration = nullptr; }
  static inline PerRun<Ref<BaseMapLocationConfiguration>> _currentLocationConfiguration;
  static inline PerRun<Ref<BaseMapLocationConfiguration>> _pastLocationConfiguration;

  bool IsInit = false;
  Ref<::DynamicLocationController> DynamicLocationController;
};

}  // namespace GlobalMap
