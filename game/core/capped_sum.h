#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>

// What was given again and again, or comes from a damaged game, can be more than an int holds: then it is the most.
constexpr int cappedSum(int one, int other) {
  constexpr int64_t kMost = std::numeric_limits<int>::max();
  return static_cast<int>(std::clamp(int64_t{one} + other, -kMost, kMost));
}
