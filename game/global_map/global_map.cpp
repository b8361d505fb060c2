#include "game/global_map/global_map.h"

#include "game/core/saving/player_prefs_extend.h"

namespace GlobalMap {

bool GlobalMap::CheckCurrentLocation(LocationNameKey locationName) {
  return PlayerPrefsExtend::GetString("CurrentLocation", "Home") == textOf(locationName);
}

void GlobalMap::SetCurrentLocationInfo(BaseMapLocationConfiguration* configuration) {
  _pastLocationConfiguration = _currentLocationConfiguration.get();
  _currentLocationConfiguration = configuration;
}

}  // namespace GlobalMap
