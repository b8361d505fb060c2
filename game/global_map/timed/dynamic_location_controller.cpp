/*
 * Keeps the places that stand on the map for a limited time in step with the global map's save.
 * Starting up tidies old data, shows the places that still last, drops the others from the save,
 * and then works through the list of places wished for. Later checks hide what has run out. Times
 * of death are compared with the current date, and changes are made on a copy of the save that is
 * written back at the end.
 */
#include "game/global_map/timed/dynamic_location_controller.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "game/core/game_clock.h"
#include "game/core/saving/shared_values.h"
#include "game/core/saving/stored_record.h"
#include "game/core/saving/utility_date_time.h"
#include "game/core/saving/xml_helper.h"
#include "game/global_map/global_map.h"
#include "game/global_map/places/base_location.h"
#include "game/global_map/timed/ship_locations.h"
#include "game/global_map/timed/timed_places.h"
#include "game/locations/save/location_saver.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/quest_values.h"

REGISTER(DynamicLocationController)

using GlobalMap::BaseLocation;
using GlobalMap::LocationNameKey;
using GlobalMap::SaveSystem::GlobalMapSaver;

namespace {

constexpr const char* kLocationSave = "LocationSave_";
// For this flag and the next, being stored at all is what counts, not the value.
constexpr StoredValue<bool> kStaleSavesAreGone{"OnceClearLocationSave"};

// Older versions of the game knew one such place at a time, under one of two keys.
constexpr StoredValue<bool> kOlderSavesAreMoved{"IsOldGlobalMapSaveLoaded"};
constexpr const char* kOlderLocationKey = "DynamicLocation";

struct LocationData {
  std::string Name;
  int TimeOfDeath = 0;

  FIELDS(Name, TimeOfDeath)
};

bool lasts(LocationNameKey name, int end) {
  // A place past its end remains for as long as the map counts it as the current location.
  return end > currentDate() || GlobalMap::GlobalMap::CheckCurrentLocation(name);
}

}  // namespace

void DynamicLocationController::Init() {
  // Marked before the work begins, so a call that comes back here from within returns at once.
  if (std::exchange(isInit_, true)) return;
  if (!kStaleSavesAreGone.exists()) {
    for (const SceneName scene : {SceneName::Event_FallPoint, SceneName::Small_Cave_4_T1_CopyToQuest})
      PlayerPrefsExtend::DeleteKey(kLocationSave + textOf(scene));
    kStaleSavesAreGone.set(true);
  }
  // Must come before the save is read, because it writes a new one.
  if (!kOlderSavesAreMoved.exists()) moveOlderSaves();

  const Save stored = GlobalMapSaver::GetSave();
  // Entries are removed from the copy, so the list being walked does not change.
  Save kept = stored;
  for (const Entry& entry : stored.locations) {
    const int end = stored.endOf(entry.locationName);
    if (lasts(entry.locationName, end)) {
      // One that is past its end stands only because it is the current location, and is shown
      // without a time.
      EnableLoc(textOf(entry.locationName), end, end <= currentDate(), false);
    } else {
      kept.RemoveLocation(entry.locationName);
    }
  }
  // Written before the next call, which reads the save afresh.
  GlobalMapSaver::SaveData(kept);
  SpawnEventLocations();
}

void DynamicLocationController::SpawnEventLocations() {
  Save save = GlobalMapSaver::GetSave();
  const SpawnLocationsList wishes = DynamicLocationsSpawnList::GetLocationsForSpawn();
  // The wishes are copied first and the list is then emptied, so a wish is carried out only once.
  DynamicLocationsSpawnList::ClearListOfLocations();
  for (const SpawnLocationInfo& wish : wishes.locationsList) {
    // This one belongs to the ship's own manager, and without one in the scene the wish is lost.
    if (wish.locationName != LocationNameKey::FieldLaboratory) {
      PerformActionsWithLocation(wish, save);
    } else if (auto* ship = findFirst<CargoShipManager>()) {
      const bool stays = wish.locationLifetime == SpawnLocationInfo::kForEver;
      // A spawn at 1000 with a lifetime of 600 has 400 left at 1200. For a place that stays, the
      // number does not decide anything.
      const int left = wish.spawnTime - currentDate() + wish.locationLifetime;
      ship->Init();
      if (stays || left > 0) ship->CreateOrUpdateLocation(left, stays);
    }
  }
  GlobalMapSaver::SaveData(save);
}

