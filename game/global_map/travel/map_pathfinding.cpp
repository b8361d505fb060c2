/*
 * Finds the ways between places and turns their length into time, energy and fuel. Land and sea
 * each have a grid of their own, and a place has a cell number for each. The Create methods search
 * a grid and smooth the result, the leads methods only ask whether a connection exists, and
 * GetTravelInfo prices a whole journey from the smoothed length.
 */
#include "game/global_map/travel/map_pathfinding.h"

#include "game/core/game_manager.h"
#include "game/global_map/places/base_location.h"

REGISTER(GlobalMap::Pathfinding::MapPathfinding)

namespace GlobalMap::Pathfinding {
namespace {

// No way may cost a whole bar of energy or more.
constexpr int kDearestJourney = 95;
constexpr int kDearestRest = 93;

}  // namespace

std::vector<Vector3> MapPathfinding::CreatePath(const BaseLocation& startLocation,
                                                const BaseLocation& targetLocation) const {
  return CreatePathByCellNumbers(startLocation.GridCellId, targetLocation.GridCellId);
}

std::vector<Vector3> MapPathfinding::CreatePathSea(const BaseLocation& startLocation,
                                                   const BaseLocation& targetLocation) const {
  return PathSmoother::SmoothPath(
      Pathfinding::FindPath(cellsSea, startLocation.GridCellSeaId, targetLocation.GridCellSeaId));
}

std::vector<Vector3> MapPathfinding::CreatePathByCellNumbers(int startLocation, int targetLocation) const {
  return PathSmoother::SmoothPath(Pathfinding::FindPath(cells, startLocation, targetLocation));
}

bool MapPathfinding::leadsOverLand(const BaseLocation& from, const BaseLocation& to) const {
  // Asks the search itself, not CreatePath: two places on one cell are connected, though their
  // smoothed way is empty.
  return !Pathfinding::FindPath(cells, from.GridCellId, to.GridCellId).empty();
}

bool MapPathfinding::leadsOverSea(const BaseLocation& from, const BaseLocation& to) const {
  // The sea cells are looked up only when both places lie by the sea.
  return from.isBySea() && to.isBySea() &&
         !Pathfinding::FindPath(cellsSea, from.GridCellSeaId, to.GridCellSeaId).empty();
}

MapPathfinding::TravelInfo MapPathfinding::GetTravelInfo(const BaseLocation& currentPos,
                                                         const BaseLocation& targetPos) const {
  const float land = lengthOf(CreatePath(currentPos, targetPos));
  // Parts of a point are dropped: 157.6 units round to 158, and 158 / 15 gives 10. Only a price of
  // a full bar or more is replaced by the dearest one.
  const int energy = halfToEven(land) / CalculateEnergyRun;
  TravelInfo info{.EnergyRun = energy >= GameManager::kFullEnergy ? kDearestJourney : energy,
                  .WalkTime = GetTimeWalking(land),
                  .RunTime = GetRunningTime(land)};

  const bool hasBoat = GameManager::Instance && GameManager::Instance->travelTransport == Transport::Boat;
  if (hasBoat && currentPos.isBySea() && targetPos.isBySea()) {
    const float sea = lengthOf(CreatePathSea(currentPos, targetPos));
    // Half the running time for the way by sea: 600 units take 30 seconds and cost 40 fuel.
    // Without a sea way both are 0, so ask leadsOverSea as well.
    info.DriveTime = towardZero(sea / RunToDevide * 0.5f);
    info.DriveFuel = clamp(towardZero(sea / static_cast<float>(CalculateEnergyRun)), 0, kDearestJourney);
  } else {
    info.DriveTime = info.RunTime / 2;
    info.DriveFuel = info.EnergyRun;
  }
  return info;
}

// Walking multiplies where running divides: by the defaults 100 units take 600 seconds on foot and
// 10 at a run.
int MapPathfinding::GetTimeWalking(float distance) const {
  return towardZero(WalkToDevide * distance);
}

int MapPathfinding::GetRunningTime(float remainingDistance) const {
  return towardZero(remainingDistance / RunToDevide);
}

int MapPathfinding::GetEnergy(float remainingDistance) const {
  const int energy = towardZero(remainingDistance / static_cast<float>(CalculateEnergyRun));
  // A short rest still costs a point: 10 units give 0 and so 1, where GetTravelInfo would charge
  // nothing.
  return energy >= GameManager::kFullEnergy ? kDearestRest : std::max(energy, 1);
}

float MapPathfinding::GetSailTime(float remainingDistance) const {
  return static_cast<float>(towardZero(remainingDistance / DriveToDevide));
}

}  // namespace GlobalMap::Pathfinding
