/*
 * Computes the pictures for plates: the plate with its decoration, and the grain and stains, which
 * repeat without a seam. `PlateDrawing` measures each pixel's distance to the outline and lays
 * shadow, edge, fill, shine, hollow and rivet over one another in that order. `edgeOf` decides how
 * much border this needs. Grain and stains mix several layers of `Noise` into faint light and
 * dark; their seeds are fixed, so a kind looks the same each time.
 */
#include "engine/widgets/drawing/plate_drawing.h"

#include <algorithm>
#include <cmath>

#include "engine/maths/random.h"
#include "engine/widgets/drawing/theme.h"

namespace {

// These lengths are in the plate's own measure and are multiplied by the scale when drawn.
constexpr float kShineWidth = 2;
constexpr float kHollowWidth = 12;
constexpr float kRivetRadius = 4;
constexpr float kRivetInset = 14;
// Pixels between the two borders, whatever the scale.
constexpr int kMiddle = 2;
constexpr int kScratches = 40;
constexpr Colour kBright{1, 0.95f, 0.85f, 1};
constexpr Colour kDark{0, 0, 0, 1};
constexpr Colour kRust{0.48f, 0.26f, 0.12f, 1};

// The distance to the edge of a plate around the middle, negative inside.
float distanceToEdge(Vector2 point, Vector2 half, float corner, bool cut) {
  const Vector2 over{std::abs(point.x) - half.x, std::abs(point.y) - half.y};
  // The last term is the slanted side; 0.70711, one over the root of two, turns the sum into a
  // distance. With half 10 and corner 4, (10, 6) gives 0, where the cut begins, and (10, 10) gives
  // 2.83 outside.
  if (cut) return std::max({over.x, over.y, (over.x + over.y + corner) * 0.70711f});
  // Rounded corners: the distance to a plate made smaller by `corner`, less `corner`. For the same
  // plate, (10, 10) gives 5.66 - 4 = 1.66 and the middle gives -10.
  const Vector2 inner{over.x + corner, over.y + corner};
  const Vector2 outside{std::max(inner.x, 0.0f), std::max(inner.y, 0.0f)};
  return outside.length() + std::min(std::max(inner.x, inner.y), 0.0f) - corner;
}

class PlateDrawing {
 public:
  PlateDrawing(const Plate& plate, float scale)
      : plate_(plate),
        scale_(scale),
        border_(static_cast<int>(std::ceil(edgeOf(plate) * scale))),
        pixels_(border_ * 2 + kMiddle, border_ * 2 + kMiddle) {}

  // Can be called once, because it moves the pixels out.
  Pixels draw() {
    const float middle = static_cast<float>(pixels_.width) / 2;
    // The outline stands back by the shadow's width, so that the shadow has room. Border 10 and
    // shadow 3 give a picture 22 wide, middle 11 and half 8.
    const float half = middle - plate_.shadowWidth * scale_;
    for (int y = 0; y < pixels_.height; ++y) {
      for (int x = 0; x < pixels_.width; ++x) {
        const Vector2 place{static_cast<float>(x) + 0.5f - middle, static_cast<float>(y) + 0.5f - middle};
        drawPixel(pixels_.at(x, y), place, {half, half});
      }
    }
    return std::move(pixels_);
  }

