#pragma once

#include <cstdlib>

// Tests that play or damage at random do a short round. Under `./check --long` they do a long one.
template <class Number>
Number shortOrLong(Number usual, Number whenAsked) {
  return std::getenv("ASHMOOR_LONG") ? whenAsked : usual;
}

// Of the environment: ASHMOOR_SEED gives other draws.
inline int numberFrom(const char* variable, int usual) {
  const char* text = std::getenv(variable);
  return text ? std::atoi(text) : usual;
}
