#pragma once

#include <cstdint>
#include <cstdlib>

// Tests that play or damage at random do a short round. Under `./check --long` they do a long one.
template <class Number>
Number shortOrLong(Number usual, Number whenAsked) {
  return std::getenv("ASHMOOR_LONG") ? whenAsked : usual;
}

inline int numberFrom(const char* variable, int usual) {
  const char* text = std::getenv(variable);
  return text ? std::atoi(text) : usual;
}

// For the draws of such a test. Each ASHMOOR_SEED gives others.
inline std::uint64_t seedOr(int usual) {
  return static_cast<std::uint64_t>(usual + 10'000 * numberFrom("ASHMOOR_SEED", 0));
}
