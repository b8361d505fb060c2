/*
 * Tests a box against a point or another box by comparing centre distances with summed half sizes.
 */
#include "engine/maths/bounds.h"

bool Bounds::contains(Vector3 point) const {
  return touches({point, {}});
}

bool Bounds::touches(const Bounds& other) const {
  Vector3 apart = centre - other.centre;
  Vector3 reach = halfSize + other.halfSize;
  return std::fabs(apart.x) <= reach.x && std::fabs(apart.y) <= reach.y && std::fabs(apart.z) <= reach.z;
}
