#pragma once

#include <cstdlib>

// Tests that play or damage at random do a short round. Under `./check --long` they do a long one.
template <class Number>
Number shortOrLong(Number usual, Number whenAsked) {
  return std::getenv("ASHMOOR_LONG") ? whenAsked : usual;
}
