/*
 * Links the places of the map with their configurations and with the saved state of the bridge.
 * Models get their look once, on creation, so a later change of configuration or bridge doesn't
 * show by itself.
 */
#include "game/global_map/places/base_location.h"

#include "engine/looks/model.h"
#include "game/global_map/map_values.h"

REGISTER(GlobalMap::BaseLocation)
REGISTER(GlobalMap::StaticLocation)
REGISTER(GlobalMap::BridgeManager)

namespace GlobalMap {

std::string BaseLocation::storedName() const {
  const BaseMapLocationConfiguration* configuration = GetConfiguration();
  // A place without a configuration gets the text of None instead of failing.
  return textOf(configuration ? configuration->nameKey : LocationNameKey::None);
}

void BaseLocation::SetCurrentLocationMarker(bool state) {
  (state ? OnCurrentLocation : OffCurrentLocation)();
}

void StaticLocation::onCreate() {
  if (auto* model = object().find<Model>()) model->look = configuration->LocationImage();
}

void BridgeManager::onCreate() {
  // Unless both models are set, neither is touched.
  if (!RepairedModel || !NotRepairedModel) return;
  const bool isRepaired = MapValues::isBridgeWhole();
  RepairedModel->setActive(isRepaired);
  NotRepairedModel->setActive(!isRepaired);
}

}  // namespace GlobalMap
