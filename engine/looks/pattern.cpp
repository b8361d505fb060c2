/*
 * Paints a square grey picture from repeatable chance and keeps it for later calls. Lattice gives
 * chance to cells whose numbers wrap round, so opposite edges fit. Each pixel starts with two
 * layers of soft patches; the other kinds use that light only to bend the place from which they
 * measure the way to scattered points.
 */
#include "engine/looks/pattern.h"

#include <algorithm>
#include <cmath>

#include "engine/looks/shapes.h"
#include "engine/maths/scalar.h"
#include "engine/widgets/drawing/draw_list.h"

REGISTER(Pattern)

namespace {

constexpr int kPixels = 128;
constexpr float kWidthOfThreads = 0.4f;  // of a web, in cells

// Chance that comes round again at the other side of the picture.
class Lattice {
 public:
  Lattice(Vector2 cells, int seed)
      : columns_(std::max(1, towardZero(cells.x))), rows_(std::max(1, towardZero(cells.y))), seed_(seed) {}

  float at(int column, int row, int what = 0) const {
    // The remainder of a negative number is negative, so the size is added and the remainder taken
    // again: with 6 columns, −1 becomes 5.
    const int inside = (row % rows_ + rows_) % rows_ * columns_ + (column % columns_ + columns_) % columns_;
    return scatter(seed_ + what, inside);
  }

  float patches(Vector2 place) const {
    const int column = roundedDown(place.x), row = roundedDown(place.y);
    const float right = smoothStep(0, 1, place.x - static_cast<float>(column)),
                down = smoothStep(0, 1, place.y - static_cast<float>(row));
    return mix(mix(at(column, row), at(column + 1, row), right),
               mix(at(column, row + 1), at(column + 1, row + 1), right), down);
  }

  // The way to the nearest two of the points that lie one in each cell.
  std::pair<float, float> toPoints(Vector2 place) const {
    // More than any way to a point in the nine cells around, which stays below 3.
    float nearest = 9, second = 9;
    const int column = roundedDown(place.x), row = roundedDown(place.y);
    for (int near = 0; near < 9; ++near) {
      const int x = column + near % 3 - 1, y = row + near / 3 - 1;
      const Vector2 point{static_cast<float>(x) + at(x, y, 1), static_cast<float>(y) + at(x, y, 2)};
      const float away = distance(place, point);
      // The second comes first, as it needs the old nearest: with 0.5 and 0.9 known, 0.3 makes
      // them 0.3 and 0.5.
      second = std::min(second, std::max(nearest, away));
      nearest = std::min(nearest, away);
    }
    return {nearest, second};
  }

 private:
  int columns_, rows_, seed_;
};

}  // namespace

std::shared_ptr<DrawTexture> Pattern::picture() {
  // While the picture is kept, later changes to the fields do not show.
  if (pixels) return pixels;
  pixels = std::make_shared<DrawTexture>();
  pixels->width = pixels->height = width = height = kPixels;
  // Twice the cells, asked at twice the place, so both layers repeat at the same edge.
  const Lattice wide(cells, seed), fine(cells * 2, seed + 10);
  for (int pixel = 0; pixel < kPixels * kPixels; ++pixel) {
    const Vector2 part =
        Vector2{static_cast<float>(pixel % kPixels), static_cast<float>(pixel / kPixels)} / static_cast<float>(kPixels);
    const Vector2 place{part.x * cells.x, part.y * cells.y};
    float light = 0.7f * wide.patches(place) + 0.3f * fine.patches(place * 2);
    if (kind != PatternKind::Patches) {
      // A little bent, so that no edge is straight.
      const auto [nearest, second] = wide.toPoints(place + Vector2{light, 1 - light} * 0.5f);
      // Threads run where two points are equally near: ways of 0.5 and 0.6 give 1 - 0.1 / 0.4 =
      // 0.75.
      light = kind == PatternKind::Cells ? 1 - nearest : 1 - (second - nearest) / kWidthOfThreads;
    }
    // Clamped before the power, since a negative number has no real one for a broken exponent.
    const auto grey = static_cast<std::uint8_t>(std::pow(clamp01(light), sharpness) * 255 + 0.5f);
    pixels->pixels.insert(pixels->pixels.end(), {grey, grey, grey, 255});
  }
  return pixels;
}
