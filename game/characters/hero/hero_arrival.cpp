#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "engine/scenery/light.h"
#include "game/building/ways_at_home.h"
#include "game/characters/hero/player_character_body_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/characters/ragdoll_die.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/names/map_scenes.h"
#include "game/core/saving/game_saver.h"
#include "game/core/saving/shared_values.h"
#include "game/core/scene_files.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/location_settings.h"
#include "game/locations/save/location_saver.h"
#include "game/world/mechanisms/vehicle_controller.h"

// How the survivor comes to a place: on foot, by boat or with the ATV.

namespace {

constexpr int kArrivalByBoat = 0, kArrivalByATV = 3;
constexpr float kReachToGround = 2, kReachAshore = 8;
constexpr float kLongestDismount = 2;

// How the vehicle of that level comes in here; as the first one where it has no way of its own.
const LevelTransportSettigns* wayIn(const TransportSettigns& transport, int level) {
  const auto& ways = transport.levelTransportSettigns;
  const auto own = std::ranges::find(ways, level, &LevelTransportSettigns::level);
  const LevelTransportSettigns* way = own != ways.end() ? &*own : ways.empty() ? nullptr : &ways.front();
  return way && way->ArriveStartPosition && way->ArriveEndPosition ? way : nullptr;
}

void setOnWay(Object& vehicle, const LevelTransportSettigns& way, const Object& at) {
  vehicle.setPosition(at.position());
  vehicle.lookAt(at.position() + way.ArriveEndPosition->position() - way.ArriveStartPosition->position());
}

// Beside his vehicle, or as near to it as the way from the entrance leads: not every rock off the shore is land.
std::optional<Vector3> groundBeside(Vector3 vehicle, int areas) {
  if (const auto ground = groundWithWayOut(vehicle)) return ground;
  const auto beside = navigation().nearest(vehicle, kReachToGround, areas);
  const Object* entrance = LocationSettings::Instance ? LocationSettings::Instance->PlayerSpawnPosition.get() : nullptr;
  const auto target = beside ? beside : navigation().nearest(vehicle, kReachAshore, areas);
  NavigationPath way;
  if (!entrance || !target || !navigation().findPath(entrance->position(), *target, way, areas) || way.corners.empty())
    return beside;
  return way.complete() ? target : way.corners.back();
}

}  // namespace

Object* PlayerMainCharacterController::Vehicle::TransportPrefab() const {
  return loadTemplate(resourceTransportPrefab);
}

void PlayerMainCharacterController::OnNewSceneLoaded(Scene& scene) {
  interactionObject = nullptr;
  // Whoever lies in wait here to take him to the prison, or to send him home, does not follow him. All other captors
  // do, until he comes to them by himself.
  const bool isWithThem = textOf(captureTransferToScene) == scene.name();
  const bool staysBehind = captureTransferToScene == SceneName::Prison || captureTransferToScene == SceneName::Home;
  if (staysBehind || isWithThem) heroCaptureEnabled = false;
  if (!IsArriving && !IsDying) {
    if (forcedOut) ragdollDie->DisableRagdoll();
    dropEverything();
    movementController->Stop();
    movementController->SetIdle();
  }
  stopSneaking();

  // On the global map a figure of its own stands for him.
  const bool onMap = SceneFiles::isMap(scene.name());
  if (InventorySpotlight) InventorySpotlight->setEnabled(onMap);
  setShown(currentBodyController, !onMap);
  if (BlobShadowProjector) {
    const SettingLocation* place =
        GlobalSettingsLocations::settingOf(parseEnum<SceneName>(scene.name()).value_or(SceneName::_Unknow));
    BlobShadowProjector->setActive(!place || !place->IsUndegroundLocation);
  }

  // The new place has a new HUD, which knows nothing yet.
  equipmentChanged_ = true;
}

