/*
 * Normalises 2D vectors, steps between them and measures their angle, the last through the 3D
 * version with z at 0.
 */
#include "engine/maths/vector2.h"

#include "engine/maths/vector3.h"

Vector2 Vector2::normalised() const {
  float size = length();
  return size > kShortestLength ? *this / size : Vector2{};
}

Vector2 moveTowards(Vector2 from, Vector2 to, float step) {
  float way = distance(from, to);
  return way <= step || way == 0 ? to : from + (to - from) / way * step;
}

float angleBetween(Vector2 from, Vector2 to) {
  return angleBetween(Vector3{from.x, from.y, 0}, Vector3{to.x, to.y, 0});
}
