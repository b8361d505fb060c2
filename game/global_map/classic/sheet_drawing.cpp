// Paints a `SheetPlan`: paper and washes coarsely, since they are soft anyway, and the ink on top at full size.

#include <algorithm>
#include <cstring>
#include <future>
#include <iterator>
#include <map>

#include "engine/maths/random.h"
#include "engine/widgets/drawing/draw_list.h"
#include "engine/widgets/drawing/theme.h"
#include "engine/widgets/rectangle.h"
#include "game/global_map/classic/sheet_plan.h"

namespace {

constexpr float kPixelsInUnit = 0.75f;
constexpr int kPixelsInCell = 4;  // of the coarse picture
// About 5.33 units.
constexpr float kUnitsInCell = kPixelsInCell / kPixelsInUnit;

constexpr float kRaggedness = 46;  // how far the rim of a wash strays
constexpr float kSoftRim = 9;
constexpr float kDarkRim = 30;  // where the colour gathers as it dries
constexpr float kWornMargin = 150;
constexpr Colour kStain{0.62f, 0.47f, 0.28f, 1};
constexpr float kShoreWidth = 3.2f;
constexpr float kStepOfPen = 6;
constexpr float kTremble = 5;
constexpr float kRoomOfLines = 30;
constexpr Vector2 kClearing{150, 135};
constexpr float kStrengthOfSigns = 0.8f;
constexpr float kSizesOfSigns[] = {0.8f, 1, 1.2f};
constexpr int kHands = 4;  // that paint at once

// Soft hills and hollows between -1 and 1, about one unit wide.
class Mottle {
 public:
  Mottle() {
    Random chance;
    for (float& height : heights_) height = chance.between(-1, 1);
  }

  float at(Vector2 point) const {
    // The shift keeps both numbers positive, so that cutting off the fraction rounds down on
    // either side of zero: -0.25 becomes 1023.75, hence column 1023 and 0.75 across. Points must
    // stay above -1024.
    const float x = point.x + kFarFromZero, y = point.y + kFarFromZero;
    const int column = static_cast<int>(x), row = static_cast<int>(y);
    const float across = eased(x - static_cast<float>(column)), down = eased(y - static_cast<float>(row));
    return mix(mix(corner(column, row), corner(column + 1, row), across),
               mix(corner(column, row + 1), corner(column + 1, row + 1), across), down);
  }

 private:
  static constexpr int kSide = 64;
  static constexpr float kFarFromZero = 1024;

  // The slope is 0 at both ends, so neighbouring squares meet without a crease.
  static float eased(float part) { return part * part * (3 - 2 * part); }
  // The heights repeat every 64 units, and the last column and row join the first ones without a
  // seam.
  float corner(int column, int row) const { return heights_[row % kSide * kSide + column % kSide]; }

  float heights_[kSide * kSide];
};

// The points of a smooth curve through the given ones, a step of the pen apart.
std::vector<Vector2> curveThrough(const std::vector<Vector2>& points) {
  std::vector<Vector2> curve;
  // Beyond either end the end point is repeated, so the first and last stretches have the four
  // points that the curve needs.
  const auto point = [&](int number) { return points[clamp(number, 0, static_cast<int>(points.size()) - 1)]; };
  for (int number = 0; number + 1 < std::ssize(points); ++number) {
    const Vector2 before = point(number - 1), from = point(number), to = point(number + 1), behind = point(number + 2);
    // A stretch of 60 units gets steps of 0.1 and so about ten points. The straight distance is
    // used, so points lie wider apart where the curve swings out. Two equal points make the step
    // infinite, and the stretch then yields a single point.
    const float step = kStepOfPen / distance(from, to);
    for (float t = 0; t < 1; t += step) {
      // A Catmull-Rom curve: it is at `from` for t = 0 and at `to` for t = 1. The loop leaves out
      // t = 1, since the next stretch begins there; the very last given point is therefore not in
      // the result.
      const Vector2 bend = before * 2 - from * 5 + to * 4 - behind, twist = (from - to) * 3 + behind - before;
      curve.push_back(from + ((to - before) + (bend + twist * t) * t) * (t / 2));
    }
  }
  return curve;
}

class SheetPainter {
 public:
  using Drawings = std::map<std::pair<std::string, int>, Pixels>;  // by icon and size

