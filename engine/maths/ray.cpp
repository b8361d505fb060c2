/*
 * Measures how far along a ray a plane or a box is met. For a box, each axis narrows the stretch
 * between `enter` and `leave` until it is empty or all three have passed.
 */
#include "engine/maths/ray.h"

#include <algorithm>
#include <limits>

#include "engine/maths/bounds.h"

std::optional<float> Ray::distanceToPlane(Vector3 point, Vector3 normal) const {
  float speed = dot(direction, normal);
  if (std::fabs(speed) < 1e-6f) return {};
  float distance = dot(point - origin, normal) / speed;
  if (distance < 0) return {};
  return distance;
}

std::optional<float> Ray::distanceTo(const Bounds& bounds) const {
  // Starting at 0 leaves out what lies behind; a ray that begins inside the box gets 0.
  float enter = 0;
  float leave = std::numeric_limits<float>::infinity();
  auto cut = [&](float start, float step, float low, float high) {
    // Parallel to these faces: it must already start between them.
    if (step == 0) return start >= low && start <= high;
    float first = (low - start) / step;
    float second = (high - start) / step;
    enter = std::max(enter, std::min(first, second));
    leave = std::min(leave, std::max(first, second));
    return enter <= leave;
  };
  Vector3 low = bounds.lowest();
  Vector3 high = bounds.highest();
  bool hit = cut(origin.x, direction.x, low.x, high.x) && cut(origin.y, direction.y, low.y, high.y) &&
             cut(origin.z, direction.z, low.z, high.z);
  if (!hit) return {};
  return enter;
}
