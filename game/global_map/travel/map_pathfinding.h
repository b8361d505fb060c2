#pragma once

#include <vector>

#include "engine/core/component.h"
#include "game/global_map/travel/pathfinding.h"

namespace GlobalMap {
class BaseLocation;
}

namespace GlobalMap::Pathfinding {

// The ways of the map, over land and over sea, and what each costs in time, energy and fuel. Times are seconds.
class MapPathfinding : public Component {
 public:
  struct TravelInfo {
    int EnergyRun = 0;
    int WalkTime = 0;
    int RunTime = 0;
    int DriveFuel = 0;
    int DriveTime = 0;

    bool operator==(const TravelInfo&) const = default;
  };

  // Empty on one cell, and where there is no way.
  std::vector<Vector3> CreatePath(const BaseLocation& startLocation, const BaseLocation& targetLocation) const;
  std::vector<Vector3> CreatePathSea(const BaseLocation& startLocation, const BaseLocation& targetLocation) const;
  std::vector<Vector3> CreatePathByCellNumbers(int startLocation, int targetLocation) const;
  bool leadsOverLand(const BaseLocation& from, const BaseLocation& to) const;
  bool leadsOverSea(const BaseLocation& from, const BaseLocation& to) const;

  // For a whole journey, before perks and free days.
  TravelInfo GetTravelInfo(const BaseLocation& currentPos, const BaseLocation& targetPos) const;

  // For what is left of one.
  int GetTimeWalking(float distance) const;
  int GetRunningTime(float remainingDistance) const;
  int GetEnergy(float remainingDistance) const;
  float GetSailTime(float remainingDistance) const;
  float GetATVTime(float remainingDistance) const { return GetSailTime(remainingDistance); }

  std::vector<Cell> cells;
  std::vector<Cell> cellsSea;
  float DriveToDevide = 20;     // units for each second
  float RunToDevide = 10;       // the same
  float WalkToDevide = 6;       // seconds for each unit
  int CalculateEnergyRun = 15;  // units for each point of energy or fuel

  FIELDS(cells, cellsSea, DriveToDevide, RunToDevide, WalkToDevide, CalculateEnergyRun)
};

}  // namespace GlobalMap::Pathfinding
