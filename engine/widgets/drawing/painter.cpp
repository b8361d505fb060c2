/*
 * Turns areas, pictures and letters into triangles at the end of a DrawList. `begin` sets the
 * matrix, scale, opacity and cuts that the later calls read, so it comes before the painting of
 * each widget. Everything passes through `quad`, which fades, rounds and cuts the corners before
 * `polygon` writes them. Letters first get a picture from `drawingOf`, which shares it through the
 * atlas. The matrix counts from the lower left corner of the window, but corners and cuts count
 * from the upper left.
 */
#include "engine/widgets/drawing/painter.h"

#include <algorithm>
#include <cmath>

#include "engine/platform/window.h"

namespace {

// Letters have a drawing for each size up to here; above, every few pixels one that is stretched a little.
constexpr int kExactLetters = 48;
// Larger letters take the nearest multiple of this: 100 pixels become (100 + 4) / 8 * 8 = 104,
// shrunk by 100 / 104.
constexpr int kLetterSteps = 8;
// Beyond this the drawing is only stretched: 300 wanted pixels use 240 and a stretch of 1.25.
constexpr int kLargestLetter = 240;
constexpr int kFineLetters = 36;

std::uint32_t packed(const Colour& colour) {
  auto byte = [](float part) { return static_cast<std::uint32_t>(clamp01(part) * 255 + 0.5f); };
  return byte(colour.r) | byte(colour.g) << 8 | byte(colour.b) << 16 | byte(colour.a) << 24;
}

const AtlasPicture& drawingOf(char32_t letter, FontFace face, int pixels, int quarters, Font::Drawing* metrics) {
  // Where a letter lies around its pen is needed each time, so it is kept beside the atlas.
  static std::unordered_map<Atlas::Key, Font::Drawing> known;
  // Bit 63 is set for every letter and bit 62 for bold; quarters start at bit 48, pixels at bit
  // 32, and the letter fills the rest. Pixels must stay below 65536 to keep out of the quarters.
  const Atlas::Key key = Atlas::Key{1} << 63 | Atlas::Key(face == FontFace::Bold) << 62 |
                         static_cast<Atlas::Key>(quarters) << 48 | static_cast<Atlas::Key>(pixels) << 32 | letter;
  auto found = known.find(key);
  const AtlasPicture* picture = atlas().find(key);
  // Both halves are needed: a letter whose picture is not in the atlas is drawn again even if its
  // metrics are known.
  if (!picture || found == known.end()) {
    Font::Drawing drawing = Font::face(face).draw(letter, pixels, quarters);
    Pixels white(drawing.width, drawing.height);
    // White with the cover as alpha; the key holds no colour, so one picture serves text of every
    // colour.
    for (std::size_t place = 0; place < drawing.cover.size(); ++place) {
      std::fill_n(&white.bytes[place * 4], 3, std::uint8_t{255});
      white.bytes[place * 4 + 3] = drawing.cover[place];
    }
    picture = &atlas().add(key, white);
    drawing.cover.clear();
    found = known.insert_or_assign(key, std::move(drawing)).first;
  }
  *metrics = found->second;
  return *picture;
}

}  // namespace

// The height is read once, so a painter is good only while the window keeps its size.
Painter::Painter(DrawList& list) : list_(list), windowHeight_(windowSize().y) {}

void Painter::begin(const Matrix& toWindow, const Area& seen, float opacity) {
  placement_ = toWindow;
  const Vector3 right = toWindow.direction(kRight), up = toWindow.direction(kUp);
  // The length of one unit to the right, in pixels; it also sizes the letters, whose height is not
  // measured separately.
  scale_ = std::sqrt(right.x * right.x + right.y * right.y);
  // Compared exactly: the slightest turn, or a mirrored axis, switches off the rounding to whole
  // pixels.
  upright_ = right.y == 0 && up.x == 0 && right.x > 0 && up.y > 0;
  opacity_ = opacity;
  cuts_.clear();
  if (seen.high.x >= kEverywhere.high.x) return;
  const float top = windowHeight_ - seen.high.y, bottom = windowHeight_ - seen.low.y;
  // A point is kept where its product with `inwards` reaches `distance`. In a window 600 high, an
  // area from 100 to 300 keeps y >= 300 and -y >= -500, which is 300 to 500 from the top.
  cuts_ = {{{1, 0}, seen.low.x}, {{-1, 0}, -seen.high.x}, {{0, 1}, top}, {{0, -1}, -bottom}};
}

