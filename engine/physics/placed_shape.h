#pragma once

#include <memory>
#include <vector>

#include "engine/maths/bounds.h"
#include "engine/maths/matrix.h"

// The shape of a collider as it stands in the world, with all scales worked in.
struct PlacedShape {
  enum class Kind { Box, Capsule, Triangles };  // a ball is a capsule of no length

  Kind kind = Kind::Box;
  Vector3 centre;
  Rotation rotation;
  Vector3 halfSize;  // of a box
  float radius = 0;  // of a capsule, whose ends lie at centre ± reach
  Vector3 reach;
  std::shared_ptr<const std::vector<Vector3>> triangles;  // with the placement that brings them into the world
  Matrix placement;
  Bounds aroundTriangles;  // before that placement

  static PlacedShape box(const Matrix& place, Rotation turn, Vector3 centre, Vector3 size);
  static PlacedShape capsule(const Matrix& place, Rotation turn, Vector3 centre, float radius, float height,
                             Vector3 axis);

  Bounds bounds() const;
  // The point itself when it lies inside.
  Vector3 nearestPoint(Vector3 point) const;
  // Same size and form, wherever they stand.
  bool sameForm(const PlacedShape& other) const;
};

// For boxes and capsules.
bool touching(const PlacedShape& a, const PlacedShape& b);
