#pragma once

#include <string>
#include <vector>

#include "engine/core/reflection.h"

// The plan of a house that can be raided: what stands where on a grid of 30 by 30 cells, each two metres wide.
// Floors count x first. Walls and benches give their row, along z, in `PosX`, and their column in `PosZ`.
namespace Neighbor {

constexpr int kCellsAcross = 30;

struct Floor {
  int PosX = 0;
  int PosZ = 0;
  std::string Name;

  FIELDS(PosX, PosZ, Name)
};

struct Wall {
  std::string Name;
  int PosX = 0;
  int PosZ = 0;
  std::string Rotation;  // the side of its cell: "Top", "Left", "Right" or "Bottom"
  std::string UniqueName;
  std::vector<int> Roofs;  // that fall with it

  FIELDS(Name, PosX, PosZ, Rotation, UniqueName, Roofs)
};

// Whatever stands in a cell.
struct Bench {
  std::string Name;
  int PosX = 0;
  int PosZ = 0;
  float Rotation = 0;
  std::string UniqueName;

  FIELDS(Name, PosX, PosZ, Rotation, UniqueName)
};

// The unique names of what stands around a cell and in it.
struct Cell {
  int cellI = 0;  // column
  int cellJ = 0;  // row
  std::string TopWall, LeftWall, RightWall, BottomWall;
  std::string Blueprint;

  FIELDS(cellI, cellJ, TopWall, LeftWall, RightWall, BottomWall, Blueprint)
};

struct Room {
  int MinimumWallLevel = 0;
  bool IsOuterWall = false;
  int RoomNumber = 0;  // also that of its roof
  std::vector<Cell> RoomCells;

  FIELDS(MinimumWallLevel, IsOuterWall, RoomNumber, RoomCells)
};

struct Location {
  std::vector<Floor> Floors;
  std::vector<Wall> Walls;
  std::vector<Bench> Benches;
  std::vector<Room> Rooms;

  FIELDS(Floors, Walls, Benches, Rooms)
};

// Where the plans of each kind of house lie; its number and its step follow.
constexpr const char* kNeighbourPlans = "Neighbor/Building";
constexpr const char* kRaiderPlans = "NeighborBuildingsFromRaiders/Building";
constexpr const char* kPrisonPlans = "PrisonLocations/Building";
constexpr const char* kAbandonedPlans = "AbandonedBuilding/Building";

class NeighborLocationFileHelper {
 public:
  static std::string pathOf(const std::string& path, int number, int step);
  // None where there is no such step.
  static const Location* GetLocationFile(const std::string& path, int number, int step = 0);
};

}  // namespace Neighbor
