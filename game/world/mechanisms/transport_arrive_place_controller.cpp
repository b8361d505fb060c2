/*
 * Parks the vehicles that the survivor doesn't travel with and records in which scene the boat
 * lies. On creation the landings join the location's settings; after the start a routine waits for
 * the location before it spawns anything. Place and obstacle both come from the settings for the
 * vehicle and its level. A boat received as a gift takes the same path, once the parts of the
 * wreck are sent back and the new state is stored.
 */
#include "game/world/mechanisms/transport_arrive_place_controller.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/navigation/navigation_obstacle.h"
#include "game/characters/camera/camera_controller.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/shared_values.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/items/item_record.h"
#include "game/locations/location_manager.h"
#include "game/locations/location_settings.h"
#include "game/store/store_mail_box.h"
#include "game/world/mechanisms/mechanism_trigger.h"
#include "game/world/mechanisms/repair_steps.h"

REGISTER(TransportArrivePlaceController)

namespace {

// Until it is repaired, the boat lies where it was stranded.
constexpr SceneName kFirstMooring = SceneName::Second_Isle_Smugglers_bay;

// Points into the location's own list, so the result must not be kept while landings are still
// being added. Null without a location or without an entry for the vehicle.
const TransportSettigns* settingsOf(Transport vehicle) {
  if (!LocationSettings::Instance) return nullptr;
  const auto& all = LocationSettings::Instance->TransportTypes;
  const auto found = std::ranges::find(all, vehicle, &TransportSettigns::TransportType);
  return found == all.end() ? nullptr : &*found;
}

// The first one where there is none for that level.
const LevelTransportSettigns* levelOf(const TransportSettigns& settings, int level) {
  // With entries for levels 1 and 2, level 3 gets the one for level 1. Null only if the list is
  // empty.
  const auto& all = settings.levelTransportSettigns;
  const auto found = std::ranges::find(all, level, &LevelTransportSettigns::level);
  return found != all.end() ? &*found : all.empty() ? nullptr : &all.front();
}

// What he has built into the wreck comes back by mail.
void handBackParts() {
  using Corvane::Inventory::MechanismTrigger;
  constexpr const char *kWreck = "Boat 1", *kParts = "Boat_1_ItemsCollection";
  auto* mail = findFirst<StoreMailBox>(Inactive::Include);
  // Without a mailbox nothing is touched, so the parts stay where they are.
  if (!mail) return;
  const auto works = findEvery<MechanismTrigger>();
  const auto wreck = std::ranges::find(works, kWreck, &MechanismTrigger::uniqueName);
  // Saved before the records are read, so that parts put in since the last save are among them.
  if (wreck != works.end()) (*wreck)->object().find<ObjectSaverLoader>()->Save(true);
  for (const auto& record : Corvane::Inventory::storedItems(kParts)) {
    if (record.ID >= 0) mail->sendBack(record);
  }
  // Deleted only after the loop has read it; a later call then finds nothing to send again.
  PlayerPrefsExtend::DeleteKey(kParts);
  if (wreck == works.end()) return;
  // What has come by mail doesn't lie in the wreck as well.
  (*wreck)->craftingItemsCollection->Clear();
  (*wreck)->object().setActive(false);
}

}  // namespace

void TransportArrivePlaceController::onCreate() {
  LocationSettings* location = LocationSettings::Instance;
  if (!location) return;
  for (const TransportSettigns& landing : landings) {
    location->TransportTypes.push_back(landing);
    // The location has put him down already, when it knew of no room for his vehicle.
    const bool comesThisWay = GameManager::Instance && GameManager::Instance->travelTransport == landing.TransportType;
    // Must follow the push_back, so that the new landing is already among the settings when he is
    // placed again.
    if (comesThisWay) location->PlayerChangePosition(false);
  }
}

Routine TransportArrivePlaceController::placeVehicles() {
  co_await nextFrame();
  co_await LocationManager::initialisation();
  // Behind the loading screen of whoever leaves at once, a boat would go along, and its baggage be saved from there.
  if (&scenes().active() == object().scene()) SpawnTransportInDefaultPlaces();
}

