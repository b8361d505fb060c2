/*
 * Runs the map scene: it restores where the survivor is, starts and ends his journeys, and renews
 * places whose time has come. He either stands at a place, with currentLocation_ set, or travels,
 * with it null and the path holding his position. The stored name and
 * _currentLocationConfiguration still tell of the start until he arrives. AllLocations holds the
 * places that are shown, and both the search by name and the renewal work on it, so onStart fills
 * it before anything else looks a place up.
 */
#include "game/global_map/global_map.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/core/scene_files.h"
#include "game/events/arena/left_things.h"
#include "game/global_map/global_map_handle.h"
#include "game/global_map/hud/location_marker.h"
#include "game/global_map/hud/location_timer.h"
#include "game/global_map/places/base_location.h"
#include "game/global_map/scenery/map_camera.h"
#include "game/global_map/timed/dynamic_location_controller.h"
#include "game/global_map/timed/timed_places.h"
#include "game/global_map/travel/map_path.h"
#include "game/global_map/travel/map_pathfinding.h"
#include "game/inventory/survivor/inventory_player.h"
#include "game/inventory/survivor/player_manager.h"
#include "game/inventory/survivor/stat.h"
#include "game/locations/save/location_saver.h"
#include "game/quests/controller/quests_controller.h"
#include "game/services/game_analitics_manager.h"
#include "quest_runtime/journal.h"

REGISTER(GlobalMap::GlobalMap)

