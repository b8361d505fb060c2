/*
 * Shows the raiders' camp and the house to be robbed, from a faction and an end in the saved game
 * that the managers of both factions share. When the map opens, CustomStart turns a visit that is
 * due into one that begins now, and otherwise goes straight to Init. ShowLocation stores the end
 * before it calls Init, which reads it back and does nothing for the other faction.
 */
#include "game/global_map/timed/raider_locations.h"

#include "game/core/game_clock.h"
#include "game/events/raider_event/raider_event_manager.h"
#include "game/global_map/map_values.h"
#include "game/global_map/places/base_location.h"
#include "game/global_map/timed/timed_places.h"

REGISTER(RaiderCampManager)
REGISTER(RobberyLocationManager)
REGISTER(AgrRaiderCampManager)
REGISTER(SmugglerRaiderCampManager)
REGISTER(AgrLocationManager)
REGISTER(SmugglerLocationManager)

using RaiderEventSystem::RaiderEventManager;

namespace {

constexpr StoredValue<int> kRobberyPosition{"TipOffFromRaidersLocationNumber"};
constexpr int kUsualLifetime = 3 * kSecondsInHour;  // where no event of the raiders says otherwise

const RaiderEventManager* runningDeal() {
  const RaiderEventManager* raiders = RaiderEventManager::Instance;
  return raiders && raiders->IsActive() ? raiders : nullptr;
}

}  // namespace

void RaiderCampManager::CustomStart() {
  if (!MapValues::kCampIsDue.get()) return Init();
  // Whichever camp manager comes first takes the flag, even that of the other faction. The end it
  // stores is shared, so the right one finds it in its own Init.
  MapValues::kCampIsDue.remove();
  ShowLocation();
}

void RaiderCampManager::ShowLocation() {
  const RaiderEventManager* raiders = runningDeal();
  MapValues::kCampEnd.set(currentDate() + (raiders ? raiders->RaidCamp_TimeToDestroy() : kUsualLifetime));
  Init();
}

void RaiderCampManager::Init() {
  if (MapValues::kCampFaction.get() != faction()) return;
  const bool shows = GlobalMap::showWhileItLasts(*Location, MapValues::kCampEnd.get());
  // Shown a second time without an end, which stops the countdown that has just been started.
  if (shows && faction() == RaidFactions::Smuggler) GlobalMap::showPlace(*Location);
}

void RobberyLocationManager::CustomStart() {
  // Here the faction is checked before the flag is taken, because ShowLocation draws a position
  // from the manager's own Locations.
  if (!MapValues::kRobberyIsDue.get() || MapValues::kRobberyFaction.get() != faction()) return Init();
  MapValues::kRobberyIsDue.remove();
  ShowLocation();
}

void RobberyLocationManager::ShowLocation() {
  // Must be stored before Init, which takes the position from there.
  kRobberyPosition.set(GlobalMap::GetRandomNumberExcept(kRobberyPosition.get(), Locations));
  const RaiderEventManager* raiders = runningDeal();
  MapValues::kRobberyEnd.set(currentDate() + (raiders ? raiders->RobberyLocation_TimeToDestroy() : kUsualLifetime));
  Init();
}

void RobberyLocationManager::Init() {
  if (MapValues::kRobberyFaction.get() != faction()) return;
  GlobalMap::showWhileItLasts(GlobalMap::takePosition(kRobberyPosition.get(), Locations), MapValues::kRobberyEnd.get());
}
