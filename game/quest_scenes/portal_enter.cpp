#include "game/quest_scenes/portal_enter.h"

#include "game/core/saving/shared_values.h"
#include "game/locations/location_exit.h"
#include "game/world/scripts/passages.h"

REGISTER(PortalEnter)

void PortalEnter::OpenDoor() {
  auto* way = object().find<LocationExit>();
  if (!way) return;
  SpawnNearPortalFX::kComesThroughPortal.set(true);
  Stored::kCurrentLocation.set(way->SceneNameTo);  // the map takes the name of a scene for its place
  way->ExitFromLocation();
}
