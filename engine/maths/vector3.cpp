/*
 * Normalises, steps, projects and turns 3D vectors and measures their angles. Vectors no longer
 * than kShortestLength count as having no direction: normalised() makes them zero, angleBetween()
 * then answers 0, and slerp() falls back to a straight blend.
 */
#include "engine/maths/vector3.h"

#include <algorithm>

#include "engine/maths/rotation.h"

Vector3 Vector3::normalised() const {
  float size = length();
  return size > kShortestLength ? *this / size : Vector3{};
}

Vector3 slerp(Vector3 from, Vector3 to, float part) {
  part = clamp01(part);
  float fromLength = from.length();
  float toLength = to.length();
  if (fromLength <= kShortestLength || toLength <= kShortestLength) return lerp(from, to, part);
  // Turns the unit start direction by a share of the whole rotation; the length is mixed
  // separately. Halfway from (2, 0, 0) to (0, 0, 4) the length is 3.
  Vector3 direction = slerp(Rotation(), Rotation::between(from, to), part) * (from / fromLength);
  return direction * mix(fromLength, toLength, part);
}

Vector3 moveTowards(Vector3 from, Vector3 to, float step) {
  float way = distance(from, to);
  return way <= step || way == 0 ? to : from + (to - from) / way * step;
}

Vector3 projectedOn(Vector3 vector, Vector3 direction) {
  float square = direction.squaredLength();
  // Dividing by the square allows a direction of any length: (3, 4, 0) on (2, 0, 0) gives (3, 0,
  // 0).
  return square > 0 ? direction * (dot(vector, direction) / square) : Vector3{};
}

Vector3 projectedOnPlane(Vector3 vector, Vector3 normal) {
  return vector - projectedOn(vector, normal);
}

float angleBetween(Vector3 from, Vector3 to) {
  from = from.normalised();
  to = to.normalised();
  if (from.squaredLength() == 0 || to.squaredLength() == 0) return 0;
  // Exact for tiny and for nearly straight angles too, unlike the arc cosine.
  return toDegrees(2 * std::atan2((from - to).length(), (from + to).length()));
}

float signedAngleBetween(Vector3 from, Vector3 to, Vector3 axis) {
  return std::copysign(angleBetween(from, to), dot(cross(from, to), axis));
}

Vector3 lowest(Vector3 a, Vector3 b) {
  return {std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z)};
}

Vector3 highest(Vector3 a, Vector3 b) {
  return {std::max(a.x, b.x), std::max(a.y, b.y), std::max(a.z, b.z)};
}
