#pragma once

#include <optional>

#include "engine/maths/vector3.h"

struct Bounds;

// A straight line of sight from a point; the direction has length 1.
struct Ray {
  Vector3 origin;
  Vector3 direction = kForward;

  Vector3 at(float distance) const { return origin + direction * distance; }

  // How far the ray runs until it meets a plane or a box; nothing when it misses.
  std::optional<float> distanceToPlane(Vector3 point, Vector3 normal) const;
  std::optional<float> distanceTo(const Bounds& bounds) const;
};