void DynamicLocationController::PerformActionsWithLocation(const SpawnLocationInfo& locationInfo,
                                                           Save& locationsFromSave) {
  const int end = locationInfo.spawnTime + locationInfo.locationLifetime;
  BaseLocation* place = find(textOf(locationInfo.locationName));
  // A wish for an unknown place, or one whose time is over, changes nothing.
  if (!place || end <= currentDate()) return;

  // A story wishes for its place whenever the map opens. One that still stands is as he has left it.
  if (!lasts(locationInfo.locationName, locationsFromSave.endOf(locationInfo.locationName))) DeleteLocationSave(*place);

  // The test above had to see the old end; from here on the entry may carry the new one.
  bool isProlonged = false;
  for (Entry& entry : locationsFromSave.locations) {
    // An end only moves later: a wish until 900 lifts an entry of 500 to 900, and leaves one of
    // 950 alone.
    if (entry.locationName != locationInfo.locationName || entry.deathTime >= end) continue;
    entry.deathTime = end;
    isProlonged = true;
  }
  if (!isProlonged) locationsFromSave.AddLocation({end, locationInfo.difficulty, locationInfo.locationName});
  // Takes the end from the save, not from the wish, since the two can differ.
  GlobalMap::showPlace(*place, locationsFromSave.endOf(locationInfo.locationName));
}

void DynamicLocationController::CheckDynamicLocation() {
  const Save save = GlobalMapSaver::GetSave();
  for (const Entry& entry : save.locations) {
    const BaseLocation* place = find(textOf(entry.locationName));
    // A bag that still lies there keeps the place on the map after its own end.
    const bool isWanted = place && GlobalMap::endOfBagAt(*place) > currentDate();
    // This only hides the place. Its entry stays in the save until a start drops it.
    if (!isWanted && !lasts(entry.locationName, save.endOf(entry.locationName))) DisableLoc(textOf(entry.locationName));
  }
}

void DynamicLocationController::EnableLoc(const std::string& name, int time, bool disableTimer, bool offTimer) {
  if (BaseLocation* place = find(name))
    GlobalMap::showPlace(*place, disableTimer || offTimer ? std::nullopt : std::optional(time));
}

void DynamicLocationController::DisableLoc(const std::string& name) {
  // Comes first because starting up shows places, and could otherwise bring this one back later.
  Init();
  if (QuestsController::Instance) QuestsController::Instance->CheckScenesActivity();
  if (BaseLocation* place = find(name)) GlobalMap::hidePlace(*place);
}

bool DynamicLocationController::IsDynamicLocation(SceneName sceneName) const {
  return std::ranges::any_of(
      DynamicLocations, [&](const BaseLocation* place) { return place->GetConfiguration()->sceneToLoad == sceneName; });
}

void DynamicLocationController::DeleteLocationSave(const BaseLocation& place) const {
  LocationSaver::ClearSave(place.GetConfiguration()->sceneToLoad);
}

BaseLocation* DynamicLocationController::find(const std::string& name) const {
  for (BaseLocation* place : DynamicLocations) {
    // Callers pass the text of a `LocationNameKey`, so the stored name must be written the same
    // way.
    if (place->storedName() == name) return place;
  }
  return nullptr;
}

void DynamicLocationController::moveOlderSaves() {
  // The single place goes before the event; the second is not even looked at if the first still
  // lasts.
  std::optional<Entry> older = olderLocation();
  if (!older) older = olderEvent();
  Save save;
  if (older) save.AddLocation(*older);
  // Replaces the whole save, with an empty one if nothing was found. The old keys are deleted only
  // after this, and the flag is set last.
  GlobalMapSaver::SaveData(save);
  PlayerPrefsExtend::DeleteKey(kOlderLocationKey);
  Stored::kLocationsEvents.remove();
  kOlderSavesAreMoved.set(true);
}

std::optional<DynamicLocationController::Entry> DynamicLocationController::olderLocation() const {
  const LocationData record = readRecord(kOlderLocationKey, LocationData(), &XMLHelper::Deserialize<LocationData>);
  const auto name = parseEnum<LocationNameKey>(record.Name);
  // A name that is no longer known counts as no place, and so does one that has run out.
  if (!name || !lasts(*name, record.TimeOfDeath)) return std::nullopt;
  return Entry{.deathTime = record.TimeOfDeath, .locationName = *name};
}

std::optional<DynamicLocationController::Entry> DynamicLocationController::olderEvent() const {
  const BaseLocation* place = find(Stored::kLocationsEvents.get());
  if (!place) return std::nullopt;
  // What was saved inside the place goes in any case, even if the event turns out to be over.
  DeleteLocationSave(*place);
  const auto began = storedDate(Stored::eventSpawnKey(textOf(place->GetConfiguration()->sceneToLoad)));
  // Without a stored start this is 0, which the next line refuses, as it does a start in the
  // future.
  const double elapsed = began ? (trustedUtcNow() - *began).totalSeconds() : 0;
  if (elapsed <= 0 || elapsed >= LocationLifetime) return std::nullopt;
  // The full lifetime from now, less what has passed: after 100.7 seconds, 100 are taken off.
  return Entry{.deathTime = currentDate() + LocationLifetime - towardZero(elapsed),
               .locationName = place->GetConfiguration()->nameKey};
}