 private:
  // Places count in pixels from the middle, downwards.
  void drawPixel(std::uint8_t* pixel, Vector2 place, Vector2 half) const {
    const float corner = plate_.corner * scale_, edge = plate_.edgeWidth * scale_;
    const float distance = distanceToEdge(place, half, corner, plate_.cutCorners);
    if (plate_.shadowWidth > 0) {
      const float width = plate_.shadowWidth * scale_;
      // The shadow lies 0.3 of its width lower, and its corners are round even where the plate's
      // are cut.
      const float depth = distanceToEdge({place.x, place.y - width * 0.3f}, half, corner, false);
      const float part = clamp01(1 - depth / width);
      blend(pixel, plate_.shadow, part * part);
    }
    // A pixel centred on the outline gets half the edge colour, which smooths the outline over one
    // pixel.
    blend(pixel, plate_.edge, 0.5f - distance);
    // Colours are mixed in whole pixels, so the plate replaces the edge instead of covering it.
    const float inside = clamp01(0.5f - distance - edge);
    if (inside > 0) replace(pixel, plate_.fill, inside);

    const float below = place.y + half.y - edge, beside = half.x - std::abs(place.x) - edge;
    // A band just inside the edge: at scale 1 it is full from 0 to 2 pixels past the edge and gone
    // at 3.
    const float shine = clamp01(kShineWidth * scale_ - std::abs(-distance - edge - kShineWidth * scale_ / 2));
    // Keeps the shine to the top and its corners; further down the sides `below` outgrows
    // `beside`.
    if (plate_.shine.a > 0 && below < half.y * 0.9f && below <= beside + corner)
      blend(pixel, plate_.shine, shine * inside);
    if (plate_.hollow.a > 0) {
      // Deep at the top and half as wide at the sides, with none at the bottom: at scale 1, 6
      // pixels below the top or 3 beside a side both give 0.5, squared to 0.25.
      const float depth = clamp01(1 - std::min(below, beside * 2) / (kHollowWidth * scale_));
      blend(pixel, plate_.hollow, depth * depth * inside);
    }
    if (plate_.rivets.a > 0) drawRivet(pixel, place, half);
  }

  // Mixes alpha as well, so a translucent fill stays translucent where the edge was laid before.
  static void replace(std::uint8_t* pixel, const Colour& colour, float part) {
    const float parts[4] = {colour.r, colour.g, colour.b, colour.a};
    for (int place = 0; place < 4; ++place) {
      const float old = static_cast<float>(pixel[place]) / 255;
      pixel[place] = static_cast<std::uint8_t>(clamp01(mix(old, parts[place], part)) * 255 + 0.5f);
    }
  }

  void drawRivet(std::uint8_t* pixel, Vector2 place, Vector2 half) const {
    const float inset = kRivetInset * scale_, radius = kRivetRadius * scale_;
    // The signs of the place choose the rivet of the pixel's own quarter, so one computation
    // serves all four.
    const Vector2 middle{std::copysign(half.x - inset, place.x), std::copysign(half.y - inset, place.y)};
    const Vector2 off = place - middle;
    blend(pixel, {0, 0, 0, 0.5f}, clamp01(radius + 1.5f - (off - Vector2{0, radius * 0.3f}).length()));
    // Brighter to the upper left, darker to the lower right, 0.75 in the middle. The lower limit
    // on the radius keeps tiny rivets from extreme values.
    const float light = 0.75f - 0.45f * (off.x + off.y) / std::max(radius, 1.0f);
    blend(pixel, (plate_.rivets * light).withAlpha(1), clamp01(radius + 0.5f - off.length()));
  }

  const Plate& plate_;
  float scale_;
  // Must stay declared before `pixels_`, whose size is computed from it.
  int border_;
  Pixels pixels_;
};

// Smooth noise that repeats after `cells`, from 0 to 1.
class Noise {
 public:
  Noise(int columns, int rows, unsigned seed) : columns_(columns), rows_(rows), values_(columns * rows) {
    Random random(seed);
    for (float& value : values_) value = random.part();
  }

  // Takes x and y from 0 up to 1, never negative, since the remainders index the values.
  float at(float x, float y) const {
    const float column = x * static_cast<float>(columns_), row = y * static_cast<float>(rows_);
    const int left = towardZero(column), top = towardZero(row);
    // The remainder joins the last cell to the first: with 4 columns, x = 0.9 lies in column 3 and
    // blends towards column 0.
    auto value = [&](int dx, int dy) { return values_[(top + dy) % rows_ * columns_ + (left + dx) % columns_]; };
    const float right = smoothStep(0, 1, column - static_cast<float>(left));
    const float down = smoothStep(0, 1, row - static_cast<float>(top));
    return mix(mix(value(0, 0), value(1, 0), right), mix(value(0, 1), value(1, 1), right), down);
  }

