/*
 * Turns path texts into contours of short straight pieces, and contours into masks that hold a
 * byte of cover for each pixel. PathReader eats the text from the front and appends to its list of
 * contours, with curves already cut up, so the later steps only ever see points. A stencil is
 * first made as large as its shape needs; then FreeType fills it, or `addLine` stamps it piece by
 * piece for a stroke. Blurring works on a wider copy and leaves the stencil it came from as it
 * was.
 */
#include "engine/widgets/drawing/stencil.h"

#include <ft2build.h>

#include <charconv>
#include <cmath>
#include FT_OUTLINE_H

#include "engine/core/log.h"
#include "engine/maths/scalar.h"

namespace {

constexpr int kPiecesOfCurve = 12;
constexpr int kPiecesOfEllipse = 36;
constexpr float kLongestPiece = 4;  // straight lines are cut up too, so that they bend with a drawing
// The part of the full radius that is left at both ends of a brush stroke.
constexpr float kTipOfBrush = 0.18f;
constexpr float kFreeTypeUnits = 64;  // in a pixel

// Loaded by the first call and kept for all later ones.
FT_Library rasteriser() {
  static FT_Library loaded = [] {
    FT_Library made = nullptr;
    FT_Init_FreeType(&made);
    return made;
  }();
  return loaded;
}

// Keeps only a view of the text, which has to outlive the reader.
class PathReader {
 public:
  explicit PathReader(std::string_view text) : text_(text) {}

  // Moves the contours out, so a reader is good for one reading. After a faulty command the
  // contours up to there are still returned.
  Contours read() {
    while (readCommand()) {
    }
    return std::move(contours_);
  }

 private:
  bool hasNumber() {
    while (!text_.empty() && (text_.front() == ' ' || text_.front() == ',')) text_.remove_prefix(1);
    return !text_.empty() && (std::isdigit(text_.front()) || text_.front() == '-' || text_.front() == '.');
  }

  // Gives 0 and takes nothing when no number follows. At least one character goes otherwise,
  // because a lone "-" can't be parsed and would be met again and again without end.
  float number() {
    float value = 0;
    if (!hasNumber()) return value;
    const char* end = std::from_chars(text_.data(), text_.data() + text_.size(), value).ptr;
    text_.remove_prefix(std::max<std::size_t>(1, end - text_.data()));
    return value;
  }

  // The braces matter: they fix the order from left to right, so that x is read before y.
  Vector2 point() { return {number(), number()}; }

  bool readCommand() {
    // A number where a letter could stand repeats the last command, so "L 4 0 4 4" draws two
    // lines.
    if (!hasNumber()) {
      if (text_.empty()) return false;
      command_ = text_.front();
      text_.remove_prefix(1);
    }
    const bool goesOn = std::string_view("LQCZ").find(command_) != std::string_view::npos;
    if (command_ == 'M') {
      contours_.push_back({{point()}});
      // Further points after a move are lines: "M 0 0 8 0 8 8" is one contour with two sides.
      command_ = 'L';
    } else if (command_ == 'O') {
      ellipse();
    } else if (command_ == 'R') {
      rectangle();
    } else if (!goesOn || contours_.empty()) {
      // Reached by unknown letters, and by commands that need a contour to go on from when there
      // is none yet.
      logError("A path can't go on with the command {}.", command_);
      return false;
    } else if (command_ == 'Z') {
      close();
      // Closing takes no numbers, so one that follows directly must not repeat it; it ends the
      // reading with an error.
      command_ = '?';
    } else {
      command_ == 'L' ? lineTo(point()) : curve(command_ == 'C');
    }
    return true;
  }

  // A line of 10 becomes 3 pieces, as 2.5 is rounded up. A line to the same point adds nothing.
  // `to` and `from` are copies because adding points may move the vector's memory.
  void lineTo(Vector2 to) {
    std::vector<Vector2>& points = contours_.back().points;
    const Vector2 from = points.back();
    const float pieces = std::ceil(distance(from, to) / kLongestPiece);
    for (float piece = 1; piece <= pieces; ++piece) points.push_back(lerp(from, to, piece / pieces));
  }

  void close() {
    lineTo(contours_.back().points.front());
    contours_.back().isClosed = true;
  }

