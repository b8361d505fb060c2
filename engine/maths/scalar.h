#pragma once

#include <cmath>
#include <type_traits>

#include "engine/maths/rounding.h"

// Everyday sums on single numbers. All arithmetic is in 32-bit floats, and angles are in degrees.

constexpr float kPi = 3.14159265358979f;

constexpr float toRadians(float degrees) {
  return degrees * (kPi / 180);
}
constexpr float toDegrees(float radians) {
  return radians * (180 / kPi);
}

constexpr float clamp(float value, float low, float high) {
  return value < low ? low : value > high ? high : value;
}
constexpr int clamp(int value, int low, int high) {
  return value < low ? low : value > high ? high : value;
}
constexpr float clamp01(float value) {
  return clamp(value, 0.0f, 1.0f);
}

// The value `part` of the way from one end to the other; never beyond the ends.
constexpr float mix(float from, float to, float part) {
  return from + (to - from) * clamp01(part);
}

// For numbers this is `mix`: the standard library has a `lerp` of its own, which runs past the ends.
template <class From, class To, class Part>
requires(std::is_arithmetic_v<From>&& std::is_arithmetic_v<To>) void lerp(From, To, Part) = delete;
void lerp(float, float, float, int unused = 0) = delete;

// How far a value lies on the way between two ends, from 0 to 1.
constexpr float partOfWay(float from, float to, float value) {
  return from == to ? 0 : clamp01((value - from) / (to - from));
}

// Goes at most `step` towards the target and never past it.
float moveTowards(float from, float to, float step);

// Like mix, but leaves and arrives gently: 3p² − 2p³.
float smoothStep(float from, float to, float part);

// Wraps into [0, length).
float wrap(float value, float length);

// Runs up to length, back to 0 and up again.
float pingPong(float value, float length);

// The shortest turn from one heading to another, in (−180, 180].
float angleBetween(float from, float to);
float lerpAngle(float from, float to, float part);
float moveTowardsAngle(float from, float to, float step);