  // `room` is memory for the picture.
  SheetPainter(const SheetPlan& plan, const SheetHand& hand, const Drawings& drawings, std::vector<std::uint8_t> room)
      : plan_(plan),
        hand_(hand),
        drawings_(drawings),
        columns_(roundedUp(hand.size.x / kUnitsInCell)),
        rows_(roundedUp(hand.size.y / kUnitsInCell)),
        cells_(static_cast<std::size_t>(columns_ + 1) * (rows_ + 1)),
        isTaken_(cells_.size()),
        isWet_(cells_.size()) {
    pixels_.width = columns_ * kPixelsInCell;
    pixels_.height = rows_ * kPixelsInCell;
    // The room has to come empty, with capacity only, because enlarge appends its rows to it.
    pixels_.bytes = std::move(room);
  }

  // Has to round as the constructor does, or the reserved room would not match the picture. A side
  // of 1000 units takes 187.5 cells, so 188 cells and 752 pixels; each pixel has 4 bytes.
  static std::size_t bytesFor(const SheetHand& hand) {
    const auto side = [](float units) {
      return static_cast<std::size_t>(roundedUp(units / kUnitsInCell) * kPixelsInCell);
    };
    return side(hand.size.x) * side(hand.size.y) * 4;
  }

  // The signs that may stand on it.
  static Drawings drawingsFor(const SheetPlan& plan) {
    Drawings drawings;
    const auto draw = [&](const std::string& icon, float size) {
      // The lookup creates an empty entry, so a width of 0 means that this icon has not been drawn
      // at this size yet. Sizes that round to the same side share one drawing.
      Pixels& drawing = drawings[{icon, sideOf(size)}];
      if (drawing.width == 0) drawing = iconBook().draw(icon, sideOf(size));
    };
    for (const SheetSign& sign : plan.signs) draw(sign.icon, sign.size);
    for (const SheetWash& wash : plan.washes) {
      for (const std::string& icon : wash.signs) {
        for (const float size : kSizesOfSigns) draw(icon, wash.size * size);
      }
    }
    return drawings;
  }

  // The order matters. The ground fills the cells, the marks for water and the list of shores;
  // enlarge turns the cells into pixels, on which the ink then goes. Lines come before the strewn
  // signs because they mark the cells that those must avoid. The picture is moved out at the end,
  // so a painter paints once.
  Pixels paint() {
    paintGround();
    enlarge();
    for (const SheetLine& line : plan_.lines) drawLine(line);
    for (const auto& [wash, cell] : shores_) inkShore(*wash, cell);
    std::vector<SheetSign> signs = plan_.signs;
    for (const SheetWash& wash : plan_.washes) strewSigns(wash, signs);
    // What stands farther down hides what is behind it.
    std::ranges::stable_sort(signs, std::greater(), [](const SheetSign& sign) { return sign.at.y; });
    for (const SheetSign& sign : signs) stamp(sign);
    return std::move(pixels_);
  }

 private:
  // drawingsFor and stamp must both go through this rounding, or stamp would look for a size that
  // was never drawn.
  static int sideOf(float sign) { return halfToEven(sign * kPixelsInUnit); }
  Vector2 pointOf(float x, float y) const {
    // Pixels count from the upper left corner downward, units from the middle upward. On a sheet
    // of 1000 by 800, pixel (0, 0) is the point (-500, 400), and the middle is pixel (375, 300).
    return {x / kPixelsInUnit - hand_.size.x / 2, hand_.size.y / 2 - y / kPixelsInUnit};
  }
  Vector2 pointOf(GridPoint cell) const {
    return pointOf(static_cast<float>(cell.x * kPixelsInCell), static_cast<float>(cell.y * kPixelsInCell));
  }
  Vector2 pixelOf(Vector2 point) const {
    return Vector2{point.x + hand_.size.x / 2, hand_.size.y / 2 - point.y} * kPixelsInUnit;
  }
  GridPoint cellOf(Vector2 point) const {
    const Vector2 pixel = pixelOf(point) / kPixelsInCell;
    // A point off the sheet gets the nearest cell at its edge, so the index always lies within the
    // cells.
    return {clamp(towardZero(pixel.x), 0, columns_), clamp(towardZero(pixel.y), 0, rows_)};
  }
  std::size_t indexOf(GridPoint cell) const { return static_cast<std::size_t>(cell.y) * (columns_ + 1) + cell.x; }