Vector2 Painter::toWindow(Vector2 point) const {
  const Vector3 place = placement_.point({point.x, point.y, 0});
  return {place.x, windowHeight_ - place.y};
}

// Both points pass through the matrix, so the line turns with the widget. The way needs a length
// to have a direction. One that runs right on the screen, (1, 0), gives inwards (0, 1) and keeps
// what lies below.
void Painter::cut(Vector2 point, Vector2 way) {
  const Vector2 from = toWindow(point), to = toWindow(point + way);
  const Vector2 along = (to - from).normalised();
  // To the right of the way, on a screen whose y runs down.
  const Vector2 inwards{-along.y, along.x};
  cuts_.push_back({inwards, dot(inwards, from)});
}

// Takes a count read from `cuts()` earlier. The edges set by `begin` are in that count, so 0 would
// remove them too.
void Painter::endCuts(std::size_t left) {
  cuts_.resize(left);
}

void Painter::area(const Area& where, const std::array<Colour, 4>& corners) {
  // All corners share one place in the atlas, so the picture adds no pattern and the corner
  // colours alone decide.
  const Vector2 white = atlas().white();
  quad({{{toWindow({where.low.x, where.high.y}), white, corners[0]},
         {toWindow(where.high), white, corners[1]},
         {toWindow({where.high.x, where.low.y}), white, corners[2]},
         {toWindow(where.low), white, corners[3]}}});
}

void Painter::picture(const Area& where, Vector2 from, Vector2 to, const Colour& colour) {
  quad({{{toWindow({where.low.x, where.high.y}), from, colour},
         {toWindow(where.high), {to.x, from.y}, colour},
         {toWindow({where.high.x, where.low.y}), to, colour},
         {toWindow(where.low), {from.x, to.y}, colour}}});
}

void Painter::text(const TextBlock& block, const TextBlock::TextLine& line, Vector2 corner, const Colour& colour) {
  for (std::size_t place = line.first; place < line.first + line.count; ++place) {
    const auto& letter = block.letters()[place];
    // Each letter carries its own pen, so skipping blanks moves nothing.
    if (letter.letter > ' ') this->letter(letter, corner, colour);
  }
}