  // Mixes along the handles step by step. A curve with one handle needs two rounds: halfway it
  // lies at a quarter of the start, half of the handle and a quarter of the end. A second handle
  // takes one round more.
  void curve(bool hasTwoHandles) {
    std::vector<Vector2>& points = contours_.back().points;
    // The order of these declarations is the order of the points in the text.
    const Vector2 from = points.back(), first = point(), second = hasTwoHandles ? point() : first, to = point();
    for (int piece = 1; piece <= kPiecesOfCurve; ++piece) {
      const float part = static_cast<float>(piece) / kPiecesOfCurve;
      const Vector2 early = lerp(from, first, part), middle = lerp(first, second, part), late = lerp(second, to, part);
      points.push_back(hasTwoHandles ? lerp(lerp(early, middle, part), lerp(middle, late, part), part)
                                     : lerp(early, late, part));
    }
  }

  void ellipse() {
    const Vector2 centre = point();
    // With a single radius it is a circle. Any number that follows is taken for the second radius,
    // so another circle after it needs its own letter.
    const float across = number(), down = hasNumber() ? number() : across;
    Contour& contour = contours_.emplace_back(Contour{{}, true});
    // The last step comes back to the first point, so that a stroke has no gap there.
    for (int piece = 0; piece <= kPiecesOfEllipse; ++piece) {
      const float angle = 2 * kPi * static_cast<float>(piece) / kPiecesOfEllipse;
      contour.points.push_back(centre + Vector2{across * std::cos(angle), down * std::sin(angle)});
    }
  }

  void rectangle() {
    const Vector2 corner = point(), size = point();
    contours_.push_back({{corner}});
    // The steps are offsets from the corner: right, diagonally across, then down. `close` adds the
    // fourth side.
    for (const Vector2 next : {Vector2{size.x, 0}, size, Vector2{0, size.y}}) lineTo(corner + next);
    close();
  }

  std::string_view text_;
  char command_ = '?';
  Contours contours_;
};

float lengthOf(const Contour& line) {
  float length = 0;
  for (std::size_t place = 1; place < line.points.size(); ++place)
    length += distance(line.points[place - 1], line.points[place]);
  return length;
}

// Rounds down below zero too: -0.5 lies in pixel -1, while a plain cast would give 0.
int pixelOf(float place) {
  return static_cast<int>(std::floor(place));
}

}  // namespace

Contours contoursOf(std::string_view path) {
  return PathReader(path).read();
}

Stencil::Stencil(GridPoint low, GridPoint size)
    : low_(low), size_(size), cover_(static_cast<std::size_t>(size.x) * size.y) {}