  struct Rows {
    int first, end;
  };
  using Shores = std::vector<std::pair<const SheetWash*, GridPoint>>;

  template <class Deed>
  void forCellsIn(const Area& area, const Rows& rows, Deed deed) {
    // The upper edge of the area gives the first row, since rows count downward. `rows.end` is not
    // included.
    const GridPoint first = cellOf({area.low.x, area.high.y}), last = cellOf({area.high.x, area.low.y});
    for (int y = std::max(first.y, rows.first); y <= std::min(last.y, rows.end - 1); ++y) {
      for (int x = first.x; x <= last.x; ++x) deed(GridPoint{x, y});
    }
  }

  void lay(int x, int y, const Colour& colour, float cover) {
    // Strokes and shores may reach past the picture; what falls outside is dropped here.
    if (cover > 0 && x >= 0 && y >= 0 && x < pixels_.width && y < pixels_.height)
      blend(pixels_.at(x, y), colour, cover);
  }

  // Each hand paints some rows of cells.
  void paintGround() {
    std::vector<std::future<Shores>> hands;
    for (int hand = 0; hand < kHands; ++hand) {
      // Each row goes to exactly one hand: 151 rows are split at 37, 75 and 113. The hands write
      // to the shared cells and marks without a lock, which works only because no two of them have
      // a row in common.
      const Rows rows{(rows_ + 1) * hand / kHands, (rows_ + 1) * (hand + 1) / kHands};
      hands.push_back(std::async(std::launch::async, [this, rows] {
        Shores shores;
        layPaper(rows);
        // Washes go on in the order of the plan, each over the earlier ones. Shores are collected
        // by each hand for itself, since a shared list could not grow under several threads.
        for (const SheetWash& wash : plan_.washes) layWash(wash, rows, shores);
        return shores;
      }));
    }
    // `get` waits for the hand, so every row is finished before enlarge reads the cells.
    for (auto& hand : hands) std::ranges::move(hand.get(), std::back_inserter(shores_));
  }

  // Stained all over, and browner where it has been held and folded.
  void layPaper(const Rows& rows) {
    forCellsIn({-hand_.size / 2, hand_.size / 2}, rows, [&](GridPoint cell) {
      const Vector2 point = pointOf(cell);
      const float stains = mottle_.at(point / 230), grain = mottle_.at(point / 9);
      const float margin = std::min(hand_.size.x / 2 - std::abs(point.x), hand_.size.y / 2 - std::abs(point.y));
      // Two folds run down the sheet, a sixth of its width to either side of the middle, and one
      // runs across, a ninth of its height above the middle.
      const float fold = std::min(std::abs(std::abs(point.x) - hand_.size.x / 6), std::abs(point.y - hand_.size.y / 9));
      const float wear = 0.07f * (1 + stains) + 0.5f * partOfWay(kWornMargin * (1 + stains / 2), 0, margin) +
                         0.13f * partOfWay(12, 0, fold) + 0.035f * grain;
      cells_[indexOf(cell)] = lerp(plan_.paper, kStain, wear);
    });
  }

  static Area boundsOf(const SheetWash& wash) {
    // A wash needs at least one blot.
    Area bounds{wash.blots.front().at, wash.blots.front().at};
    for (const auto& [at, radii] : wash.blots) {
      bounds.low = {std::min(bounds.low.x, at.x - radii.x), std::min(bounds.low.y, at.y - radii.y)};
      bounds.high = {std::max(bounds.high.x, at.x + radii.x), std::max(bounds.high.y, at.y + radii.y)};
    }
    // The extra room is for the ragged rim, which may lie outside the blots, and for the marks
    // that water sets beyond it.
    return bounds.grown(2 * kRaggedness);
  }

