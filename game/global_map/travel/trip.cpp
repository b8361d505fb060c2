/*
 * Decides whether the survivor can leave for a place, what that costs him and how dangerous it is,
 * then sends him off and lets him in. A Trip takes its figures once, from the place where he
 * stands when it is made. whyNot gives the first reason against a way of travel; setOff asks it
 * again, lets pay take fuel or energy and hands time and type to the map. enterLocation later
 * chooses the scene to load, partly from marks that ClearMiniLocationsSave removes at each
 * departure.
 */
#include "game/global_map/travel/trip.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "game/core/game_manager.h"
#include "game/core/names/tier.h"
#include "game/core/saving/shared_values.h"
#include "game/global_map/classic/threats.h"
#include "game/global_map/free_energy_controller.h"
#include "game/global_map/global_map.h"
#include "game/global_map/global_map_handle.h"
#include "game/global_map/hud/map_widgets.h"
#include "game/global_map/places/base_location.h"
#include "game/inventory/survivor/stat.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/location_loader.h"
#include "game/locations/location_manager.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/story/steps_of_places.h"

namespace GlobalMap {

using Pathfinding::PlayerPathType;

namespace {

int withPerk(int energy) {
  const auto* perk = GlobalMap::Instance->Perk_MapFastTravelCostReduction.get();
  if (!perk) return energy;
  // The perk is a percentage and the result is rounded up: 20 percent off 12 leaves 9.6, so he
  // pays 10. More than 100 percent ends at 0 below.
  const int reduced = roundedUp((1 - perk->currentValue() / 100) * static_cast<float>(energy));
  if (reduced > energy) {
    logError("После применения перка на уменьшения енергии при беге, количество только увеличилось. было {}, стало {}",
             energy, reduced);
  }
  return std::max(reduced, 0);
}

// Whom the story or a task sends there meets enemies of its own, who are a match for him.
bool waitsForHim(const BaseMapLocationConfiguration& place) {
  return std::ranges::any_of(placesOfTasks(), [&](SceneName scene) { return place.leadsTo(scene); });
}

}  // namespace

bool isHeldHere() {
  std::string quest;
  SceneName scene{};
  // Either is enough: a blocked scene on record or a quest that restricts him. What the call
  // writes into quest and scene is not used.
  return !Stored::kBlockedSceneName.get().empty() ||
         !GlobalMapHandle::Instance().CheckRestrictionOfMovementOnTheMapWithQuest(quest, scene);
}

Danger dangerOf(const BaseMapLocationConfiguration& place, int level) {
  // Comes before the difficulty, because a horde makes even a home without one dangerous.
  if (place.sceneToLoad == SceneName::Home && Classic::Horde::isAtHome()) return Danger::Even;
  if (place.difficulty == DifficultyLevels::None) return Danger::None;
  // Each difficulty, from the first on, is a fair fight for one tier. Where enemies grow with him, it grows with them.
  const int mastered = tiersReachedAt(level);
  int difficulty = static_cast<int>(place.difficulty);
  if (const SettingLocation* setting = GlobalSettingsLocations::settingOf(place.sceneToLoad)) {
    for (const TierLocationSpawnSettings& table : setting->tierLocationSpawnSettings) {
      // Tables above his own tier do not count yet. One whose tier has the value 2 raises the
      // difficulty to at least 3; none lowers it.
      if (table.tier > Tier::None && table.tier <= tierOfLevel(level))
        difficulty = std::max(difficulty, static_cast<int>(table.tier) + 1);
    }
  }
  // With three tiers mastered, difficulty 2 is easy, 3 is even and 4 is deadly. A place of a task
  // is lifted from easy to even, but no further.
  if (difficulty < mastered && !waitsForHim(place)) return Danger::Easy;
  return difficulty <= mastered ? Danger::Even : Danger::Deadly;
}

Trip::Trip(BaseLocation& target) : target_(&target) {
  const BaseLocation* here = GlobalMap::Instance ? GlobalMap::Instance->GetCurrentLocation() : nullptr;
  // Leaves the figures as they are; whyNot refuses both cases before it would read them.
  if (!here || here == &target) return;
  figures_ = GlobalMap::Instance->ways().GetTravelInfo(*here, target);
  // The perk applies first, and a time of free energy then makes the run cost nothing. The fuel
  // was set before and gets neither.
  figures_.EnergyRun = priceOfRun(withPerk(figures_.EnergyRun));
}

int Trip::minLevel(const BaseMapLocationConfiguration& place) {
  const SettingLocation* setting = GlobalSettingsLocations::settingOf(place.sceneToLoad);
  return setting ? setting->minLVL : 0;
}

std::optional<Refusal> Trip::obstacle(const BaseMapLocationConfiguration& place) {
  // Without a current place the bridge does not matter, as there is no shore to compare with.
  const BaseMapLocationConfiguration* here = GlobalMap::GetCurrentLocationInfo();
  const bool isOverseas = here && here->locatedOnAnIsland != place.locatedOnAnIsland;
  if (isOverseas && Stored::kBridgeRepaired.get() == 0) return Refusal::Bridge;
  if (GameManager::Instance && GameManager::Instance->LVL() < minLevel(place)) return Refusal::Level;
  if (!place.enabled) return Refusal::ComingSoon;
  return std::nullopt;
}

std::optional<Refusal> Trip::whyNot(Way way) const {
  const GlobalMap* map = GlobalMap::Instance;
  const BaseLocation* here = map ? map->GetCurrentLocation() : nullptr;
  // The checks below and the helpers they call rely on a current place, so this one has to stay
  // first.
  if (!here) return Refusal::OnTheWay;
  if (here == target_) return Refusal::AlreadyThere;
  if (!target_->object().active()) return Refusal::Gone;
  if (isHeldHere()) return Refusal::Held;
  // Driving leaves here because a boat has its own rules about obstacles and uses another grid.
  if (way == Way::Drive) return whyNotDrive();

  if (const auto reason = obstacle(*target_->GetConfiguration())) return reason;
  if (Stored::kPrisonEventActive.get()) return Refusal::Held;
  if (!map->ways().leadsOverLand(*here, *target_)) return Refusal::NoWay;
  // Only the run is checked for energy, since walking costs none.
  if (way == Way::Run && !canPayRun(figures_.EnergyRun)) return Refusal::NoEnergy;
  return std::nullopt;
}

// Both ends must allow a boat. Needs a current place, which whyNot has made sure of.
bool Trip::canSail() const {
  return Stored::kTransport.get() == Transport::Boat && target_->GetConfiguration()->isCanGoByBoat &&
         GlobalMap::Instance->GetCurrentLocation()->GetConfiguration()->isCanGoByBoat;
}

std::optional<Refusal> Trip::whyNotDrive() const {
  const GameManager& game = *GameManager::Instance;
  const bool sails = canSail();
  // A boat counts as a vehicle only where it can sail; otherwise it has to be the ATV.
  if (game.travelTransport == Transport::None || (!sails && Stored::kTransport.get() != Transport::ATV))
    return Refusal::NoVehicle;

  // A boat needs no bridge and no road.
  const auto reason = obstacle(*target_->GetConfiguration());
  if (reason && (!sails || reason == Refusal::Level)) return reason;
  const auto& ways = GlobalMap::Instance->ways();
  const BaseLocation& here = *GlobalMap::Instance->GetCurrentLocation();
  if (!(sails ? ways.leadsOverSea(here, *target_) : ways.leadsOverLand(here, *target_))) return Refusal::NoWay;
  // Fuel that is just enough will do: 40 in the tank pay for a trip of 40.
  if (game.GetFuel(game.travelTransport) < static_cast<float>(figures_.DriveFuel)) return Refusal::NoFuel;
  return std::nullopt;
}

bool Trip::setOff(Way way) {
  // Asked anew, as things may have changed since the trip was made. pay checks nothing itself and
  // relies on this answer.
  if (whyNot(way)) return false;
  GlobalMap& map = *GlobalMap::Instance;
  BaseLocation& here = *map.GetCurrentLocation();
  Stored::kExitName.remove(textOf(here.GetConfiguration()->sceneToLoad));

  // Paid before the journey begins, because CreatePath needs the type that comes out of it.
  const PlayerPathType type = pay(way);
  here.SetCurrentLocationMarker(false);
  map.CreatePath(*target_,
                 way == Way::Walk  ? figures_.WalkTime
                 : way == Way::Run ? figures_.RunTime
                                   : figures_.DriveTime,
                 type);

  LocationManager::ClearLocationDynamicSave();
  if (QuestsController::Instance) QuestsController::Instance->DeactiveteLocationQuests();
  ClearMiniLocationsSave();
  return true;
}

PlayerPathType Trip::pay(Way way) {
  GameManager& game = *GameManager::Instance;
  // Read before the stored transport is cleared further down.
  const bool hasBoat = Stored::kTransport.get() == Transport::Boat;
  // Set for each way of travel, so walking or running also ends an earlier drive.
  game.travelTransportDriving = way == Way::Drive;
  // A game that ends on the way finds him still driving, or pushing.
  if (Stored::kTransport.get() == Transport::ATV) game.SaveTravelTransport(Transport::ATV, game.travelTransportName);
  if (way == Way::Drive) {
    // The boat will lie at the target from now on.
    if (hasBoat) Stored::kSceneOfBoat.set(target_->GetConfiguration()->sceneToLoad);
    game.ChangeFuel(game.travelTransport, -static_cast<float>(figures_.DriveFuel));
    return hasBoat ? PlayerPathType::Boat : PlayerPathType::ATV;
  }

  // A boat stays where it lies, and Johnny rows home alone.
  if (Stored::kTransport.get() != Transport::ATV) {
    // Both marks go together, since whyNotDrive looks at both.
    game.travelTransport = Transport::None;
    Stored::kTransport.set(Transport::None);
  }
  if (way == Way::Walk) return PlayerPathType::Walk;
  payRun(figures_.EnergyRun);
  return PlayerPathType::Run;
}

int priceOfRun(int energy) {
  return FreeEnergyController::IsEnergyFree() ? 0 : energy;
}

bool canPayRun(int price) {
  // Whole points are compared here, while payRun takes the price from the exact value and so keeps
  // a part of a point.
  return GameManager::Instance->EnergyInt() >= price;
}

void payRun(int price) {
  GameManager::Instance->SetEnergy(GameManager::Instance->Energy() - static_cast<float>(price));
}

void enterLocation(BaseMapLocationConfiguration& place) {
  // A second call while a scene is loading does nothing.
  if (!LocationLoader::Instance || LocationLoader::Instance->IsWorked()) return;
  if (place.leadsTo(Stored::kSceneOfDeath.get())) Stored::kSceneOfDeath.remove();

  std::string scene = textOf(place.sceneToLoad);
  BaseMapLocationConfiguration* inner = nullptr;
  const std::string above = Stored::kNameNextSceneParent.get();
  // A noted inner scene goes before the nested one, but only if the scene noted above it belongs
  // to this place. The place itself then stays the current one.
  if (!above.empty() && place.leadsTo(GameManager::ConvertToSceneName(above))) {
    scene = Stored::kNameNextSceneSub.get();
    inner = &place;
  } else if (Stored::kIsUndergroundLocation.exists() && place.nestedLocation) {
    scene = textOf(place.nestedLocation->sceneToLoad);
    inner = place.nestedLocation;
  } else {
    // He comes over land, and not out of the cave in which he may have died.
    Stored::kExitName.remove(scene);
  }
  LocationLoader::Instance->LoadSceneByName(scene);
  // On the way in over land nothing is set here, and the current place remains what it was.
  if (inner) GlobalMap::SetCurrentLocationInfo(inner);
}

void ClearMiniLocationsSave() {
  // Comes first so that the settings can be there; where they are still missing, only the caves
  // keep their saves.
  GlobalSettingsLocations::Init();
  if (const GlobalSettingsLocations* settings = GlobalSettingsLocations::Instance) {
    for (const SettingLocation& cave : settings->locationsAfterMoving) {
      if (cave.isNewOnEachTrip) PlayerPrefsExtend::DeleteKey(cave.GetKeyPP());
    }
  }
  // Without these names enterLocation no longer leads him into the inner scene noted before the
  // trip.
  Stored::kNameNextSceneParent.remove();
  Stored::kNameNextSceneSub.remove();
  Stored::kBunkerEnter.remove();
}

}  // namespace GlobalMap
