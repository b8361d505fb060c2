#include "game/global_map/places/base_location.h"

#include "game/core/saving/player_prefs_extend.h"

REGISTER(GlobalMap::BaseLocation)
REGISTER(GlobalMap::StaticLocation)
REGISTER(GlobalMap::BridgeManager)

namespace GlobalMap {

std::string BaseLocation::storedName() const {
  const BaseMapLocationConfiguration* configuration = GetConfiguration();
  return textOf(configuration ? configuration->nameKey : LocationNameKey::None);
}

void BaseLocation::SetCurrentLocationMarker(bool state) {
  (state ? OnCurrentLocation : OffCurrentLocation)();
}

void BridgeManager::onCreate() {
  if (!RepairedModel || !NotRepairedModel) return;
  const bool isRepaired = PlayerPrefsExtend::GetInt("Bridge1Repaired") == 1;
  RepairedModel->setActive(isRepaired);
  NotRepairedModel->setActive(!isRepaired);
}

}  // namespace GlobalMap
