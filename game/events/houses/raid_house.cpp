/*
 * Puts the house of a place together from its plan. onCreate claims the one Instance, and for the
 * raiders' house also reads the faction from the map's stored value. onStart settles on a building
 * number and passes it to build, which loads the plan and hands it to the location builder. The
 * path of the plan is kept in the location's save and tells a first visit from a later one.
 */
#include "game/events/houses/raid_house.h"

#include "engine/core/log.h"
#include "game/core/names/tier.h"
#include "game/core/saving/game_saver.h"
#include "game/events/houses/building_numbers.h"
#include "game/events/houses/location_builder.h"
#include "game/global_map/map_values.h"
#include "game/locations/location_manager.h"
#include "game/world/scene_effects.h"

REGISTER(RaidHouse)
REGISTER(NeighborLocationFromRaiders)

namespace {

constexpr const char* kHouseInSave = "RaidHouse";

// Notes the house in the location's save. False if it stood there already.
bool introduceHouse(const std::string& path) {
  LocationManager* location = LocationManager::Instance;
  // With nowhere to remember the house it counts as new each time.
  if (!location || !GameSaver::locationSaver) return true;
  // The path is compared as well as the key, so another building or step in the same location is
  // new again and overwrites the old entry.
  if (location->HasAdditionalData(kHouseInSave) && location->GetAdditionalData(kHouseInSave) == path) return false;
  location->SetAdditionalData(kHouseInSave, path);
  return true;
}

}  // namespace

void RaidHouse::onCreate() {
  if (Instance && Instance->isRunning()) return logError("{}", complaintOfASecond());
  Instance = this;
}

const Neighbor::Location* RaidHouse::build(const char* plans, int number, int step) {
  using Files = Neighbor::NeighborLocationFileHelper;
  const std::string path = Files::pathOf(plans, number, step);
  const Neighbor::Location* plan = Files::GetLocationFile(plans, number, step);
  if (!plan || !locationBuilder) {
    logError("{} can't be built", path);
    return nullptr;
  }
  const bool isFirstTime = introduceHouse(path);
  if (isFirstTime) logOwners();
  locationBuilder->savedAs = path;
  locationBuilder->BuildLocation(*plan, _currentFaction, isFirstTime);
  return isFirstTime ? plan : nullptr;
}

void RaidHouse::logOwners() const {
  logWarning("Тир игрока: {} Текущая фракция: {}", textOf(tierOfLevel(survivorLevel())), textOf(_currentFaction));
}

void NeighborLocationFromRaiders::onCreate() {
  RaidHouse::onCreate();
  _currentFaction = MapValues::kRobberyFaction.get();
}

void NeighborLocationFromRaiders::onStart() {
  const StoredValue<int> number{numberKey, -1};
  // A number that leads to no plan is replaced by a random one and stored under numberKey, so the
  // next visit finds the same building.
  if (!Neighbor::NeighborLocationFileHelper::GetLocationFile(Neighbor::kRaiderPlans, number.get())) {
    number.set(LocationNumberHandler::GetRandomStaticNeighborNumber());
  }
  build(Neighbor::kRaiderPlans, number.get());
}
