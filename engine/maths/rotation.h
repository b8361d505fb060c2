#pragma once

#include "engine/maths/vector3.h"

// A turn in the world, kept as a unit quaternion. `a * b` turns by b first, then by a.
struct Rotation {
  float x = 0;
  float y = 0;
  float z = 0;
  float w = 1;

  // Turns about z first, then x, then y.
  static Rotation fromEuler(Vector3 degrees);
  static Rotation about(Vector3 axis, float degrees);
  // Turns forward (z) to the direction, with the head as near to `up` as it goes.
  static Rotation looking(Vector3 direction, Vector3 up = kUp);
  // The shortest turn that takes one direction to the other.
  static Rotation between(Vector3 from, Vector3 to);

  // The angles that fromEuler takes, each in 0 ≤ x < 360.
  Vector3 euler() const;
  Rotation inverse() const { return {-x, -y, -z, w}; }
  Rotation normalised() const;

  Vector3 right() const;
  Vector3 up() const;
  Vector3 forward() const;
};

Rotation operator*(Rotation a, Rotation b);
Vector3 operator*(Rotation rotation, Vector3 vector);

// Equal when they turn everything the same way.
bool operator==(Rotation a, Rotation b);

inline float dot(Rotation a, Rotation b) {
  return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
}

// From 0 to 180 degrees.
float angleBetween(Rotation from, Rotation to);
Rotation lerp(Rotation from, Rotation to, float part);
Rotation slerp(Rotation from, Rotation to, float part);
Rotation turnTowards(Rotation from, Rotation to, float degrees);

// Where a point ends up when the world turns about an axis through `centre`.
Vector3 turnedAbout(Vector3 point, Vector3 centre, Vector3 axis, float degrees);