  // How far within its rim a point lies; negative outside.
  float depthIn(const SheetWash& wash, Vector2 point) const {
    float depth = -hand_.size.x;
    for (const auto& [at, radii] : wash.blots) {
      const Vector2 offset{(point.x - at.x) / radii.x, (point.y - at.y) / radii.y};
      // The deepest blot counts, so overlapping ones merge into one shape. Halfway out from the
      // middle of a blot with radii 200 and 100 the depth is 0.5 * 100 = 50.
      depth = std::max(depth, (1 - offset.length()) * std::min(radii.x, radii.y));
    }
    // The mottling shifts the depth by at most 0.9 * 46 = 41.4. Beyond 92 it can't move a point
    // across the rim, so the lookups are spared.
    if (std::abs(depth) > 2 * kRaggedness) return depth;
    return depth + kRaggedness * (0.7f * mottle_.at(point / 130) + 0.2f * mottle_.at(point / 37));
  }

  void layWash(const SheetWash& wash, const Rows& rows, Shores& shores) {
    forCellsIn(boundsOf(wash), rows, [&](GridPoint cell) {
      const Vector2 point = pointOf(cell);
      const float depth = depthIn(wash, point);
      // Only cells within about 10.7 units of the rim are noted, and only for washes strong enough
      // to be inked. inkShore later works through these cells pixel by pixel instead of searching
      // the whole sheet.
      if (wash.colour.a >= hand_.inkedFrom && std::abs(depth) < 2 * kUnitsInCell) shores.emplace_back(&wash, cell);
      // The marks reach past the rim, so they are set before the return for points outside: signs
      // keep 30 units away from water, and lines break off 6 units before it.
      if (wash.isWater && depth > -kRoomOfLines) isTaken_[indexOf(cell)] = true;
      if (wash.isWater && depth > -kStepOfPen) isWet_[indexOf(cell)] = true;
      if (depth <= 0) return;
      // The colour is up to 35 percent stronger at the rim and evens out 30 units further in,
      // while the factor below lets it fade in over the first 9.
      const float gathered = 1 + 0.35f * partOfWay(kDarkRim, 0, depth) + 0.22f * mottle_.at(point / 70);
      Colour& below = cells_[indexOf(cell)];
      below = lerp(below, wash.colour, wash.colour.a * gathered * partOfWay(0, kSoftRim, depth));
    });
  }

  // Each row of pixels is mixed from two rows of cells, in whole numbers: this touches every pixel of the sheet, and
  // only once.
  void enlarge() {
    const std::size_t rowBytes = static_cast<std::size_t>(pixels_.width) * 4;
    Row mixed(pixels_.width);
    const auto* bytes = reinterpret_cast<const std::uint8_t*>(mixed.data());
    pixels_.bytes.reserve(rowBytes * pixels_.height);
    Row upper = widenedRow(0);
    for (int row = 0; row < rows_; ++row) {
      // The last turn reads row `rows_`, the extra one that the cells have for this. Each lower
      // row then serves as the next upper one, so no row is widened twice.
      Row lower = widenedRow(row + 1);
      for (std::uint32_t step = 0; step < kPixelsInCell; ++step) {
        for (int x = 0; x < pixels_.width; x += kPixelsInCell) mixCell(&upper[x], &lower[x], step, &mixed[x]);
        pixels_.bytes.insert(pixels_.bytes.end(), bytes, bytes + rowBytes);
      }
      upper = std::move(lower);
    }
  }

  using Row = std::vector<std::uint32_t>;  // of pixels

  // All four bytes of a pixel at once, and all pixels of a cell; `kLowBits` are what a quarter drops.
  static void mixCell(const std::uint32_t* above, const std::uint32_t* below, std::uint32_t step,
                      std::uint32_t* mixed) {
    constexpr std::uint32_t kLowBits = 0x03030303;
    std::uint32_t cell[kPixelsInCell];
    for (int x = 0; x < kPixelsInCell; ++x) {
      const std::uint32_t upper = (above[x] & ~kLowBits) >> 2, lower = (below[x] & ~kLowBits) >> 2;
      // The weights add up to 4, so a byte reaches at most 63 * 4 + 3 = 255 and never carries into
      // its neighbour. With 200 above, 100 below and step 1 it is 50 * 3 + 25 = 175. The low bits
      // come from above alone, which keeps full opacity at 255.
      cell[x] = upper * (kPixelsInCell - step) + lower * step + (above[x] & kLowBits);
    }
    std::memcpy(mixed, cell, sizeof cell);
  }

