#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/maths/scalar.h"

// Red, green, blue and opacity, each from 0 to 1.
struct Colour {
  float r = 1;
  float g = 1;
  float b = 1;
  float a = 1;

  // "#RRGGBB" or "#RRGGBBAA"; the # may be missing.
  static std::optional<Colour> parse(std::string_view text);
  // "RRGGBBAA"
  std::string hex() const;

  Colour withAlpha(float alpha) const { return {r, g, b, alpha}; }

  friend bool operator==(const Colour&, const Colour&) = default;
};

inline Colour operator*(const Colour& c, float factor) {
  return {c.r * factor, c.g * factor, c.b * factor, c.a * factor};
}
inline Colour operator*(const Colour& c, const Colour& d) {
  return {c.r * d.r, c.g * d.g, c.b * d.b, c.a * d.a};
}
inline Colour operator+(const Colour& c, const Colour& d) {
  return {c.r + d.r, c.g + d.g, c.b + d.b, c.a + d.a};
}

// The unclamped form goes on past both ends, for colours that overshoot.
inline Colour lerpUnclamped(const Colour& from, const Colour& to, float part) {
  return {from.r + (to.r - from.r) * part, from.g + (to.g - from.g) * part, from.b + (to.b - from.b) * part,
          from.a + (to.a - from.a) * part};
}
inline Colour lerp(const Colour& from, const Colour& to, float part) {
  return lerpUnclamped(from, to, clamp01(part));
}
