#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/maths/bounds.h"
#include "engine/maths/matrix.h"

// Kinds of ground. An area mask holds one bit for each: mask 1 is plain walkable ground.
constexpr int kWalkableArea = 0;
constexpr int kNotWalkable = -1;
constexpr int kAreaCount = 16;
constexpr int kAllAreas = 0xffff;
// Beside the kinds of ground: whoever has this bit in his mask also takes the links that are leaps.
constexpr int kLeaps = 1 << kAreaCount;

// A solid or a surface that a navigation mesh is built from.
struct NavigationShape {
  enum class Kind { Box, Ball, Pillar, Triangles };

  Kind kind = Kind::Box;
  Matrix placement;
  // Of a box; a ball has its radius in x, an upright pillar its radius in x and half its height in y.
  Vector3 halfSize;
  // Three corners a triangle, in the shape's own space.
  std::shared_ptr<const std::vector<Vector3>> triangles;
  int area = kWalkableArea;

  Bounds bounds() const;
};

// What an obstacle cuts out of the mesh: an upright box turned about y, or an upright round pillar.
struct NavigationHole {
  Vector3 centre;
  Vector3 halfSize;
  float heading = 0;
  bool round = false;
  bool isSomebody = false;  // walkers squeeze past with half of their width
};