  Row widenedRow(int row) const {
    Row pixels(pixels_.width);
    for (int column = 0; column < columns_; ++column) {
      const Colour* left = &cells_[indexOf({column, row})];
      // `left[1]` is the next cell to the right; for the last column that is the extra one at the
      // far edge.
      const Colour step = (left[1] + left[0] * -1) * (255.0f / kPixelsInCell);
      Colour colour = left[0] * 255;
      for (int x = 0; x < kPixelsInCell; ++x, colour = colour + step) {
        const std::uint8_t pixel[] = {static_cast<std::uint8_t>(colour.r), static_cast<std::uint8_t>(colour.g),
                                      static_cast<std::uint8_t>(colour.b), 255};
        // Copying the bytes keeps them in the order red, green, blue, alpha, however the machine
        // orders a whole number.
        std::memcpy(&pixels[column * kPixelsInCell + x], pixel, sizeof pixel);
      }
    }
    return pixels;
  }

  void inkShore(const SheetWash& wash, GridPoint cell) {
    for (int y = cell.y * kPixelsInCell; y < (cell.y + 1) * kPixelsInCell; ++y) {
      for (int x = cell.x * kPixelsInCell; x < (cell.x + 1) * kPixelsInCell; ++x) {
        const float away = std::abs(depthIn(wash, pointOf(static_cast<float>(x), static_cast<float>(y))));
        // The ink is full near the rim and fades out over about one pixel: 2 units away the cover
        // is (1.6 - 2) * 0.75 + 0.5 = 0.2.
        lay(x, y, hand_.ink, clamp01((kShoreWidth / 2 - away) * kPixelsInUnit + 0.5f));
      }
    }
  }

  void drawLine(const SheetLine& line) {
    std::vector<Vector2> curve = curveThrough(line.through);
    // The second lookup uses the mirrored point, so the shifts in x and y differ. Each is at most
    // 5 units.
    for (Vector2& point : curve) point += Vector2{mottle_.at(point / 60), mottle_.at(point / -60)} * kTremble;
    for (std::size_t step = 0; step + 1 < curve.size(); ++step) {
      const Area near = Area{curve[step], curve[step]}.grown(kRoomOfLines);
      // Four steps are about 24 units and each mark reaches 30 to every side, so the marked
      // squares overlap. This comes before the two checks below, so signs also keep off the gaps
      // between dashes and the parts over water.
      if (step % 4 == 0) forCellsIn(near, {0, rows_ + 1}, [&](GridPoint cell) { isTaken_[indexOf(cell)] = true; });
      // With a dash of 12, the steps at 0 and 6 are drawn, those at 12 and 18 left out, and 24
      // begins anew. A dash of 0 means an unbroken line.
      if (line.dash > 0 && wrap(static_cast<float>(step) * kStepOfPen, 2 * line.dash) >= line.dash) continue;
      if (isWet_[indexOf(cellOf(curve[step]))]) continue;
      const float pressure = 1 + 0.25f * mottle_.at(curve[step] / 45);
      stroke(pixelOf(curve[step]), pixelOf(curve[step + 1]), line.width * pressure * kPixelsInUnit / 2, line.colour);
    }
  }

  void stroke(Vector2 from, Vector2 to, float radius, const Colour& colour) {
    const Vector2 way = to - from, middle = (from + to) / 2;
    // Half the length, the radius and one pixel for the soft edge: a square of this reach around
    // the middle holds the stroke in whatever direction it runs.
    const float reach = way.length() / 2 + radius + 1;
    for (int y = towardZero(middle.y - reach); y <= towardZero(middle.y + reach); ++y) {
      for (int x = towardZero(middle.x - reach); x <= towardZero(middle.x + reach); ++x) {
        const Vector2 pixel{static_cast<float>(x), static_cast<float>(y)};
        // The lower limit avoids a division by zero when both ends are the same point.
        const Vector2 nearest = lerp(from, to, dot(pixel - from, way) / std::max(way.squaredLength(), 0.01f));
        // A radius of 1.5 covers fully up to 1 pixel from the line and not at all from 2 pixels
        // on.
        lay(x, y, colour, clamp01(radius + 0.5f - distance(pixel, nearest)));
      }
    }
  }

  bool isInClearing(Vector2 point) const {
    return std::ranges::any_of(hand_.clearings, [&](Vector2 middle) {
      return Vector2{(point.x - middle.x) / kClearing.x, (point.y - middle.y) / kClearing.y}.length() < 1;
    });
  }