// Each contour needs at least one point. The 1 takes in the last pixel: from 2.3 to 5.6 without
// margin, the stencil begins at 2 and is 4 wide. An empty shape gives an empty stencil.
Stencil Stencil::around(const Contours& shape, float margin) {
  if (shape.empty()) return {};
  Vector2 low = shape.front().points.front(), high = low;
  for (const Contour& contour : shape) {
    for (const Vector2 point : contour.points) {
      low = {std::min(low.x, point.x), std::min(low.y, point.y)};
      high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
  }
  const GridPoint first{pixelOf(low.x - margin), pixelOf(low.y - margin)};
  return {first, GridPoint{pixelOf(high.x + margin) + 1, pixelOf(high.y + margin) + 1} - first};
}

Stencil Stencil::filled(const Contours& shape) {
  Stencil stencil = around(shape, 0);
  // FreeType counts upwards from the lower left corner.
  const Vector2 corner{static_cast<float>(stencil.low_.x), static_cast<float>(stencil.low_.y + stencil.size_.y)};
  std::vector<FT_Vector> points;
  std::vector<short> ends;
  for (const Contour& contour : shape) {
    for (const Vector2 point : contour.points) {
      // In a stencil that begins at 0 and is 10 high, a y of 3 becomes -448 and, turned over, 448:
      // 7 pixels above the lower edge.
      const Vector2 place = (point - corner) * kFreeTypeUnits;
      points.push_back({static_cast<FT_Pos>(place.x), static_cast<FT_Pos>(-place.y)});
    }
    // FreeType wants the last point of each contour. Its indices are shorts, so a shape may have
    // 32767 points at most.
    ends.push_back(static_cast<short>(points.size() - 1));
  }
  // The curves are cut up already, so every point lies on the outline itself.
  std::vector<char> tags(points.size(), FT_CURVE_TAG_ON);
  // Without the even-odd flag, the direction of the contours counts: one inside another cuts a
  // hole only if it runs the other way round.
  FT_Outline outline{static_cast<short>(ends.size()),
                     static_cast<short>(points.size()),
                     points.data(),
                     tags.data(),
                     ends.data(),
                     FT_OUTLINE_NONE};

  FT_Bitmap bitmap{};
  bitmap.rows = stencil.size_.y;
  // A positive pitch means that the top row comes first in memory, as the stencil keeps it.
  bitmap.width = bitmap.pitch = stencil.size_.x;
  bitmap.buffer = stencil.cover_.data();
  bitmap.num_grays = 256;
  bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
  FT_Outline_Get_Bitmap(rasteriser(), &outline, &bitmap);
  return stencil;
}

Stencil Stencil::stroked(const Contours& shape, float width, Nib nib) {
  // `addLine` writes without checking bounds and reaches half a pixel beyond the radius, so this
  // margin has to stay larger than that.
  Stencil stencil = around(shape, width / 2 + 1);
  for (const Contour& line : shape) {
    const float length = lengthOf(line);
    const auto radiusAt = [&](float gone) {
      if (nib == Nib::Pen || line.isClosed || length == 0) return width / 2;
      // With a width of 10 the radius grows from 0.9 at the start to 5 in the middle and shrinks
      // again. At the very end, rounding can make the sine slightly negative, which the square
      // root must not see.
      return width / 2 * mix(kTipOfBrush, 1.0f, std::sqrt(std::max(0.0f, std::sin(kPi * gone / length))));
    };
    float gone = 0;
    Vector2 from = line.points.front();
    // The first point is joined to itself, so a contour of a single point still leaves a dot.
    for (const Vector2 to : line.points) {
      const float step = distance(from, to);
      stencil.addLine(from, to, radiusAt(gone), radiusAt(gone + step));
      gone += step;
      from = to;
    }
  }
  return stencil;
}

void Stencil::addLine(Vector2 from, Vector2 to, float radiusFrom, float radiusTo) {
  const float reach = std::max(radiusFrom, radiusTo) + 0.5f;
  const Vector2 way = to - from;
  // For a piece without length this is 0, which avoids a division by zero and makes the piece a
  // round dot.
  const float perSquare = way.squaredLength() > 0 ? 1 / way.squaredLength() : 0;
  for (int y = pixelOf(std::min(from.y, to.y) - reach); y <= pixelOf(std::max(from.y, to.y) + reach); ++y) {
    for (int x = pixelOf(std::min(from.x, to.x) - reach); x <= pixelOf(std::max(from.x, to.x) + reach); ++x) {
      const Vector2 middle = Vector2{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f} - from;
      const float part = clamp01(dot(middle, way) * perSquare);
      // The distance to the nearest point of the piece, taken from the radius there. A centre
      // right on the rim gets half cover; half a pixel further in it is full.
      const float inside = mix(radiusFrom, radiusTo, part) - distance(middle, way * part);
      std::uint8_t& cover = cover_[(y - low_.y) * size_.x + x - low_.x];
      // The larger cover wins instead of the sum, so the joints where pieces overlap don't grow
      // darker.
      cover = std::max(cover, static_cast<std::uint8_t>(clamp01(inside + 0.5f) * 255));
    }
  }
}

// Two even blurs in each direction come close to a round one.
Stencil Stencil::blurred(int radius) const {
  // Each of the two passes spreads the shape by the radius, so it needs twice that on each side.
  const GridPoint margin{2 * radius, 2 * radius};
  Stencil wider(low_ - margin, size_ + margin + margin);
  const auto [width, height] = wider.size_;
  for (int y = 0; y < size_.y; ++y)
    std::copy_n(&cover_[y * size_.x], size_.x, &wider.cover_[(y + margin.y) * width + margin.x]);
  for (int pass = 0; pass < 2; ++pass) {
    // First along the rows, whose pixels are neighbours, then along the columns, whose pixels are
    // a whole row apart.
    wider.blurAlong(radius, height, width, width, 1);
    wider.blurAlong(radius, width, 1, height, width);
  }
  return wider;
}

// Running sums give each average by one subtraction, however large the radius, and let the line be
// overwritten while it is read. Beyond the ends counts as empty. With a radius of 1, the values 0,
// 90, 0 become 30, 30, 30.
void Stencil::blurAlong(int radius, int lines, int lineStep, int length, int step) {
  std::vector<int> sums(length + 1);
  for (int line = 0; line < lines; ++line) {
    std::uint8_t* first = &cover_[line * lineStep];
    for (int place = 0; place < length; ++place) sums[place + 1] = sums[place] + first[place * step];
    for (int place = 0; place < length; ++place) {
      const int sum = sums[std::min(length, place + radius + 1)] - sums[std::max(0, place - radius)];
      first[place * step] = static_cast<std::uint8_t>(sum / (2 * radius + 1));
    }
  }
}