void PlayerMainCharacterController::CheckArrival() {
  seat_ = nullptr;
  IsArriving = false;
  const LocationSettings* location = LocationSettings::Instance;
  if (!location) return;
  isExitingBunker = GameSaver::locationSaver && GameSaver::locationSaver->dataReturnPoint;
  if (!isExitingBunker) {
    isExitingBunker = Stored::kBunkerEnter.get();
    Stored::kBunkerEnter.set(false);
  }
  if (location->CanArrive && GameManager::Instance) bringVehicle(*location, GameManager::Instance->travelTransport);
  if (IsArriving) DeselectAllObjects();
  isExitingBunker = false;
}

void PlayerMainCharacterController::bringVehicle(const LocationSettings& location, Transport transport) {
  const auto landing = std::ranges::find(location.TransportTypes, transport, &TransportSettigns::TransportType);
  const auto own = std::ranges::find(Vehicles, transport, &Vehicle::TransportType);
  if (landing == location.TransportTypes.end() || own == Vehicles.end()) return;
  Object* pattern = own->TransportPrefab();
  if (!pattern) return;

  // A place may ask twice where he stands; he has but one vehicle.
  if (tmpvc) destroy(&tmpvc->object());
  tmpvc = location.object().scene()->add(copyOf(*pattern)).find<VehicleController>();
  const bool isATV = transport == Transport::ATV;
  if (isATV && isExitingBunker) {
    if (const auto* way = wayIn(*landing, 0)) setOnWay(tmpvc->object(), *way, *way->ArriveEndPosition);
    return tmpvc->EnableObstacle();
  }

  IsArriving = true;
  seat_ = tmpvc->PlayerParentNode ? tmpvc->PlayerParentNode.get() : &tmpvc->object();
  showWeapon(false);
  animator->setNumber("ArrivalType", isATV ? kArrivalByATV : kArrivalByBoat);
  const int level = transport == Transport::Boat ? Stored::kBoatRepaired.get() : 0;
  arrival_.stop();
  arrival_ = start(arrive(*landing, !isATV || GameManager::Instance->travelTransportDriving, level));
}

Routine PlayerMainCharacterController::arrive(TransportSettigns landing, bool drive, int transportLevel) {
  const LevelTransportSettigns* way = wayIn(landing, transportLevel);
  if (way) {
    setOnWay(tmpvc->object(), *way, *way->ArriveStartPosition);
    // No area of this place may find him where he stood in the last one.
    object().setPosition(seat_->position());
  }
  animator->setFlag("ArrivalHasFuel", drive);
  // The place has to wake first.
  co_await nextFrame();
  co_await nextFrame();
  if (!tmpvc) co_return;

  animator->setTrigger("ArrivalTrigger");
  float ride = 0;
  if (way) {
    ride = drive ? way->ArriveDriveTime : way->ArriveWalkTime;
    tmpvc->Arrive(way->ArriveStartPosition->position(), way->ArriveEndPosition->position(), ride, drive);
  } else {
    const Vector3 place = (landing.defautSpawnPosition ? *landing.defautSpawnPosition : object()).position();
    tmpvc->Arrive(place, place, 0, drive);
  }
  // He gets off at the end of a clip. Whatever cuts that short doesn't leave him sitting there.
  co_await seconds(ride + kLongestDismount);
  if (seat_) ArrivalUnmountCompleted();
}

void PlayerMainCharacterController::ArrivalCompleted(bool unmountingAnimation) {
  if (unmountingAnimation) {
    StopArrivePush();
  } else {
    ArrivalUnmountCompleted();
  }
}

void PlayerMainCharacterController::StopArrivePush() {
  animator->setTrigger("ArrivalStop");
}

void PlayerMainCharacterController::ArrivalUnmountCompleted() {
  seat_ = nullptr;
  IsArriving = false;
  if (const auto ground = groundBeside(object().position(), navAgent->areas)) object().setPosition(*ground);
  movementController->face(object().position() + object().forward());
  navAgent->setEnabled(true);
  showWeapon(true);
  animator->resetTrigger("ArrivalTrigger");
  takeWeaponPose(true);
}
