#pragma once

#include <cmath>
#include <cstdint>
#include <limits>

// Every way in which the game turns a fraction into a whole number, by name.
// What no 32-bit integer can hold (infinity, no number) becomes the smallest one.

inline int towardZero(double value) {
  constexpr double kEnd = 2147483648.0;
  return value > -kEnd - 1 && value < kEnd ? static_cast<int>(value) : std::numeric_limits<int>::min();
}

inline int roundedUp(double value) {
  return towardZero(std::ceil(value));
}

inline int roundedDown(double value) {
  return towardZero(std::floor(value));
}

// The nearest whole number; exactly half goes …
inline int halfToEven(double value) {
  return towardZero(std::nearbyint(value));
}

inline int halfUp(double value) {
  return towardZero(std::floor(value + 0.5));
}

inline int halfAwayFromZero(double value) {
  return towardZero(std::round(value));
}
