#pragma once

#include "engine/maths/vector3.h"

// A box along the world's axes that something fits into.
struct Bounds {
  Vector3 centre;
  Vector3 halfSize;

  static Bounds around(Vector3 corner, Vector3 opposite) {
    Vector3 low = ::lowest(corner, opposite);
    Vector3 high = ::highest(corner, opposite);
    return {(low + high) / 2, (high - low) / 2};
  }

  Vector3 size() const { return halfSize * 2; }
  Vector3 lowest() const { return centre - halfSize; }
  Vector3 highest() const { return centre + halfSize; }

  bool contains(Vector3 point) const;
  bool touches(const Bounds& other) const;
  Vector3 nearestPoint(Vector3 point) const { return ::highest(lowest(), ::lowest(highest(), point)); }

  // Grows until the other thing fits in.
  void include(Vector3 point) { *this = around(::lowest(lowest(), point), ::highest(highest(), point)); }
  void include(const Bounds& other) {
    include(other.lowest());
    include(other.highest());
  }
};
