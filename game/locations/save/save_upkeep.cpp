/*
 * Three small components that keep saved places up to date. One clears the saves of places due for
 * renewal, one makes an object drop its saved state on a quest message, and one stores the bunker
 * floor and moves the points where the survivor appears.
 */
#include "game/locations/save/save_upkeep.h"

#include "engine/core/log.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/saving/shared_values.h"
#include "game/global_map/places/map_location_configuration.h"
#include "game/locations/location_settings.h"
#include "game/locations/save/location_saver.h"
#include "game/world/scripts/passages.h"

REGISTER(ResetLocations)
REGISTER(ObjectSaveCleaner)
REGISTER(SaveFloorPosition)

namespace {

constexpr StoredValue<int> kBunkerFloor{"Bunker_03_floor", 1};

}  // namespace

void ResetLocations::onStart() {
  for (const GlobalMap::StaticMapLocationConfiguration* place : locationArray) {
    if (!place || !place->isDueForRenewal()) continue;
    LocationSaver::ClearSave(place->sceneToLoad);
    // Sets the next renewal, or the place would still be due and lose its save again at the next
    // start.
    place->scheduleRenewal();
  }
}

void ObjectSaveCleaner::OnMessage(const QuestRuntime::Message& message) {
  auto* saving = object().find<LocationSavingObject>();
  if (saving && message.parameter == questID) saving->RemoveSavedState();
}

void SaveFloorPosition::onStart() {
  if (PlayerMainCharacterController::Instance) PlayerMainCharacterController::Instance->FlashlightState(true, false);
}

void SaveFloorPosition::onEnable() {
  ShiftHeroPosition::AnotherFloor.add(this, &SaveFloorPosition::onAnotherFloor);
}

void SaveFloorPosition::onDisable() {
  ShiftHeroPosition::AnotherFloor.remove(this);
}

void SaveFloorPosition::onAnotherFloor() {
  const int floor = ShiftHeroPosition::floor;
  kBunkerFloor.set(floor);
  LocationSettings* settings = LocationSettings::Instance;
  // Floor 2 takes entry 1 of the list. A floor outside the list is stored all the same, but leaves
  // both positions as they are.
  if (settings && floor >= 1 && floor <= std::ssize(PlayerFloorSpawnPosition)) {
    settings->PlayerSpawnPosition = settings->ReanimatePosition = PlayerFloorSpawnPosition[floor - 1];
  }
  logInfo("PlayerSpawnPosition Saved On = {} floor", floor);
}
