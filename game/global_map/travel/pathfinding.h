#pragma once

#include <vector>

#include "engine/core/reflection.h"
#include "engine/maths/vector3.h"

namespace GlobalMap::Pathfinding {

// A point of the map from which one can go on to its neighbours. Its id is its place in its grid.
struct Cell {
  int cellId = 0;
  Vector3 cellPosition;
  std::vector<int> neighbors;

  FIELDS(cellId, cellPosition, neighbors)
};

// The search for the cheapest chain of cells.
class Pathfinding {
 public:
  // The places of the cells, both ends included. Empty without a connection, or for a cell that the grid lacks.
  static std::vector<Vector3> FindPath(const std::vector<Cell>& cells, int startPos, int targetPos);
  // In tenths of a unit, along the axes and their diagonals.
  static int GetDistance(const Cell& nodeA, const Cell& nodeB);
};

// Bends a chain of straight stretches into a road.
class PathSmoother {
 public:
  static constexpr int NumberOfPoints = 20;  // for each stretch

  // Empty for fewer than two points.
  static std::vector<Vector3> SmoothPath(const std::vector<Vector3>& path);
};

float lengthOf(const std::vector<Vector3>& way);
// What is left of a way behind its first `covered` units: at least its last point.
std::vector<Vector3> restOf(const std::vector<Vector3>& way, float covered);

}  // namespace GlobalMap::Pathfinding