namespace GlobalMap {

using Pathfinding::MapPath;
using Pathfinding::PlayerPathType;

namespace {

constexpr StoredValue<bool> kOldSavesAreCleared{"UnusedSavesCleared"};
constexpr StoredValue<bool> kClearingListIsFilled{"isOneTimeFilledLocationsForCleaningAfterCompletingQuests"};

// Scenes that quests turn into a battlefield.
struct QuestGround {
  // Each scene is paired with each quest when the clearing list is filled, so both arrays have to
  // be full; a gap would hand on a null name.
  const char* scenes[2];
  const char* quests[4];
};
constexpr QuestGround kQuestGrounds[] = {
    {{"Old_Ross_Cave", "Flooded_Village"},
     {"Event_CampUnderFire", "Event_CampUnderFire2", "Event_CampInTrouble", "Event_CampInTrouble2"}},
    {{"Smugglers_Cove_cave", "Second_Isle_Smugglers_bay"},
     {"Event_SmugglersCoveUnderFire", "Event_SmugglersCoveUnderFire2", "Event_SmugglersCoveInTrouble",
      "Event_SmugglersCoveInTrouble2"}}};

bool isHeldByQuest(const BaseMapLocationConfiguration& place) {
  // A place is held if the restriction on movement names a scene that it leads to, or if a quest
  // locks its own scene or the nested one.
  std::string quest;
  SceneName held{};
  if (!GlobalMapHandle::Instance().CheckRestrictionOfMovementOnTheMapWithQuest(quest, held) && place.leadsTo(held))
    return true;
  QuestsController* quests = QuestsController::Instance;
  return quests && (quests->CheckQuestLockLocation(place.sceneToLoad) ||
                    (place.nestedLocation && quests->CheckQuestLockLocation(place.nestedLocation->sceneToLoad)));
}

}  // namespace

bool GlobalMap::CheckCurrentLocation(LocationNameKey locationName) {
  const auto journey = MapPath::LoadPath();
  const std::string name = textOf(locationName);
  // During a journey both the target and the place he set off from count as current. Without a
  // stored name he is at home.
  return (journey && journey->targetLocation == name) || Stored::kCurrentLocation.getOr(SceneFiles::kHome) == name;
}

void GlobalMap::beginAt(SceneName scene) {
  for (const auto* place : loadAssets<BaseMapLocationConfiguration>("map/locations")) {
    // Inner places are skipped, because the stored name has to be that of the place on the map
    // that contains them.
    if (!place->leadsTo(scene) || dynamic_cast<const InnerLocationConfiguration*>(place)) continue;
    Stored::kCurrentLocation.set(textOf(place->nameKey));
    // The underground flag tells apart the scenes of one place: it is set when the scene is
    // reached through the place but isn't the one the place itself loads.
    place->sceneToLoad == scene ? Stored::kIsUndergroundLocation.remove() : Stored::kIsUndergroundLocation.set(true);
    return;
  }
}

void GlobalMap::SetCurrentLocationInfo(BaseMapLocationConfiguration* configuration) {
  _pastLocationConfiguration = _currentLocationConfiguration.get();
  _currentLocationConfiguration = configuration;
}

void GlobalMap::onCreate() {
  // Happens once per saved game; the flag is stored so that later saves of these two caves
  // survive.
  if (!kOldSavesAreCleared.exists()) {
    LocationSaver::ClearSave(SceneName::Cave1);
    LocationSaver::ClearSave(SceneName::CaveEntrance2);
    kOldSavesAreCleared.set(true);
    Stored::kIsUndergroundLocation.remove();
  }
  if (const auto* survivor = PlayerManager::inventoryPlayer())
    Perk_MapFastTravelCostReduction = survivor->stats().Get("Perks", "zaderadePerk_MapFastTravelCostReduction");
}

void GlobalMap::onStart() {
  if (!GameManager::Instance) return;
  // A second map gives way to the first. onDestroy compares Instance with itself, so the end of
  // the duplicate doesn't clear the pointer.
  if (Instance) return destroy(&object());
  Instance = this;
  // However the game ends from here on, it begins again on the map.
  Stored::kFlagTraining.set(true);

  for (BaseLocation* location : object().findAllBelow<BaseLocation>(Inactive::Include)) {
    location->CallInitEvent();
    // Hidden places pass through here too, so that their labels are hidden with them and only
    // shown ones enter AllLocations.
    setShown(*location, location->object().active());
  }
  clearScenesAfterQuests();
  // Must come before placeSurvivor, which looks up the stored name among the places.
  settleStoredLocation();
  bringUpTimedPlaces();
  placeSurvivor();
  // Needs placeSurvivor to be done, since the position comes from either his place or his path.
  if (ViewDrag::Instance) ViewDrag::Instance->standOver(survivorPosition());

  MapPath::OnArrivalEvent.add(this, &GlobalMap::OnArrival);
  // Comes after he is placed, because renew spares the place where he is.
  UpdateLocations();
  IsInit = true;
  PlayerPrefsExtend::Save();
}

void GlobalMap::onDestroy() {
  if (Instance == this) Instance = nullptr;
}

void GlobalMap::clearScenesAfterQuests() {
  GlobalMapHandle& handle = GlobalMapHandle::Instance();
  // The fixed pairs are entered once: two grounds with two scenes and four quests each make 16
  // calls. After that the list shrinks as quests end.
  if (!kClearingListIsFilled.exists()) {
    for (const QuestGround& ground : kQuestGrounds) {
      for (const char* scene : ground.scenes) {
        for (const char* quest : ground.quests) handle.AddSceneForCleaning(scene, quest);
      }
    }
    kClearingListIsFilled.set(true);
  }
  for (const ClearingLocationData& entry : handle.GetCleaningLocations().locationsList) {
    // An entry waits while at least one of its quests is active. One without quests is cleared at
    // once.
    if (std::ranges::any_of(entry.questIDs, &isQuestActive)) continue;
    // A name that is no known scene clears nothing, but its entry still leaves the list.
    if (const auto scene = parseEnum<SceneName>(entry.sceneName)) LocationSaver::ClearSave(*scene);
    handle.RemoveSceneForCleaning(entry.sceneName);
  }
}

// After a death the saved game can name a scene instead of a place.
void GlobalMap::settleStoredLocation() {
  const std::string name = Stored::kCurrentLocation.getOr(SceneFiles::kHome);
  const auto all = object().findAllBelow<BaseLocation>(Inactive::Include);
  // Writes the default back, so that later reads without a fallback find home as well.
  Stored::kCurrentLocation.set(name);
  const auto scene = parseEnum<SceneName>(name);
  // Some names are both a scene and a place. If a place bears the name, shown or not, it is left
  // as it is.
  if (!scene || std::ranges::count(all, name, &BaseLocation::storedName) > 0) return;

  for (const BaseLocation* location : all) {
    if (!location->GetConfiguration()->leadsTo(*scene)) continue;
    Stored::kCurrentLocation.set(location->storedName());
    // The stored scene lies inside the place, so he has to go back in underground.
    if (location->GetConfiguration()->sceneToLoad != *scene) Stored::kIsUndergroundLocation.set(true);
    return;
  }
}

void GlobalMap::placeSurvivor() {
  const auto stored = MapPath::LoadPath();
  // The second of arrival still counts as travelling: with an arrival at 1000 he is on the path at
  // 1000 and has arrived at 1001.
  if (stored && stored->arrivalTime >= currentDate()) {
    BaseLocation* target = find(stored->targetLocation);
    // The target may not be among the shown places; he then stands at home.
    if (!target) return standAt(*HomeLocation);
    _mapPath->Init(*target, stored->pathPoints, stored->startTime, stored->arrivalTime, stored->type);
    // Until he arrives, the island that he has set off from decides which places are open to him.
    const BaseLocation* start = find(Stored::kCurrentLocation.get());
    if (start) _currentLocationConfiguration = start->GetConfiguration();
    return CurrentLocationChanged(nullptr);
  }

  // He has arrived while nobody looked.
  if (stored) {
    MapPath::ClearSave();
    // Replaces the start with the target, so that the search below finds where the journey led.
    Stored::kCurrentLocation.set(stored->targetLocation);
  }
  BaseLocation* here = find(Stored::kCurrentLocation.get());
  standAt(here ? *here : *HomeLocation);
  // Only a finished journey is reported, not each opening of the map, and only after he stands
  // there.
  if (stored) reportArrival(stored->targetLocation);
}

void GlobalMap::standAt(BaseLocation& location) {
  // The pointer, the configuration and the handle are all set before CurrentLocationChanged, so
  // whoever listens sees the new place.
  currentLocation_ = &location;
  _currentLocationConfiguration = location.GetConfiguration();
  GlobalMapHandle::Instance().SetCurrentLocationOnTheMap(location.storedName());
  CurrentLocationChanged(&location);
  location.SetCurrentLocationMarker(true);
}

void GlobalMap::OnArrival(BaseLocation* location) {
  standAt(*location);
  reportArrival(location->storedName());
}

void GlobalMap::reportArrival(const std::string& locationName) {
  // Each of these may be absent, and the others still hear of the arrival.
  if (DynamicLocationController) DynamicLocationController->CheckDynamicLocation();
  if (QuestsController::Instance) QuestsController::Instance->CheckScenesActivity();
  if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->MapLocationReach(locationName);
  // Quests match on this text, so it carries the stored name and not a translated one.
  QuestRuntime::sendComposite(this, "ArrivedTo:" + locationName);
}

void GlobalMap::CreatePath(BaseLocation& targetLocation, int time, PlayerPathType type) {
  // He must be standing somewhere when a path is made: the next line follows currentLocation_
  // without a check.
  UpdateLocations();
  const BaseLocation& start = *currentLocation_;
  auto way = type == PlayerPathType::Boat ? ways().CreatePathSea(start, targetLocation)
                                          : ways().CreatePath(start, targetLocation);
  _mapPath->Init(targetLocation, std::move(way), currentDate(), currentDate() + time, type);
  // Cleared only after the path has been made from it. The stored name stays, and placeSurvivor
  // uses it to find the start if the map is opened again on the way.
  currentLocation_ = nullptr;
  CurrentLocationChanged(nullptr);
  // The flag belonged to the place he leaves and mustn't carry over to the target.
  Stored::kIsUndergroundLocation.remove();
}

void GlobalMap::UpdateLocations() {
  for (BaseLocation* location : AllLocations) {
    // Places with other kinds of configuration aren't renewed or swept here.
    auto* configuration = dynamic_cast<StaticMapLocationConfiguration*>(location->GetConfiguration());
    if (!configuration) continue;
    if (configuration->canUpdate) renew(*location, *configuration);
    // Doesn't depend on canUpdate: a place that is never renewed can still be swept.
    if (Arena::LeftThings::mayBeSwept(configuration->sceneToLoad)) LocationSaver::ClearSave(configuration->sceneToLoad);
  }
}

void GlobalMap::renew(BaseLocation& location, StaticMapLocationConfiguration& configuration) {
  const bool isHere = _currentLocationConfiguration && _currentLocationConfiguration->nameKey == configuration.nameKey;
  // If he is here or a quest holds the place, the renewal stays due and is tried again at the next
  // update. A traveller's start counts as here, since the configuration changes only on arrival.
  if (configuration.isDueForRenewal() && !isHere && !isHeldByQuest(configuration)) {
    for (AdditionalStepForUpdating* step : configuration.AdditionalStepsForUpdating) {
      if (step) step->StepAction();
    }
    configuration.clearSaves();
    // Sets the next date before the timer below reads it, or the label would count to the old one.
    configuration.scheduleRenewal();
    labelOf(location).CheckLocationLastDie();
  }
  labelOf(location).timer().Init(configuration.renewalDate(), true);
}

void GlobalMap::setShown(BaseLocation& location, bool shown) {
  location.object().setActive(shown);
  labelOf(location).object().setActive(shown);
  // Erasing first avoids duplicates and moves a place that is shown again to the end, which find
  // relies on.
  std::erase(AllLocations, &location);
  if (shown) AllLocations.push_back(&location);
}

// Of several with that name, the one that was shown last.
BaseLocation* GlobalMap::find(std::string_view storedName) const {
  for (auto place = AllLocations.rbegin(); place != AllLocations.rend(); ++place) {
    if ((*place)->storedName() == storedName) return *place;
  }
  // Hidden places aren't found either, so callers need a fallback such as home.
  return nullptr;
}

BaseLocation* GlobalMap::GetCurrentLocation() const {
  // Null during a journey.
  return currentLocation_;
}

Vector3 GlobalMap::survivorPosition() const {
  // On the way he is where the marker of the path is, so the path must have been started if there
  // is no current place.
  return currentLocation_ ? currentLocation_->object().position() : _mapPath->markerPoint->position();
}

LocationMarker& GlobalMap::labelOf(BaseLocation& location) const {
  return _globalMapMarkers->GetMarker(location);
}

const Pathfinding::MapPathfinding& GlobalMap::ways() const {
  return *_mapPathfinding;
}

MapPath& GlobalMap::journey() const {
  return *_mapPath;
}

}  // namespace GlobalMap
