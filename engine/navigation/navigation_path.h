#pragma once

#include <limits>
#include <vector>

#include "engine/maths/vector3.h"

// Complete: it arrives. Partial: it ends at the reachable point nearest to the goal. Invalid: start or goal is off the
// mesh.
enum class PathStatus { Complete, Partial, Invalid };

// A way across the navigation mesh, as the corners between straight stretches; the first corner is the start.
struct NavigationPath {
  PathStatus status = PathStatus::Invalid;
  std::vector<Vector3> corners;
  // Places in `corners` where a link begins that has to be jumped or climbed; the next corner is its end.
  std::vector<int> jumps;

  bool complete() const { return status == PathStatus::Complete; }
  void clear() {
    status = PathStatus::Invalid;
    corners.clear();
    jumps.clear();
  }

  // Sum of the straight stretches.
  float length() const {
    float sum = 0;
    for (std::size_t i = 1; i < corners.size(); ++i) sum += distance(corners[i - 1], corners[i]);
    return sum;
  }
};