 private:
  int columns_;
  int rows_;
  std::vector<float> values_;
};

// The generator is shared by reference; a copy would make every scratch the same.
void scratch(Pixels& grain, Random& random) {
  const float length = random.between(10, 70), angle = random.between(-0.6f, 0.6f);
  const bool light = random.part() < 0.6f;
  const Colour colour = light ? Colour{1, 1, 1, 0.1f} : Colour{0, 0, 0, 0.16f};
  float x = random.between(0, kGrainSize - 1), y = random.between(0, kGrainSize - 1);
  for (float way = 0; way < length; ++way) {
    x += std::cos(angle);
    y += std::sin(angle);
    // y can drop below zero, and a negative remainder would miss the picture. Adding one size is
    // enough while it exceeds the steepest rise, about 40 pixels.
    const int column = (towardZero(x) + kGrainSize) % kGrainSize, row = (towardZero(y) + kGrainSize) % kGrainSize;
    // Fades in and out: nothing at the start, full strength halfway.
    blend(grain.at(column, row), colour, std::sin(way / length * kPi));
  }
}

}  // namespace

float edgeOf(const Plate& plate) {
  const float decoration = std::max(plate.hollow.a > 0 ? kHollowWidth : 0, plate.rivets.a > 0 ? kRivetInset * 2 : 0);
  // Corner and decoration overlap, so the largest counts; the shadow lies outside and is added.
  // Corner 6, edge 2, rivets and shadow 4 give 2 + 28 + 4 = 34.
  return std::max({plate.corner, plate.edgeWidth + kShineWidth, plate.edgeWidth + decoration}) + plate.shadowWidth;
}

Pixels drawPlate(const Plate& plate, float scale) {
  return PlateDrawing(plate, scale).draw();
}

Pixels drawGrain(std::string_view kind) {
  const bool metal = kind == "metal";
  // For metal, few columns and many rows stretch the noise into lines that run across; any other
  // kind gets an even grain.
  const Noise lines(metal ? 8 : 100, metal ? 170 : 100, 3), specks(90, 90, 2);
  Pixels grain(kGrainSize, kGrainSize);
  for (int y = 0; y < kGrainSize; ++y) {
    for (int x = 0; x < kGrainSize; ++x) {
      const float u = static_cast<float>(x) / kGrainSize, v = static_cast<float>(y) / kGrainSize;
      // Centred on zero, so the sign picks light or dark; at most 0.14, which the next line lowers
      // to a cover of 0.084.
      const float tone = (lines.at(u, v) - 0.5f) * 0.2f + (specks.at(u, v) - 0.5f) * 0.08f;
      blend(grain.at(x, y), tone > 0 ? kBright : kDark, std::abs(tone) * 0.6f);
    }
  }
  Random random(7);
  for (int count = 0; metal && count < kScratches; ++count) scratch(grain, random);
  return grain;
}

Pixels drawStains(std::string_view kind) {
  const bool metal = kind == "metal";
  // From broad to fine; separate seeds keep the layers from resembling each other.
  const Noise clouds(4, 4, 11), patches(9, 9, 12), flecks(31, 31, 13), crumbs(80, 80, 14);
  Pixels stains(kGrainSize, kGrainSize);
  for (int y = 0; y < kGrainSize; ++y) {
    for (int x = 0; x < kGrainSize; ++x) {
      const float u = static_cast<float>(x) / kGrainSize, v = static_cast<float>(y) / kGrainSize;
      // The weights add up to 1, so the mixture stays between 0 and 1.
      const float cloud = clouds.at(u, v) * 0.5f + patches.at(u, v) * 0.3f + flecks.at(u, v) * 0.2f;
      // Dark where the plate has aged, light where it is worn bare.
      const float tone = (cloud - 0.5f) * 0.5f;
      blend(stains.at(x, y), tone > 0 ? kBright : kDark, std::abs(tone) * 0.6f);
      const float rough = patches.at(u, v) * 0.45f + flecks.at(u, v) * 0.35f + crumbs.at(u, v) * 0.2f;
      // Rust begins at 0.6 and is full from about 0.74: 0.7 gives 0.7, laid on at 0.28. Other
      // kinds get none.
      const float rust = metal ? clamp01((rough - 0.6f) * 7) : 0;
      blend(stains.at(x, y), kRust, rust * 0.4f);
    }
  }
  return stains;
}
