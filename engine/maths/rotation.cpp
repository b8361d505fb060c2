/*
 * Builds, combines and blends rotations held as quaternions. The methods that make a rotation
 * normalise their input directions and fall back to no turn when one is too short. Turning
 * vectors, inverting, comparing and measuring angles all count on unit length. Because q and -q
 * mean the same turn, the comparing and blending functions look at the size of the dot product or
 * of w and use the sign only to pick the shorter way.
 */
#include "engine/maths/rotation.h"

namespace {

// Reads the quaternion off three unit axes that stand square to each other. Each branch takes the
// root for a component that is large, so that `s` is never a tiny divisor. For half a turn about y
// the trace is -1 and up.y is the largest, so s is 4 and the result (0, 1, 0, 0).
Rotation fromAxes(Vector3 right, Vector3 up, Vector3 forward) {
  float trace = right.x + up.y + forward.z;
  if (trace > 0) {
    float s = std::sqrt(trace + 1) * 2;
    return {(up.z - forward.y) / s, (forward.x - right.z) / s, (right.y - up.x) / s, s / 4};
  }
  if (right.x > up.y && right.x > forward.z) {
    float s = std::sqrt(1 + right.x - up.y - forward.z) * 2;
    return {s / 4, (up.x + right.y) / s, (forward.x + right.z) / s, (up.z - forward.y) / s};
  }
  if (up.y > forward.z) {
    float s = std::sqrt(1 + up.y - right.x - forward.z) * 2;
    return {(up.x + right.y) / s, s / 4, (forward.y + up.z) / s, (forward.x - right.z) / s};
  }
  float s = std::sqrt(1 + forward.z - right.x - up.y) * 2;
  return {(forward.x + right.z) / s, (forward.y + up.z) / s, s / 4, (right.y - up.x) / s};
}

// Rounding must not turn "not turned" into 359.99997 degrees.
float inFullCircle(float degrees) {
  constexpr float kRounding = 1e-4f;
  if (std::fabs(degrees) < kRounding) return 0;
  float wrapped = wrap(degrees, 360);
  return wrapped >= 360 ? 0 : wrapped;
}

}  // namespace

Rotation Rotation::fromEuler(Vector3 degrees) {
  return about(kUp, degrees.y) * about(kRight, degrees.x) * about(kForward, degrees.z);
}

Rotation Rotation::about(Vector3 axis, float degrees) {
  axis = axis.normalised();
  if (axis.squaredLength() == 0) return {};
  // A quaternion holds half the angle: 90 degrees about y gives (0, 0.707, 0, 0.707).
  float half = toRadians(degrees) / 2;
  axis *= std::sin(half);
  return {axis.x, axis.y, axis.z, std::cos(half)};
}

Rotation Rotation::looking(Vector3 direction, Vector3 up) {
  Vector3 forward = direction.normalised();
  if (forward.squaredLength() == 0) return {};
  Vector3 right = cross(up, forward).normalised();
  // Looking straight along `up` leaves the heading open: take the shortest turn.
  if (right.squaredLength() == 0) return between(kForward, forward);
  // The given `up` may lean towards `forward`, so a new one is made that is square to both other
  // axes.
  return fromAxes(right, cross(forward, right), forward).normalised();
}

Rotation Rotation::between(Vector3 from, Vector3 to) {
  from = from.normalised();
  to = to.normalised();
  if (from.squaredLength() == 0 || to.squaredLength() == 0) return {};
  // Equals 1 + cosine, but stays exact for directions that are nearly opposite.
  float w = (from + to).squaredLength() / 2;
  if (w < 1e-8f) {
    // Any axis across will do for half a turn; up is the natural one.
    Vector3 axis = projectedOnPlane(std::fabs(from.y) < 0.9f ? kUp : kRight, from);
    return about(axis, 180);
  }
  // The cross product is as long as the sine, and w is 1 + cosine; normalising the two together
  // yields the half angle. At 90 degrees both are 1 and become 0.707.
  Vector3 axis = cross(from, to);
  return Rotation{axis.x, axis.y, axis.z, w}.normalised();
}

