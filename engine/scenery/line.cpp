/*
 * Edits a ribbon's points by index and boxes them in the object's own space, taking world points
 * back through the inverse matrix.
 */
#include "engine/scenery/line.h"

REGISTER(Line)

void Line::setPoint(int place, Vector3 point) {
  if (place < 0) return;
  if (place >= std::ssize(points)) points.resize(place + 1);
  points[place] = point;
}

Bounds Line::localBounds() const {
  if (points.empty()) return {};
  const Matrix fromWorld = inWorld ? object().toWorld().inverse() : Matrix();
  Bounds box{fromWorld.point(points.front()), {}};
  for (const Vector3 point : points) box.include(fromWorld.point(point));
  return box;
}
