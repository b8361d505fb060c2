/*
 * Tells from the saved values whether the survivor is away from home, and puts them back when he
 * returns. The board's creation ends an outing, and its Open begins the way to the older map.
 */
#include "game/global_map/classic/outing.h"

#include "game/core/game_manager.h"
#include "game/core/names/location_name.h"
#include "game/core/names/map_scenes.h"
#include "game/global_map/classic/classic_values.h"
#include "game/locations/location_exit.h"
#include "game/locations/location_loader.h"

REGISTER(ClassicMapBoard)
REGISTER(ParkedAfterDrive)

bool Classic::isOnOuting() {
  const std::string place = Stored::kLocName.get();
  return kIsMapMoving.get() || (!place.empty() && place != kHome);
}

void Classic::endOuting() {
  // This goes even when no outing is on, so it stands before the early return.
  kPlaceHeLeaves.remove();
  if (!isOnOuting()) return;
  kIsMapMoving.set(false);
  Stored::kLocName.set(kHome);
  GameManager::SetCurrentLocationName(LocationName::Home);
}

void ClassicMapBoard::Open() {
  if (LocationLoader::isChangingScene()) return;
  LocationExit::PlayerLeftTheLocation();
  GameManager::Instance->LoadScene(SceneFiles::kClassicMap);
}

void ParkedAfterDrive::onCreate() {
  for (Object* part : object().children()) part->setActive(Classic::kHasDriven.get());
}
