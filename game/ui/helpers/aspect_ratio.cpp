/*
 * Looks for the smallest multiple of width by height that is nearly whole, and returns both as the
 * shape.
 */
#include "game/ui/helpers/aspect_ratio.h"

#include <cmath>

namespace {

constexpr int kMostMultiples = 200;  // one of them comes close enough to a whole number

}  // namespace

Vector2 AspectRatio::GetAspectRatio(int x, int y) {
  return GetAspectRatio({static_cast<float>(x), static_cast<float>(y)});
}

Vector2 AspectRatio::GetAspectRatio(Vector2 xy) {
  const float ratio = xy.x / xy.y;
  float rounded = ratio;
  int multiple = 1;
  for (; multiple <= kMostMultiples; ++multiple) {
    const float product = ratio * static_cast<float>(multiple);
    // Compares at two decimals. 1080 by 1920 gives 0.5625: times 7 is 3.94, not yet whole, but
    // times 16 is 9, so the result is 9 and 16.
    rounded = static_cast<float>(std::nearbyint(static_cast<double>(product) * 100) / 100);
    if (rounded == std::nearbyint(product)) break;
  }
  return {rounded, static_cast<float>(multiple)};
}
