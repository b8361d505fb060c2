/*
 * Paints the sprites of the theme by name: plates in nine parts, with light and grain on top, and
 * anything else as a square icon. Drawings are made when they are first needed and put into the
 * atlas, under a key made of their name and size, where later frames find them again. Positions
 * are in units with y upwards, while the drawings run downwards, so the painting code turns one
 * into the other.
 */
#include "engine/widgets/drawing/theme.h"

#include <cmath>

#include "engine/content/asset.h"
#include "engine/content/content.h"
#include "engine/content/content_reader.h"
#include "engine/core/log.h"
#include "engine/widgets/drawing/painter.h"
#include "engine/widgets/drawing/plate_drawing.h"

REGISTER(Plate)
REGISTER(Theme)

namespace {

// Icon sizes go up in these steps, so that a widget that grows smoothly doesn't put a new drawing
// into the atlas for each pixel.
constexpr int kIconSteps = 8;
constexpr int kLargestIcon = 512;
constexpr float kStainScale = 3.3f;

const ContentTable<Theme> theTheme("theme/theme");
const ContentTable<IconBook> commonIcons("theme/icons");
constexpr const char* kIconFolder = "theme/icons/";

// One of the files beside the common icons, in the same form.
struct IconSheet : Asset {
  IconBook book;
};

const ContentFolder iconSheets(kIconFolder, [](const std::string& file, const ContentValue& from) {
  auto sheet = std::make_unique<IconSheet>();
  ContentReader(file).read(sheet->book, from);
  return std::unique_ptr<Referable>(std::move(sheet));
});

IconBook allIcons() {
  IconBook all;
  for (const IconSheet* sheet : loadAssets<IconSheet>(kIconFolder)) all.add(sheet->book);
  all.add(commonIcons());
  return all;
}

// Names of things and sizes in which they were drawn.
Atlas::Key keyOf(std::string_view name, int size) {
  // 46 bits of the name's hash stand above 16 bits for the size. A size must stay below 65536, or
  // it would run into the bits of the name.
  return (std::hash<std::string_view>()(name) & 0x3FFFFFFFFFFF) << 16 | static_cast<Atlas::Key>(size);
}

// One pixel more on each side, as it goes on there, so that no seam shows when it is stretched.
Pixels withEdges(const Pixels& drawing) {
  Pixels wider(drawing.width + 2, drawing.height + 2);
  for (int y = 0; y < wider.height; ++y) {
    for (int x = 0; x < wider.width; ++x) {
      // Wraps around: in a drawing 256 wide, the new column 0 shows column 255, and the new column
      // 257 shows column 0.
      const int column = (x + drawing.width - 1) % drawing.width, row = (y + drawing.height - 1) % drawing.height;
      std::copy_n(drawing.at(column, row), 4, wider.at(x, y));
    }
  }
  return wider;
}

// Lays a square drawing out over an area, again and again, as if it went on beyond all sides. `start` is where one
// begins.
void tile(Painter& painter, const AtlasPicture& drawing, const Area& where, float side, Vector2 start,
          const Colour& colour) {
  const Vector2 extent = drawing.to - drawing.from;
  // The last start at or before the edge: with a side of 100 and a start of 0, an edge at 250
  // gives 200, and one at -30 gives -100.
  const auto firstBefore = [&](float edge, float from) { return from + std::floor((edge - from) / side) * side; };
  for (float low = firstBefore(where.low.y, start.y); low < where.high.y; low += side) {
    for (float left = firstBefore(where.low.x, start.x); left < where.high.x; left += side) {
      const Area part = Area{{left, low}, {left + side, low + side}}.cut(where);
      // Where a square is cut off, its drawing is cut at the same place instead of squeezed. The 1
      // turns y over: a square cut to its lower half shows the drawing from 0.5 to 1.
      const Vector2 from{(part.low.x - left) / side, 1 - (part.high.y - low) / side};
      const Vector2 to{(part.high.x - left) / side, 1 - (part.low.y - low) / side};
      painter.picture(part, drawing.from + extent * from, drawing.from + extent * to, colour);
    }
  }
}

}  // namespace

const Theme& theme() {
  return theTheme();
}

// Gathers the icons at the first call; while `book` holds them, later calls don't load the sheets
// again.
const IconBook& iconBook() {
  static PerRun<std::shared_ptr<const IconBook>> book;
  if (!book) book = std::make_shared<const IconBook>(allIcons());
  return *book;
}

const AtlasPicture& iconPicture(std::string_view name, int pixels) {
  const Atlas::Key key = keyOf(name, pixels);
  const AtlasPicture* drawing = atlas().find(key);
  return drawing ? *drawing : atlas().add(key, iconBook().draw(std::string(name), pixels));
}

// An unknown name is logged and gives a default colour, so painting goes on.
Colour Theme::colour(std::string_view name) const {
  const Colour* found = colours.find(std::string(name));
  if (!found) logError("The theme has no colour {}.", name);
  return found ? *found : Colour();
}

