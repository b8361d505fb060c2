/*
 * Holds the rules that the timed places share and starts their managers when the map opens. A
 * manager brings an end time; showWhileItLasts sets it against bags left there and the survivor's
 * presence, and showPlace passes the outcome to the map and to the countdown on the label. Places
 * with several positions go through takePosition, which also hides the ones not in use. After the
 * managers have run, the scene of the boat is put right.
 */
#include "game/global_map/timed/timed_places.h"

#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "game/core/game_clock.h"
#include "game/core/saving/shared_values.h"
#include "game/environment/environment_controller.h"
#include "game/global_map/global_map.h"
#include "game/global_map/hud/location_marker.h"
#include "game/global_map/hud/location_timer.h"
#include "game/global_map/places/base_location.h"
#include "game/global_map/timed/dynamic_location_controller.h"
#include "game/global_map/timed/gated_locations.h"
#include "game/global_map/timed/raider_locations.h"
#include "game/global_map/timed/ship_locations.h"
#include "game/global_map/timed/tornado_marker.h"
#include "game/locations/save/hero_loot_manager.h"

namespace GlobalMap {
namespace {

constexpr int kLongestStay = 7 * kSecondsInDay;  // of any ship

// Keeper and Base are separate so that a method of a base class can be started on one kind only,
// as with GatedLocation::Init for UnusualDynamicLocations.
template <class Keeper, class Base>
void startEvery(void (Base::*start)()) {
  for (Keeper* keeper : findEvery<Keeper>()) (keeper->*start)();
}

}  // namespace

bool holdsSurvivor(const BaseLocation& place) {
  return GlobalMap::CheckCurrentLocation(place.GetConfiguration()->nameKey);
}

int endOfBagAt(const BaseLocation& place) {
  const HeroLootManager* bags = HeroLootManager::Instance;
  // 0 lies in the past for the callers, so it means that no bag keeps the place.
  if (!bags) return 0;
  const BaseMapLocationConfiguration& here = *place.GetConfiguration();
  // A bag in the nested scene keeps the outer place too: ends of 400 and 900 give 900.
  return std::max(bags->endOfBagIn(here.sceneToLoad),
                  here.nestedLocation ? bags->endOfBagIn(here.nestedLocation->sceneToLoad) : 0);
}

void showPlace(BaseLocation& place, std::optional<int> end) {
  GlobalMap::Instance->setShown(place, true);
  LocationTimer& timer = GlobalMap::Instance->labelOf(place).timer();
  // Stopping matters for a place shown before with an end, whose countdown would otherwise run on.
  end ? timer.Init(*end, true) : timer.stop();
}

void hidePlace(BaseLocation& place) {
  GlobalMap::Instance->setShown(place, false);
}

bool showWhileItLasts(BaseLocation& place, int end) {
  // A bag can lengthen the stay but not shorten it: with an end of 1000, a bag until 1500 and 1200
  // now, the place is shown until 1500.
  end = std::max(end, endOfBagAt(place));
  if (end > currentDate()) {
    showPlace(place, end);
  } else if (holdsSurvivor(place)) {
    showPlace(place);
  } else {
    // Reached only with no time left, no bag that lasts and the survivor elsewhere, so nothing
    // still in use is cleared.
    place.GetConfiguration()->clearSaves();
  }
  // The last branch doesn't hide the place, so this reports what the map really has and not which
  // branch ran.
  return place.object().active();
}

int endOfStay(const StoredValue<int>& noted) {
  // An end more than seven days ahead is dropped from the saved game as well, and the ship counts
  // as gone: eight days ahead becomes 0, six days ahead stands.
  if (secondsBetween(currentDate(), noted.get()) > kLongestStay) noted.set(0);
  return noted.get();
}

int GetRandomNumberExcept(int number, const Positions& positions) {
  std::vector<int> others;
  for (int other = 0; other < std::ssize(positions); ++other) {
    // Of three positions, number 1 leaves 0 and 2 to draw from. A number outside the list rules
    // out none.
    if (other != number) others.push_back(other);
  }
  return dice().pick(others);
}

BaseLocation& takePosition(int number, const Positions& positions) {
  // Needs at least one position, since a number that doesn't fit falls back to the first.
  BaseLocation& taken = *positions.at(number >= 0 && number < std::ssize(positions) ? number : 0);
  for (BaseLocation* position : positions) {
    // Compares the places and not their indices, because the Salty Witch's list holds the second
    // island several times and its other entries would hide the one just taken. The place where
    // the survivor is stays shown too.
    if (position != &taken && position != GlobalMap::Instance->GetCurrentLocation()) hidePlace(*position);
  }
  return taken;
}

void bringUpTimedPlaces() {
  startEvery<CargoShipManager>(&CargoShipManager::Init);
  startEvery<::DynamicLocationController>(&::DynamicLocationController::Init);
  startEvery<UnusualDynamicLocations>(&GatedLocation::Init);
  startEvery<BattlePassDynamicLocations>(&GatedLocation::Init);
  startEvery<SaltyWitchManager>(&SaltyWitchManager::Init);
  // The raiders start with CustomStart and not Init, so that a visit that is due begins now.
  startEvery<RaiderCampManager>(&RaiderCampManager::CustomStart);
  startEvery<RobberyLocationManager>(&RobberyLocationManager::CustomStart);
  startEvery<PrisonLocationManager>(&GatedLocation::Init);
  // Its next date would end the one that rages now.
  if (!EnvironmentController::isTornadoAtHome()) startEvery<TornadoMarker>(&TornadoMarker::Init);

  // A boat that was moored at a ship has been brought home before she sailed. Whoever has last been seen with his in a
  // cave has left it at the shore above.
  if (Stored::kBoatRepaired.get() == 0 || !Stored::kSceneOfBoat.exists()) return;
  const SceneName mooring = Stored::kSceneOfBoat.get();
  const auto isOfMooring = [&](const BaseLocation* place) { return place->GetConfiguration()->leadsTo(mooring); };
  const Positions& shown = GlobalMap::Instance->AllLocations;
  const auto shore = std::ranges::find_if(shown, isOfMooring);
  // When no place leads to the mooring any more, the boat is back at Home.
  Stored::kSceneOfBoat.set(shore == shown.end() ? SceneName::Home : (*shore)->GetConfiguration()->sceneToLoad);
  // Comes last, so that the labels are checked against the scene just stored.
  for (BaseLocation* place : shown) GlobalMap::Instance->labelOf(*place).CheckBoat();
}

}  // namespace GlobalMap
