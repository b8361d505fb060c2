#pragma once

#include <cstdint>
#include <string>

// How many digits of a number are significant.
constexpr int kFloatDigits = 7;
constexpr int kDoubleDigits = 15;

// A number taken apart into its decimal digits, the common ground of all number texts.
// Its value is 0.d1d2d3… × 10^point; zero has no digits.
struct DecimalDigits {
  bool negative = false;
  std::string digits;
  int point = 0;

  static constexpr int kShortest = 0;  // as many digits as it takes to read back the same number

  static DecimalDigits of(float value, int significant);
  static DecimalDigits of(double value, int significant);
  static DecimalDigits of(int64_t value);

  // Keeps so many places behind the point; half a step goes away from zero.
  void roundTo(int places);

  std::string wholePart() const;                  // "" for a number below 1
  std::string fraction(int atLeast = 0) const;    // padded with zeros to `atLeast` places
  std::string text(int largestFixedPoint) const;  // plain, or with an exponent for very small and large numbers
};
