/*
 * Finds the upright box around a placed shape, from its corners if it is made of triangles and
 * from its half size and placement otherwise.
 */
#include "engine/navigation/navigation_shape.h"

Bounds NavigationShape::bounds() const {
  if (kind == Kind::Triangles) {
    if (triangles->empty()) return {placement.position(), {}};
    Bounds all{placement.point(triangles->front()), {}};
    for (Vector3 corner : *triangles) all.include(placement.point(corner));
    return all;
  }
  Vector3 half = kind == Kind::Ball     ? Vector3{halfSize.x, halfSize.x, halfSize.x}
                 : kind == Kind::Pillar ? Vector3{halfSize.x, halfSize.y, halfSize.x}
                                        : halfSize;
  // Absolute values pick the farthest corner on each axis: a cube of half size 1, turned 45
  // degrees about y, reaches 0.71 + 0.71 = 1.41 in x.
  auto reach = [&](int row) {
    const float* cells = placement.cells[row];
    return std::fabs(cells[0]) * half.x + std::fabs(cells[1]) * half.y + std::fabs(cells[2]) * half.z;
  };
  return {placement.position(), {reach(0), reach(1), reach(2)}};
}