// A plate goes before an icon of the same name. `grain` matters to plates alone, as the place
// where their pattern starts.
void Theme::paint(Painter& painter, const std::string& sprite, const Area& where, const Colour& colour,
                  Vector2 grain) const {
  if (const Plate* plate = plates.find(sprite)) return paintPlate(painter, sprite, *plate, where, colour, grain);

  // Icons are square, in the middle of their room.
  const Vector2 room = where.size();
  const float side = std::min(room.x, room.y);
  const Vector2 corner = where.centre() - Vector2{side, side} / 2;
  // A side of 20 units at a scale of 1.5 takes 30 pixels, which rounds up to 4 steps, or 32
  // pixels. Above the largest size the drawing is stretched.
  const int steps = static_cast<int>(std::ceil(side * painter.scale() / kIconSteps));
  const int pixels = clamp(steps * kIconSteps, kIconSteps, kLargestIcon);
  painter.picture({corner, corner + Vector2{side, side}}, iconPicture(sprite, pixels), colour);
}

// The corners as they were drawn, and the strips between them stretched.
void Theme::paintPlate(Painter& painter, const std::string& name, const Plate& plate, const Area& where,
                       const Colour& colour, Vector2 grain) const {
  const float scale = painter.scale();
  // The scale counts in thousandths, so 1.5 is kept as 1500, and another scale gets its own
  // drawing.
  const Atlas::Key key = keyOf(name, towardZero(scale * 1000));
  const AtlasPicture* drawing = atlas().find(key);
  if (!drawing) drawing = &atlas().add(key, drawPlate(plate, scale));

  // Half the drawing without one of the two middle pixels: 42 pixels at a scale of 2 leave corners
  // of 10 units.
  const float border = static_cast<float>(drawing->width / 2 - 1) / scale;
  const Area whole = where.grown(plate.shadowWidth);
  const Vector2 size = whole.size();
  // On a plate too small for them, the corners shrink to half of it each, so that they never
  // overlap.
  const float side = std::min(border, size.x / 2), end = std::min(border, size.y / 2);
  const float x[4] = {whole.low.x, whole.low.x + side, whole.high.x - side, whole.high.x};
  // From top to bottom, unlike x, to go with the rows of the drawing.
  const float y[4] = {whole.high.y, whole.high.y - end, whole.low.y + end, whole.low.y};
  const Vector2 extent = drawing->to - drawing->from;
  const float pixels = static_cast<float>(drawing->width);
  // The centres of the two middle pixels. Between them only these two are mixed, so nothing of the
  // corners smears into the stretched strips.
  const float before = (pixels / 2 - 0.5f) / pixels, behind = (pixels / 2 + 0.5f) / pixels;
  const float part[4] = {0, before, behind, 1};
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      // Strips without any width or height are left out, as when the corners alone fill the plate.
      if (x[column + 1] <= x[column] || y[row] <= y[row + 1]) continue;
      const Vector2 from = drawing->from + extent * Vector2{part[column], part[row]};
      const Vector2 to = drawing->from + extent * Vector2{part[column + 1], part[row + 1]};
      painter.picture({{x[column], y[row + 1]}, {x[column + 1], y[row]}}, from, to, colour);
    }
  }

  // Light and grain stay one unit clear of the edge. A plate with no room left inside is finished
  // here.
  const Area inner = where.grown(-plate.edgeWidth - 1);
  if (inner.size().x <= 0 || inner.size().y <= 0) return;
  if (plate.light > 0) {
    const float middle = inner.centre().y;
    // White on the upper half, black on the lower and half as strong again: a light of 0.1 gives
    // 0.15 there. Both follow the opacity of the plate.
    painter.area({{inner.low.x, middle}, inner.high}, Colour{1, 1, 1, plate.light * colour.a}, {1, 1, 1, 0});
    painter.area({inner.low, {inner.high.x, middle}}, Colour{0, 0, 0, 0}, {0, 0, 0, plate.light * 1.5f * colour.a});
  }
  if (plate.grainStrength > 0) paintGrain(painter, plate, inner, colour.a, grain);
}

void Theme::paintGrain(Painter& painter, const Plate& plate, const Area& where, float alpha, Vector2 start) const {
  const Colour colour{1, 1, 1, plate.grainStrength * alpha};
  const auto drawing = [&](const char* kind, Pixels (*draw)(std::string_view)) {
    // The size is 0 because these drawings are the same at every scale; the kind keeps stains and
    // grain of one material apart.
    const Atlas::Key key = keyOf(plate.grain + kind, 0);
    const AtlasPicture* found = atlas().find(key);
    // A copy, because its corners are moved below while the atlas must keep the whole drawing.
    AtlasPicture picture = found ? *found : atlas().add(key, withEdges(draw(plate.grain)));
    const Vector2 pixel = (picture.to - picture.from) / static_cast<float>(picture.width);
    // Steps inside the border that `withEdges` added, which is then only touched when pixels are
    // mixed at the rim.
    picture.from += pixel;
    picture.to -= pixel;
    return picture;
  };
  // Dividing by the scale keeps a pixel of grain as large as one on the screen. At a scale of 2
  // the grain repeats after 128 units and the stains after 422.4, so their seams seldom meet.
  tile(painter, drawing(" stains", &drawStains), where, kGrainSize * kStainScale / painter.scale(), start, colour);
  tile(painter, drawing(" grain", &drawGrain), where, kGrainSize / painter.scale(), start, colour);
}
