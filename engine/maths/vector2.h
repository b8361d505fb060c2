/*
 * Defines a 2D float vector and a whole-numbered grid cell with their arithmetic. Vector2 compares
 * within a small tolerance, GridPoint exactly.
 */
#pragma once

#include "engine/maths/scalar.h"

// A point or a size on the screen or on a map.
struct Vector2 {
  float x = 0;
  float y = 0;

  // Enough for comparing lengths, without the square root.
  float squaredLength() const { return x * x + y * y; }
  float length() const { return std::sqrt(squaredLength()); }
  Vector2 normalised() const;

  Vector2& operator+=(Vector2 other) { return *this = {x + other.x, y + other.y}; }
  Vector2& operator-=(Vector2 other) { return *this = {x - other.x, y - other.y}; }
  Vector2& operator*=(float factor) { return *this = {x * factor, y * factor}; }
  // A divisor of 0 is not caught, so normalised() and moveTowards() check the length before they
  // divide.
  Vector2& operator/=(float divisor) { return *this = {x / divisor, y / divisor}; }
};

inline Vector2 operator+(Vector2 a, Vector2 b) {
  return {a.x + b.x, a.y + b.y};
}
inline Vector2 operator-(Vector2 a, Vector2 b) {
  return {a.x - b.x, a.y - b.y};
}
inline Vector2 operator-(Vector2 a) {
  return {-a.x, -a.y};
}
inline Vector2 operator*(Vector2 a, float factor) {
  return {a.x * factor, a.y * factor};
}
inline Vector2 operator*(float factor, Vector2 a) {
  return a * factor;
}
// Multiplies each axis by its own factor; dot() gives the sum instead.
inline Vector2 operator*(Vector2 a, Vector2 b) {
  return {a.x * b.x, a.y * b.y};
}
inline Vector2 operator/(Vector2 a, float divisor) {
  return {a.x / divisor, a.y / divisor};
}

// Two points are equal when they lie as good as in the same place.
inline bool operator==(Vector2 a, Vector2 b) {
  // The limit applies to the square, so it means a distance of 0.00001. Being equal does not carry
  // over: a may equal b and b equal c while a and c lie too far apart.
  return (a - b).squaredLength() < 1e-10f;
}

inline float dot(Vector2 a, Vector2 b) {
  return a.x * b.x + a.y * b.y;
}
inline float distance(Vector2 a, Vector2 b) {
  return (a - b).length();
}
inline Vector2 lerp(Vector2 from, Vector2 to, float part) {
  // A part beyond the ends is held there: 1.5 gives the same as 1.
  return from + (to - from) * clamp01(part);
}
Vector2 moveTowards(Vector2 from, Vector2 to, float step);
float angleBetween(Vector2 from, Vector2 to);

// A cell of a grid.
struct GridPoint {
  int x = 0;
  int y = 0;

  friend bool operator==(GridPoint, GridPoint) = default;
};

inline GridPoint operator+(GridPoint a, GridPoint b) {
  return {a.x + b.x, a.y + b.y};
}
inline GridPoint operator-(GridPoint a, GridPoint b) {
  return {a.x - b.x, a.y - b.y};
}
