/*
 * Works out how boxes and capsules stand in the world and answers questions about them: their
 * bounds, the point nearest to another, whether two touch. The two builders fold the scale into
 * half sizes, radius and reach, so that the later tests of these kinds need no matrix. `touching`
 * picks its test by the pair of kinds: separating axes for two boxes, the distance of the axes for
 * two capsules, a search along the axis for a mixed pair. For triangles, the nearest point comes
 * from the box around them.
 */
#include "engine/physics/placed_shape.h"

#include <algorithm>

namespace {

Vector3 absolute(Vector3 v) {
  return {std::fabs(v.x), std::fabs(v.y), std::fabs(v.z)};
}

// Clamps the point in the box's own frame, where the sides lie along the axes. With a half size of
// 1, a local x of 3 becomes 1, while 0.4 stays as it is.
Vector3 nearestInBox(const PlacedShape& box, Vector3 point) {
  Vector3 local = box.rotation.inverse() * (point - box.centre);
  return box.centre + box.rotation * highest(-box.halfSize, lowest(box.halfSize, local));
}

// The clamped number tells how far along `reach` the point falls, with -1 and 1 for the ends. For
// a reach of 2 upwards and a point 3 above the centre, 6 / 4 = 1.5 becomes 1, the upper end. A
// ball has no reach and would divide by zero.
Vector3 nearestOnAxis(const PlacedShape& capsule, Vector3 point) {
  float square = capsule.reach.squaredLength();
  if (square == 0) return capsule.centre;
  return capsule.centre + capsule.reach * clamp(dot(point - capsule.centre, capsule.reach) / square, -1.0f, 1.0f);
}

// The nearest distance between the axes of two capsules.
float axisDistance(const PlacedShape& a, const PlacedShape& b) {
  // Alternate nearest points converge at once for all but skew axes, and there within a few rounds.
  constexpr int kRounds = 8;
  // If either of them is a ball, these two steps are exact already and the loop is skipped.
  Vector3 onA = nearestOnAxis(a, b.centre);
  Vector3 onB = nearestOnAxis(b, onA);
  for (int i = 0; i < kRounds && b.reach.squaredLength() > 0 && a.reach.squaredLength() > 0; ++i) {
    onA = nearestOnAxis(a, onB);
    onB = nearestOnAxis(b, onA);
  }
  return distance(onA, onB);
}

bool capsuleTouchesBox(const PlacedShape& capsule, const PlacedShape& box) {
  auto gap = [&](float at) {
    Vector3 point = capsule.centre + capsule.reach * at;
    return (nearestInBox(box, point) - point).squaredLength();
  };
  // `gap` gives squared distances, so the limit is squared as well.
  float limit = capsule.radius * capsule.radius;
  if (capsule.reach.squaredLength() == 0) return gap(0) <= limit;
  // Along the axis the distance to a box has one valley only.
  float low = -1;
  float high = 1;
  // Each round drops a third of the stretch, on the side with the larger gap. After 24 rounds
  // about 0.00006 of the axis is left.
  for (int i = 0; i < 24; ++i) {
    float first = low + (high - low) / 3;
    float second = high - (high - low) / 3;
    float firstGap = gap(first);
    float secondGap = gap(second);
    if (firstGap <= limit || secondGap <= limit) return true;
    (firstGap < secondGap ? high : low) = firstGap < secondGap ? second : first;
  }
  return false;
}

// Two boxes are apart when some axis of theirs, or across two of them, separates them.
bool boxesTouch(const PlacedShape& a, const PlacedShape& b) {
  Vector3 axesA[3] = {a.rotation.right(), a.rotation.up(), a.rotation.forward()};
  Vector3 axesB[3] = {b.rotation.right(), b.rotation.up(), b.rotation.forward()};
  Vector3 away = b.centre - a.centre;
  auto shadow = [](const Vector3(&axes)[3], Vector3 half, Vector3 on) {
    return std::fabs(dot(axes[0], on)) * half.x + std::fabs(dot(axes[1], on)) * half.y +
           std::fabs(dot(axes[2], on)) * half.z;
  };
  auto apart = [&](Vector3 on) {
    // Edges that are almost parallel have a cross product near zero, which gives no direction to
    // judge by. The other axes needn't have length 1, since both sides of the comparison grow with
    // it.
    if (on.squaredLength() < 1e-6f) return false;
    return std::fabs(dot(away, on)) > shadow(axesA, a.halfSize, on) + shadow(axesB, b.halfSize, on);
  };
  for (Vector3 axis : axesA) {
    if (apart(axis)) return false;
  }
  for (Vector3 axis : axesB) {
    if (apart(axis)) return false;
  }
  for (Vector3 first : axesA) {
    for (Vector3 second : axesB) {
      if (apart(cross(first, second))) return false;
    }
  }
  return true;
}

}  // namespace