void TransportArrivePlaceController::SpawnTransportInDefaultPlaces() {
  const GameManager* game = GameManager::Instance;
  if (!game) return;
  // The one that he travels with comes with him.
  if (game->travelTransport == Transport::ATV && parkedAtv) destroy(parkedAtv);

  const int level = Stored::kBoatRepaired.get();
  const TransportSettigns* mooring = settingsOf(Transport::Boat);
  if (game->travelTransport == Transport::Boat) {
    // The boat he came with isn't spawned here. Its scene is recorded only where there is a
    // mooring; otherwise the last one stands.
    if (mooring) Stored::kSceneOfBoat.set(game->CurrentSceneName);
  } else {
    // At level 0 this overwrites whatever scene was stored.
    if (level == 0) Stored::kSceneOfBoat.set(kFirstMooring);
    // If the boat lies elsewhere, the obstacles are left as they are too.
    if (Stored::kSceneOfBoat.getOr(kFirstMooring) != game->CurrentSceneName) return;
    SpawnTransportAtArrivePlace(boatTemplate, mooring, level, false);
  }
  if (mooring) ControlTransportArriveObstacle(*mooring, level);
}

void TransportArrivePlaceController::receiveFirstBoat() {
  // Goes through only at level 0, so the parts can't be sent back for a boat that is already
  // repaired.
  if (Stored::kBoatRepaired.get() > 0 || !GameManager::Instance) return;
  handBackParts();
  // Level and scene must be stored before the spawning: at level 0 it would set the scene back to
  // the first mooring, and the boat would not appear here.
  Stored::kBoatRepaired.set(1);
  Stored::kSceneOfBoat.set(GameManager::Instance->CurrentSceneName);
  SpawnTransportInDefaultPlaces();
}

Object* TransportArrivePlaceController::SpawnAtv(bool isMoveCamera) {
  // The old one goes first, so that calling this again doesn't leave two.
  if (parkedAtv) destroy(parkedAtv);
  return parkedAtv = SpawnTransportAtArrivePlace(atvTemplate, settingsOf(Transport::ATV), 0, isMoveCamera);
}

Object* TransportArrivePlaceController::SpawnTransportAtArrivePlace(Object* vehicle,
                                                                    const TransportSettigns* transportSettings,
                                                                    int transportLevel, bool isMoveCamera) {
  // Counts only if no settings are passed. Settings replace it even with an empty place, and then
  // the answer is null.
  const Object* place = transportPlace;
  if (transportSettings) {
    const LevelTransportSettigns* ofLevel = levelOf(*transportSettings, transportLevel);
    place = ofLevel ? ofLevel->defautSpawnPosition : transportSettings->defautSpawnPosition;
  }
  if (!vehicle || !place) return nullptr;
  // Comes after the check, so the camera doesn't move for a vehicle that can't be placed.
  if (isMoveCamera && CameraController::Instance) CameraController::Instance->MoveCameraToPosition(place->position());
  Object& parked = instantiate(*vehicle, place->position(), place->rotation());
  // The parked vehicle blocks navigation even if the template has its obstacle switched off.
  if (auto* obstacle = parked.find<NavigationObstacle>()) obstacle->setEnabled(true);
  return &parked;
}

void TransportArrivePlaceController::ControlTransportArriveObstacle(const TransportSettigns& transportSettings,
                                                                    int transportLevel) {
  const LevelTransportSettigns* own = levelOf(transportSettings, transportLevel);
  setShown(transportSettings.defaultArriveObstacle, own);
  for (const auto& level : transportSettings.levelTransportSettigns) setShown(level.arriveObstacle, true);
  // Has to come last, since the loop has just shown this one as well. With entries for 1, 2 and 3
  // and a boat of level 2, the obstacles of 1 and 3 stay up and that of 2 goes.
  if (own) setShown(own->arriveObstacle, false);
}