  // In loose rows, with glades.
  void strewSigns(const SheetWash& wash, std::vector<SheetSign>& signs) {
    if (wash.signs.empty()) return;
    const Area bounds = boundsOf(wash);
    // `every` must be above 0 for a wash with signs, or neither loop would come to an end.
    for (float y = bounds.low.y; y < bounds.high.y; y += wash.every * 0.8f) {
      for (float x = bounds.low.x + chance_.part() * wash.every; x < bounds.high.x; x += wash.every) {
        // A sign strays by at most a quarter of `every` each way, so the rows stay loose without
        // running into heaps.
        const Vector2 point = Vector2{x, y} + Vector2{chance_.part() - 0.5f, chance_.part() - 0.5f} * (wash.every / 2);
        // Water marks its own cells as taken, so its signs skip that test; the clearings around
        // the places hold for them too.
        const bool isFree = (wash.isWater || !isTaken_[indexOf(cellOf(point))]) && !isInClearing(point);
        // A sign keeps a third of its size within the rim. Where the mottling falls below -0.45, a
        // glade stays empty.
        if (!isFree || depthIn(wash, point) < wash.size / 3 || mottle_.at(point / 110) < -0.45f) continue;
        // The sizes have to come from kSizesOfSigns, since drawingsFor has prepared only these.
        signs.push_back({chance_.pick(wash.signs), point, wash.size * kSizesOfSigns[chance_.index(3)]});
      }
    }
  }

  void stamp(const SheetSign& sign) {
    const int side = sideOf(sign.size);
    const Pixels& drawing = drawings_.at({sign.icon, side});
    const Vector2 middle = pixelOf(sign.at);
    const int left = towardZero(middle.x) - side / 2, top = towardZero(middle.y) - side / 2;
    // Only the part on the picture is visited: with `left` at -5 the columns begin at 5.
    for (int y = std::max(-top, 0); y < std::min(side, pixels_.height - top); ++y) {
      for (int x = std::max(-left, 0); x < std::min(side, pixels_.width - left); ++x) {
        const std::uint8_t* from = drawing.at(x, y);
        std::uint8_t* onto = pixels_.at(left + x, top + y);
        // An opaque pixel gets 204 of 256, about 0.8. The sum stays in whole numbers, and the
        // alpha of the picture is left alone.
        const int cover = from[3] * static_cast<int>(kStrengthOfSigns * 256) / 255;
        for (int channel = 0; cover > 0 && channel < 3; ++channel)
          onto[channel] = static_cast<std::uint8_t>(onto[channel] + (from[channel] - onto[channel]) * cover / 256);
      }
    }
  }

  // These three are only referred to and must outlive the painter; the function that sheetDrawing
  // returns holds them while it paints.
  const SheetPlan& plan_;
  const SheetHand& hand_;
  const Drawings& drawings_;
  const int columns_, rows_;
  std::vector<Colour> cells_;  // one more each way, for the far edges
  // Not of bool: several hands write them at once.
  std::vector<char> isTaken_;  // by water or a line
  std::vector<char> isWet_;
  Shores shores_;
  Pixels pixels_;
  Mottle mottle_;
  Random chance_;
};

}  // namespace

// Splits the work in two. The icons are drawn and the memory is reserved at once, on the caller's
// thread; the returned function does the painting and may run on another one. It is meant for a
// single call, since it fills the one picture that it shares with its caller.
std::function<std::shared_ptr<const DrawTexture>()> sheetDrawing(SheetPlan plan, SheetHand hand) {
  SheetPainter::Drawings drawings = SheetPainter::drawingsFor(plan);
  auto picture = std::make_shared<DrawTexture>();
  // Only the thread that began the program gets its memory in large pages, and so at once.
  picture->pixels.reserve(SheetPainter::bytesFor(hand));
  return [plan = std::move(plan), hand = std::move(hand), drawings = std::move(drawings), picture] {
    // The painter takes over the reserved memory, and it returns to the picture below together
    // with the finished bytes. Until then the picture has no pixels.
    Pixels pixels = SheetPainter(plan, hand, drawings, std::move(picture->pixels)).paint();
    picture->width = pixels.width;
    picture->height = pixels.height;
    picture->pixels = std::move(pixels.bytes);
    return picture;
  };
}