void Painter::letter(const TextBlock::Letter& letter, Vector2 corner, const Colour& colour) {
  const float wanted = letter.size * scale_;
  // Also keeps a scale of zero away from the division below.
  if (wanted < 1) return;
  int pixels = std::min(kLargestLetter, towardZero(wanted + 0.5f));
  if (pixels > kExactLetters) pixels = (pixels + kLetterSteps / 2) / kLetterSteps * kLetterSteps;
  const float stretch = pixels > kExactLetters ? wanted / static_cast<float>(pixels) : 1;

  // The pen stands on a whole pixel above the base line, so that the letter looks as it was drawn. Along the line small
  // letters go by quarters: otherwise their distances would be uneven.
  const Vector2 exact = toWindow(corner + letter.pen);
  const bool fine = upright_ && pixels <= kFineLetters;
  const float step = fine ? 4 : 1;
  // 10.3 becomes 10.25, a pen at 10 with one quarter; 10.9 becomes 11 with none. Without `fine`
  // the quarters are always 0.
  const float right = std::floor(exact.x * step + 0.5f) / step;
  const Vector2 pen{std::floor(right), std::round(exact.y)};
  const int quarters = towardZero((right - pen.x) * 4);

  Font::Drawing metrics;
  const AtlasPicture& drawing = drawingOf(letter.letter, letter.face, pixels, quarters, &metrics);
  if (metrics.width == 0) return;
  const Colour shown = colour * letter.colour;
  // Units for each drawn pixel: `picture` applies the matrix again, so the scale must be taken out
  // first.
  const float unit = stretch / scale_;
  if (!upright_) {
    const Vector2 start = corner + letter.pen;
    const Vector2 high{start.x + static_cast<float>(metrics.left) * unit,
                       start.y + static_cast<float>(metrics.top) * unit};
    const Vector2 extent{static_cast<float>(metrics.width) * unit, static_cast<float>(metrics.height) * unit};
    picture({{high.x, high.y - extent.y}, {high.x + extent.x, high.y}}, drawing, shown);
    return;
  }
  // Here y runs down, so the top is subtracted; the tilted branch above still counts upwards and
  // adds it.
  const Vector2 low{pen.x + static_cast<float>(metrics.left) * stretch,
                    pen.y - static_cast<float>(metrics.top) * stretch};
  const Vector2 high = low + Vector2{static_cast<float>(metrics.width), static_cast<float>(metrics.height)} * stretch;
  quad({{{low, drawing.from, shown},
         {{high.x, low.y}, {drawing.to.x, drawing.from.y}, shown},
         {high, drawing.to, shown},
         {{low.x, high.y}, {drawing.from.x, drawing.to.y}, shown}}});
}

void Painter::quad(std::array<Corner, 4> corners) {
  bool whole = true;
  for (Corner& corner : corners) {
    corner.colour.a *= opacity_;
    // Rounded before the cuts are tested, so the test sees the corners that are drawn.
    if (upright_) corner.place = {std::round(corner.place.x), std::round(corner.place.y)};
    for (const Cut& cut : cuts_) whole = whole && dot(cut.inwards, corner.place) >= cut.distance;
  }
  if (whole) return polygon(corners);
  std::vector<Corner> left(corners.begin(), corners.end());
  // Each cut trims what the one before left. A convex shape stays convex, as the fan in `polygon`
  // needs.
  for (const Cut& cut : cuts_) left = cutOff(left, cut);
  polygon(left);
}

// Walks around the edge and leaves out what lies beyond the cut.
std::vector<Painter::Corner> Painter::cutOff(const std::vector<Corner>& corners, const Cut& cut) const {
  std::vector<Corner> left;
  for (std::size_t place = 0; place < corners.size(); ++place) {
    const Corner& here = corners[place];
    const Corner& next = corners[(place + 1) % corners.size()];
    const float inside = dot(cut.inwards, here.place) - cut.distance;
    const float nextInside = dot(cut.inwards, next.place) - cut.distance;
    if (inside >= 0) left.push_back(here);
    if ((inside >= 0) == (nextInside >= 0)) continue;
    // The share of the way at which the edge crosses the line: 3 inside and 1 beyond give 3 / (3 +
    // 1) = 0.75. The two sides differ here, so the divisor is not zero.
    const float part = inside / (inside - nextInside);
    left.push_back({lerp(here.place, next.place, part), lerp(here.picture, next.picture, part),
                    lerp(here.colour, next.colour, part)});
  }
  return left;
}

void Painter::polygon(std::span<const Corner> corners) {
  if (corners.size() < 3) return;
  // Indices count from the start of the whole list, so this is read before the corners are added.
  const auto first = static_cast<std::uint32_t>(list_.vertices.size());
  for (const Corner& corner : corners)
    list_.vertices.push_back(
        {corner.place.x, corner.place.y, corner.picture.x, corner.picture.y, packed(corner.colour)});
  // A fan around the first corner: five corners give 0 1 2, 0 2 3 and 0 3 4.
  for (std::uint32_t place = 2; place < corners.size(); ++place)
    list_.indices.insert(list_.indices.end(), {first, first + place - 1, first + place});
}
