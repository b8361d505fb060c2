/*
 * Paints named sprites, either as plates with stretched edges or as square icons, and looks up the
 * colours of the theme. Theme::paint tries the plates first and falls back to an icon. Drawings
 * are made on first use for the pixel size that the painter's scale asks for, then kept in the
 * shared atlas under a key of name and size. A plate is painted in layers: the edge pieces, then
 * light and shade, then grain on top.
 */
#include "engine/widgets/theme.h"

#include <cmath>

#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/widgets/painter.h"
#include "engine/widgets/plate_drawing.h"

REGISTER(Plate)
REGISTER(Theme)

namespace {

constexpr int kIconSteps = 8;
constexpr int kLargestIcon = 512;

const ContentTable<Theme> theTheme("theme/theme");
const ContentTable<IconBook> theIcons("theme/icons");

// Names of things and sizes in which they were drawn.
Atlas::Key keyOf(std::string_view name, int size) {
  // The hash keeps 46 bits and moves up by 16, which leaves the low 16 bits to the size. A size
  // must therefore stay below 65536, or it would run into the hash.
  return (std::hash<std::string_view>()(name) & 0x3FFFFFFFFFFF) << 16 | static_cast<Atlas::Key>(size);
}

}  // namespace

const Theme& theme() {
  return theTheme();
}

const IconBook& iconBook() {
  return theIcons();
}

const AtlasPicture& iconPicture(std::string_view name, int pixels) {
  const Atlas::Key key = keyOf(name, pixels);
  const AtlasPicture* drawing = atlas().find(key);
  return drawing ? *drawing : atlas().add(key, iconBook().draw(std::string(name), pixels));
}

Colour Theme::colour(std::string_view name) const {
  const Colour* found = colours.find(std::string(name));
  // An unknown name is logged and yields a default Colour, so painting goes on.
  if (!found) logError("The theme has no colour {}.", name);
  return found ? *found : Colour();
}

void Theme::paint(Painter& painter, const std::string& sprite, const Area& where, const Colour& colour) const {
  if (const Plate* plate = plates.find(sprite)) return paintPlate(painter, sprite, *plate, where, colour);

  // Icons are square, in the middle of their room.
  const Vector2 room = where.size();
  const float side = std::min(room.x, room.y);
  const Vector2 corner = where.centre() - Vector2{side, side} / 2;
  // Rounded up to steps of 8 pixels, so that slightly different sizes share one drawing: 30 units
  // at scale 1.5 are 45 pixels, 6 steps, drawn at 48. The clamp keeps it between 8 and 512.
  const int steps = static_cast<int>(std::ceil(side * painter.scale() / kIconSteps));
  const int pixels = clamp(steps * kIconSteps, kIconSteps, kLargestIcon);
  painter.picture({corner, corner + Vector2{side, side}}, iconPicture(sprite, pixels), colour);
}

// The corners as they were drawn, and the strips between them stretched.
void Theme::paintPlate(Painter& painter, const std::string& name, const Plate& plate, const Area& where,
                       const Colour& colour) const {
  const float scale = painter.scale();
  // The scale in thousandths is the size in the key, so 1.5 is filed under 1500 and a new scale
  // gets its own drawing.
  const Atlas::Key key = keyOf(name, towardZero(scale * 1000));
  const AtlasPicture* drawing = atlas().find(key);
  if (!drawing) drawing = &atlas().add(key, drawPlate(plate, scale));

  // Half the drawing less one of its two middle pixels is a corner: 42 pixels wide at scale 2
  // makes 20 pixels, or 10 units.
  const float border = static_cast<float>(drawing->width / 2 - 1) / scale;
  const Area whole = where.grown(plate.shadowWidth);
  const Vector2 size = whole.size();
  // In a narrow area the corners shrink to half of it instead of overlapping. The middle strip is
  // then empty and is skipped in the loop.
  const float side = std::min(border, size.x / 2), end = std::min(border, size.y / 2);
  const float x[4] = {whole.low.x, whole.low.x + side, whole.high.x - side, whole.high.x};
  // Runs from the top down, so that row 0 takes the start of the drawing.
  const float y[4] = {whole.high.y, whole.high.y - end, whole.low.y + end, whole.low.y};
  const Vector2 extent = drawing->to - drawing->from;
  const float pixels = static_cast<float>(drawing->width);
  // The centres of the two middle pixels: of 42 pixels, 20.5 / 42 and 21.5 / 42. The strips are
  // stretched from what lies between them.
  const float before = (pixels / 2 - 0.5f) / pixels, behind = (pixels / 2 + 0.5f) / pixels;
  const float part[4] = {0, before, behind, 1};
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      if (x[column + 1] <= x[column] || y[row] <= y[row + 1]) continue;
      const Vector2 from = drawing->from + extent * Vector2{part[column], part[row]};
      const Vector2 to = drawing->from + extent * Vector2{part[column + 1], part[row + 1]};
      painter.picture({{x[column], y[row + 1]}, {x[column + 1], y[row]}}, from, to, colour);
    }
  }

  const Area inner = where.grown(-plate.edgeWidth - 1);
  if (inner.size().x <= 0 || inner.size().y <= 0) return;
  if (plate.light > 0) {
    const float middle = inner.centre().y;
    // White over the upper half and black, half as strong again, over the lower one, both blending
    // into clear. The plate's own alpha scales them, so they fade along with it.
    painter.area({{inner.low.x, middle}, inner.high}, Colour{1, 1, 1, plate.light * colour.a}, {1, 1, 1, 0});
    painter.area({inner.low, {inner.high.x, middle}}, Colour{0, 0, 0, 0}, {0, 0, 0, plate.light * 1.5f * colour.a});
  }
  if (plate.grainStrength > 0) paintGrain(painter, plate, inner, colour.a);
}

void Theme::paintGrain(Painter& painter, const Plate& plate, const Area& where, float alpha) const {
  // Size 0 serves for all scales, because a tile always covers 256 pixels: at scale 2 it is 128
  // units wide.
  const Atlas::Key key = keyOf(plate.grain + " grain", 0);
  const AtlasPicture* found = atlas().find(key);
  const AtlasPicture drawing = found ? *found : atlas().add(key, drawGrain(plate.grain));
  const float tile = kGrainSize / painter.scale();
  const Vector2 extent = drawing.to - drawing.from;
  const Colour colour{1, 1, 1, plate.grainStrength * alpha};
  for (float top = where.high.y; top > where.low.y; top -= tile) {
    for (float left = where.low.x; left < where.high.x; left += tile) {
      // The last tile of a row or column is cut, not squeezed: 300 units in tiles of 128 end with
      // 44, painted from 44 / 128 of the drawing.
      const Vector2 size{std::min(tile, where.high.x - left), std::min(tile, top - where.low.y)};
      painter.picture({{left, top - size.y}, {left + size.x, top}}, drawing.from, drawing.from + extent * size / tile,
                      colour);
    }
  }
}