PlacedShape PlacedShape::box(const Matrix& place, Rotation turn, Vector3 centre, Vector3 size) {
  PlacedShape shape;
  shape.centre = place.point(centre);
  shape.rotation = turn;
  // A mirrored scale must not make a half size negative: size 2 at scale -3 gives 3.
  shape.halfSize = absolute(size * place.scale()) / 2;
  return shape;
}

PlacedShape PlacedShape::capsule(const Matrix& place, Rotation turn, Vector3 centre, float radius, float height,
                                 Vector3 axis) {
  PlacedShape shape;
  shape.kind = Kind::Capsule;
  shape.centre = place.point(centre);
  shape.rotation = turn;
  Vector3 scale = absolute(place.scale());
  // Masks out the scale along the capsule, which works as long as `axis` is one of the positive
  // unit axes.
  Vector3 across = scale * (kOne - axis);
  shape.radius = std::fabs(radius) * std::max({across.x, across.y, across.z});
  // The height includes the round ends. Radius 0.5 and height 2 leave a reach of 0.5; at double
  // scale across, the radius grows to 1 and nothing is left, so it becomes a ball.
  shape.reach = turn * axis * std::max(0.0f, std::fabs(height) / 2 * dot(scale, axis) - shape.radius);
  return shape;
}

Bounds PlacedShape::bounds() const {
  if (kind == Kind::Capsule) {
    Vector3 half = absolute(reach) + kOne * radius;
    return {centre, half};
  }
  if (kind == Kind::Box) {
    Vector3 half = absolute(rotation.right()) * halfSize.x + absolute(rotation.up()) * halfSize.y +
                   absolute(rotation.forward()) * halfSize.z;
    return {centre, half};
  }
  // Without triangles the bounds shrink to a point at the placement.
  if (!triangles || triangles->empty()) return {placement.position(), {}};
  const Vector3 half = aroundTriangles.halfSize;
  return {placement.point(aroundTriangles.centre), absolute(placement.direction(kRight * half.x)) +
                                                       absolute(placement.direction(kUp * half.y)) +
                                                       absolute(placement.direction(kForward * half.z))};
}

Vector3 PlacedShape::nearestPoint(Vector3 point) const {
  if (kind == Kind::Box) return nearestInBox(*this, point);
  if (kind == Kind::Triangles) return bounds().nearestPoint(point);
  Vector3 inside = nearestOnAxis(*this, point);
  // From the nearest point of the axis it goes outwards by the radius, unless the point lies
  // within that.
  return distance(inside, point) <= radius ? point : inside + (point - inside).normalised() * radius;
}

bool PlacedShape::sameForm(const PlacedShape& other) const {
  // The tolerance is relative, so rounding in a turned or moved shape doesn't count as a new form.
  // Zero equals nothing but zero.
  auto same = [](float a, float b) { return std::fabs(a - b) <= 1e-5f * std::fabs(a); };
  if (kind != other.kind) return false;
  if (kind == Kind::Box) {
    return same(halfSize.x, other.halfSize.x) && same(halfSize.y, other.halfSize.y) &&
           same(halfSize.z, other.halfSize.z);
  }
  if (kind == Kind::Capsule) return same(radius, other.radius) && same(reach.length(), other.reach.length());
  // Compares the pointer, not the corners: an equal list held elsewhere counts as another form.
  return triangles == other.triangles && placement.scale() == other.placement.scale();
}

bool touching(const PlacedShape& a, const PlacedShape& b) {
  using Kind = PlacedShape::Kind;
  if (a.kind == Kind::Box && b.kind == Kind::Box) return boxesTouch(a, b);
  if (a.kind == Kind::Capsule && b.kind == Kind::Capsule) return axisDistance(a, b) <= a.radius + b.radius;
  return a.kind == Kind::Capsule ? capsuleTouchesBox(a, b) : capsuleTouchesBox(b, a);
}