Vector3 Rotation::euler() const {
  // The forward direction gives heading and pitch.
  float forwardX = 2 * (x * z + w * y);
  float forwardZ = 1 - 2 * (x * x + y * y);
  float level = std::sqrt(forwardX * forwardX + forwardZ * forwardZ);
  // `level` is the cosine of the pitch, which keeps the pitch between -90 and 90 before wrapping.
  // Positive pitch looks down, so looking 30 degrees up comes out as 330.
  float pitch = std::atan2(2 * (w * x - y * z), level);
  float heading = std::atan2(forwardX, forwardZ);
  float roll = std::atan2(2 * (x * y + w * z), 1 - 2 * (x * x + z * z));
  if (level < 1e-3f) {
    // Looking straight up or down: heading and roll are one turn, given as heading.
    heading = std::atan2(2 * (w * y - x * z), 1 - 2 * (y * y + z * z));
    roll = 0;
  }
  return {inFullCircle(toDegrees(pitch)), inFullCircle(toDegrees(heading)), inFullCircle(toDegrees(roll))};
}

Rotation Rotation::normalised() const {
  float length = std::sqrt(dot(*this, *this));
  if (length <= kShortestLength) return {};
  return {x / length, y / length, z / length, w / length};
}

Vector3 Rotation::right() const {
  return *this * kRight;
}

Vector3 Rotation::up() const {
  return *this * kUp;
}

Vector3 Rotation::forward() const {
  return *this * kForward;
}

Rotation operator*(Rotation a, Rotation b) {
  return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
          a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

Vector3 operator*(Rotation rotation, Vector3 vector) {
  Vector3 axis{rotation.x, rotation.y, rotation.z};
  // A shorter form of q · v · q⁻¹ that holds only for unit length. A turn of 90 degrees about y
  // takes (0, 0, 1) to (1, 0, 0).
  Vector3 across = 2 * cross(axis, vector);
  return vector + rotation.w * across + cross(axis, across);
}

bool operator==(Rotation a, Rotation b) {
  // The absolute value makes q and -q equal, as they turn alike.
  return std::fabs(dot(a, b)) > 1 - 1e-6f;
}

float angleBetween(Rotation from, Rotation to) {
  Rotation turn = to * from.inverse();
  // Dropping the sign of w picks the shorter way round: a turn of 270 degrees measures 90.
  return toDegrees(2 * std::atan2(Vector3{turn.x, turn.y, turn.z}.length(), std::fabs(turn.w)));
}

Rotation lerp(Rotation from, Rotation to, float part) {
  part = clamp01(part);
  float a = 1 - part;
  // With a negative dot product the blend would go the long way round, so `to` is negated.
  float b = dot(from, to) < 0 ? -part : part;
  return Rotation{from.x * a + to.x * b, from.y * a + to.y * b, from.z * a + to.z * b, from.w * a + to.w * b}
      .normalised();
}

Rotation slerp(Rotation from, Rotation to, float part) {
  part = clamp01(part);
  float cosine = dot(from, to);
  // Nearly equal rotations would divide by a sine close to 0; the normalised straight blend
  // differs little there.
  if (std::fabs(cosine) > 0.9995f) return lerp(from, to, part);
  float angle = std::acos(std::fabs(cosine));
  float a = std::sin((1 - part) * angle) / std::sin(angle);
  float b = std::copysign(std::sin(part * angle) / std::sin(angle), cosine);
  return {from.x * a + to.x * b, from.y * a + to.y * b, from.z * a + to.z * b, from.w * a + to.w * b};
}

Rotation turnTowards(Rotation from, Rotation to, float degrees) {
  float angle = angleBetween(from, to);
  // With 90 degrees to go and a step of 30, slerp gets a third. The check for 0 keeps a negative
  // step from dividing by it.
  return angle <= degrees || angle == 0 ? to : slerp(from, to, degrees / angle);
}

Vector3 turnedAbout(Vector3 point, Vector3 centre, Vector3 axis, float degrees) {
  return centre + Rotation::about(axis, degrees) * (point - centre);
}
