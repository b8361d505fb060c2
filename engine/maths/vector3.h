#pragma once

#include "engine/maths/vector2.h"

// A place, a direction or a size in the world: x to the right, y up, z forward (left-handed).
struct Vector3 {
  float x = 0;
  float y = 0;
  float z = 0;

  float squaredLength() const { return x * x + y * y + z * z; }
  float length() const { return std::sqrt(squaredLength()); }

  // Zero when it is too short to have a direction.
  Vector3 normalised() const;

  // The same place at another height.
  Vector3 atHeight(float height) const { return {x, height, z}; }

  Vector3& operator+=(Vector3 other) { return *this = {x + other.x, y + other.y, z + other.z}; }
  Vector3& operator-=(Vector3 other) { return *this = {x - other.x, y - other.y, z - other.z}; }
  Vector3& operator*=(float factor) { return *this = {x * factor, y * factor, z * factor}; }
  Vector3& operator/=(float divisor) { return *this = {x / divisor, y / divisor, z / divisor}; }
};

constexpr float kShortestLength = 1e-5f;
constexpr Vector3 kRight{1, 0, 0};
constexpr Vector3 kUp{0, 1, 0};
constexpr Vector3 kForward{0, 0, 1};
constexpr Vector3 kOne{1, 1, 1};

inline Vector3 operator+(Vector3 a, Vector3 b) {
  return {a.x + b.x, a.y + b.y, a.z + b.z};
}
inline Vector3 operator-(Vector3 a, Vector3 b) {
  return {a.x - b.x, a.y - b.y, a.z - b.z};
}
inline Vector3 operator-(Vector3 a) {
  return {-a.x, -a.y, -a.z};
}
inline Vector3 operator*(Vector3 a, float factor) {
  return {a.x * factor, a.y * factor, a.z * factor};
}
inline Vector3 operator*(float factor, Vector3 a) {
  return a * factor;
}
inline Vector3 operator*(Vector3 a, Vector3 b) {
  return {a.x * b.x, a.y * b.y, a.z * b.z};
}
inline Vector3 operator/(Vector3 a, float divisor) {
  return {a.x / divisor, a.y / divisor, a.z / divisor};
}

// Two points are equal when they lie as good as in the same place.
inline bool operator==(Vector3 a, Vector3 b) {
  return (a - b).squaredLength() < 1e-10f;
}

inline float dot(Vector3 a, Vector3 b) {
  return a.x * b.x + a.y * b.y + a.z * b.z;
}
inline Vector3 cross(Vector3 a, Vector3 b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float distance(Vector3 a, Vector3 b) {
  return (a - b).length();
}
inline Vector3 lerp(Vector3 from, Vector3 to, float part) {
  return from + (to - from) * clamp01(part);
}

// Turns the direction and changes the length at an even pace.
Vector3 slerp(Vector3 from, Vector3 to, float part);

// Goes at most `step` towards the target and never past it.
Vector3 moveTowards(Vector3 from, Vector3 to, float step);

// What is left of a vector seen along the plane's normal, and its part along a direction.
Vector3 projectedOnPlane(Vector3 vector, Vector3 normal);
Vector3 projectedOn(Vector3 vector, Vector3 direction);

// From 0 to 180 degrees; the signed form is positive for a clockwise turn seen from the tip of the axis.
float angleBetween(Vector3 from, Vector3 to);
float signedAngleBetween(Vector3 from, Vector3 to, Vector3 axis);

// Per axis.
Vector3 lowest(Vector3 a, Vector3 b);
Vector3 highest(Vector3 a, Vector3 b);
