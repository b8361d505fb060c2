#pragma once

#include "engine/maths/colour.h"

// Four numbers that belong together, as shaders take them; a colour is one way to read them.
struct Vector4 {
  float x = 0;
  float y = 0;
  float z = 0;
  float w = 0;

  Vector4() = default;
  Vector4(float x, float y, float z, float w) : x(x), y(y), z(z), w(w) {}
  explicit(false) Vector4(const Colour& colour) : x(colour.r), y(colour.g), z(colour.b), w(colour.a) {}

  Colour colour() const { return {x, y, z, w}; }

  friend bool operator==(const Vector4&, const Vector4&) = default;
};
