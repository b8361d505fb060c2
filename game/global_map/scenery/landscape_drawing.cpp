/*
 * Builds one mesh of coloured vertices from a landscape and the scene's roads. A survey made from
 * the same input answers for height, light, soil and the distance from the coast, so what is laid
 * on the ground follows the ground. Groves, roads and rivers go into the mesh before the ground,
 * whose squares are split into triangles and cut where shores, bare rock and peaks begin. The
 * record of shared corners and of overgrown plots lasts for one drawing.
 */
#include <array>
#include <set>
#include <unordered_map>

#include "engine/core/log.h"
#include "engine/looks/look_book.h"
#include "engine/looks/shapes.h"
#include "game/global_map/scenery/landscape.h"

namespace GlobalMap {
namespace {

constexpr float kTreeLine = 8;  // bare rock begins here
constexpr float kPeakLine = 27;
constexpr float kRoadWidth = 2.4f;
// Lies a layer below the road, so it shows as a strip of (3.8 − 2.4) / 2 = 0.7 on either side.
constexpr float kVergeWidth = 3.8f;
constexpr float kSpringWidth = 1.5f;
constexpr float kMouthWidth = 7;
constexpr float kLayer = 0.2f;  // between things that lie flat on each other
constexpr float kGroveSpacing = 5;
constexpr float kShadowLight = 0.72f;

// A corner of a piece of ground. Those of the survey's grid have a number, and are shared by their triangles.
struct Corner {
  Vector3 place;
  Vector3 normal;
  Colour soil;
  float inland = 0;
  float light = 1;
  // Stays −1 for a corner made by a cut, which gets a new vertex in each piece that it belongs to.
  int number = -1;
};
using Piece = std::vector<Corner>;

// Takes from a piece what lies below a level of `measure`, and answers with it.
template <class Measure>
Piece cutBelow(Piece& piece, float level, Measure measure) {
  // Nearly all pieces lie on one side.
  const auto isBelow = [&](const Corner& corner) { return measure(corner) < level; };
  // An empty piece ends here too, so a caller may go on cutting when nothing is left.
  if (std::ranges::none_of(piece, isBelow)) return {};
  if (std::ranges::all_of(piece, isBelow)) return std::exchange(piece, {});

  Piece below, above;
  for (std::size_t place = 0; place < piece.size(); ++place) {
    const Corner &a = piece[place], &b = piece[(place + 1) % piece.size()];
    (isBelow(a) ? below : above).push_back(a);
    // The new corner goes into both parts, so they meet without a gap and keep their direction
    // round. Heights of 6, 10 and 10 cut at 8 leave three corners below and four above. A corner
    // exactly on the level counts as above.
    if (isBelow(a) == isBelow(b)) continue;
    // One end is below the level and the other is not, so the two measures differ and there is a
    // way to divide.
    const float part = partOfWay(measure(a), measure(b), level);
    const Corner cut{lerp(a.place, b.place, part), lerp(a.normal, b.normal, part), lerp(a.soil, b.soil, part),
                     mix(a.inland, b.inland, part), mix(a.light, b.light, part)};
    below.push_back(cut);
    above.push_back(cut);
  }
  piece = std::move(above);
  return below;
}

class Drawing {
 public:
  Drawing(const Landscape& landscape, const Settlement& settlement)
      : landscape_(landscape), toSun_(settlement.toSun), survey_(landscape, settlement) {}

  void ground();
  void ribbon(const Way& way, float firstWidth, float lastWidth, Colour colour, int layer);
  void grove(const Landscape::Grove& grove, int seed);

  Mesh mesh;

 private:
  Corner corner(int column, int row) const;
  void triangle(Piece piece);
  void band(const Piece& piece, int band, const Colour* colour);
  void facet(const Piece& piece, Colour colour);
  void shadow(const Survey::Spot& spot, float radius);
  std::uint32_t vertex(Vector3 place, Vector3 normal, Colour colour);
  void fan(const std::vector<std::uint32_t>& corners);

  // Held by reference, so the landscape must outlive the drawing.
  const Landscape& landscape_;
  Vector3 toSun_;
  Survey survey_;
  std::unordered_map<int, std::uint32_t> shared_;  // by the corner's number and the band
  // The plots where something stands already, for all groves together: an earlier grove keeps its
  // plot.
  std::set<std::pair<int, int>> overgrown_;
};

void Drawing::ground() {
  std::vector<Corner> corners;  // each belongs to four squares
  corners.reserve(survey_.rows() * survey_.columns());
  for (int row = 0; row < survey_.rows(); ++row) {
    for (int column = 0; column < survey_.columns(); ++column) corners.push_back(corner(column, row));
  }
  const auto at = [&](int column, int row) { return corners[row * survey_.columns() + column]; };

  const float openSea = landscape_.shores.front().until;
  for (int row = 0; row + 1 < survey_.rows(); ++row) {
    for (int column = 0; column + 1 < survey_.columns(); ++column) {
      // A cheap test of one corner. The margin is there because the other three may lie nearer to
      // the land; `triangle` then drops what is still open sea.
      if (survey_.spot(column, row).inland < openSea - 15) continue;
      const std::array quad{at(column, row), at(column, row + 1), at(column + 1, row + 1), at(column + 1, row)};
      // The diagonals alternate, which hides the grid.
      const int first = (row + column) % 2;
      triangle({quad[first], quad[first + 1], quad[first + 2]});
      triangle({quad[first + 2], quad[(first + 3) % 4], quad[first]});
    }
  }
}

// The normal comes from the neighbours on both sides, so triangles that share the corner are
// shaded as one smooth surface. At the edge of the grid the survey answers with the edge spot
// itself. Far out at sea the soil is not worked out, and plain grass fills its place.
Corner Drawing::corner(int column, int row) const {
  const Survey::Spot& spot = survey_.spot(column, row);
  const Vector3 alongX = survey_.spot(column + 1, row).place - survey_.spot(column - 1, row).place;
  const Vector3 alongZ = survey_.spot(column, row + 1).place - survey_.spot(column, row - 1).place;
  return {spot.place,
          cross(alongZ, alongX).normalised(),
          spot.inland > -10 ? survey_.soilAt(spot) : landscape_.grass,
          spot.inland,
          spot.light,
          row * survey_.columns() + column};
}

// Cut along the lines of the shore and of the rocks, so that these are as sharp as on a printed map.
void Drawing::triangle(Piece piece) {
  const int shores = static_cast<int>(landscape_.shores.size());
  // Each cut takes from what the last one left, so the shores must be listed with rising `until`.
  // With levels of −20, −8 and 0, a corner at −5 falls to shore 2. The part below the first level
  // is open sea and is dropped undrawn.
  for (int number = 0; number < shores && !piece.empty(); ++number) {
    const Landscape::Shore& shore = landscape_.shores[number];
    Piece water = cutBelow(piece, shore.until, [](const Corner& corner) { return corner.inland; });
    if (number == 0) continue;
    // Water is lit as if level. This does not reach the land, as a corner has a separate vertex in
    // each band.
    for (Corner& corner : water) corner.normal = kUp;
    band(water, number, &shore.colour);
  }
  const auto height = [](const Corner& corner) { return corner.place.y; };
  // Water has the bands from 1 to `shores - 1`, so the soil can take `shores` without a clash.
  band(cutBelow(piece, kTreeLine, height), shores, nullptr);
  facet(cutBelow(piece, kPeakLine, height), landscape_.rock);
  facet(piece, landscape_.peak);
}

// Without a colour it has that of the soil.
void Drawing::band(const Piece& piece, int band, const Colour* colour) {
  // One more than the shores, for the soil. The key is then unique: with three shores, corner 10
  // in band 2 is 10 * 4 + 2 = 42. Colour and normal must follow from corner and band alone,
  // because the first triangle to arrive sets them for the others.
  const int bands = static_cast<int>(landscape_.shores.size()) + 1;
  std::vector<std::uint32_t> corners;
  for (const Corner& corner : piece) {
    const auto known = corner.number < 0 ? shared_.end() : shared_.find(corner.number * bands + band);
    if (known != shared_.end()) {
      corners.push_back(known->second);
      continue;
    }
    corners.push_back(vertex(corner.place, corner.normal, colour ? *colour : corner.soil));
    if (corner.number >= 0) shared_[corner.number * bands + band] = corners.back();
  }
  fan(corners);
}

void Drawing::facet(const Piece& piece, Colour colour) {
  if (piece.size() < 3) return;
  // One normal for the whole piece, with no shared vertices, gives the rocks hard edges. The piece
  // was cut from one triangle, so three corners stand for its plane.
  const Vector3 normal = cross(piece[1].place - piece[0].place, piece[2].place - piece[0].place).normalised();
  std::vector<std::uint32_t> corners;
  for (const Corner& corner : piece)
    corners.push_back(vertex(corner.place, normal, lerp(colour * corner.light, corner.soil, 0.25f)));
  fan(corners);
}

void Drawing::ribbon(const Way& way, float firstWidth, float lastWidth, Colour colour, int layer) {
  std::array<std::uint32_t, 2> before{};
  for (std::size_t point = 0; point < way.size(); ++point) {
    // From the point before to the point after, so that neighbouring stretches share an edge at a
    // bend. The first and last points use themselves for the side that they lack.
    const Vector3 along = way[std::min(point + 1, way.size() - 1)] - way[point == 0 ? 0 : point - 1];
    const float width = mix(firstWidth, lastWidth, static_cast<float>(point) / static_cast<float>(way.size() - 1));
    const Vector3 side = cross(kUp, along).normalised() * (width / 2);
    const Survey::Spot spot = survey_.at(way[point].x, way[point].z);
    // The layers keep flat things apart: shadows lie 0.2 above the ground, rivers 0.4, verges 0.6
    // and roads 0.8. A road therefore covers a river that it crosses.
    const Vector3 middle = way[point].atHeight(spot.place.y + kLayer * static_cast<float>(layer));
    const std::array here{vertex(middle - side, kUp, colour * spot.light),
                          vertex(middle + side, kUp, colour * spot.light)};
    // Stretches that end well out to sea are left out, though their vertices are made, so `before`
    // is valid when the way comes back to land.
    if (point > 0 && spot.inland > -2) fan({before[0], here[0], here[1], before[1]});
    before = here;
  }
}

void Drawing::grove(const Landscape::Grove& grove, int seed) {
  // The count is of attempts, not of trees: one that does not fit is not tried again elsewhere.
  for (int number = 0; number < grove.count && !grove.looks.empty(); ++number) {
    // Eight numbers are set aside for each seed, of which 0 to 4 are used, so groves do not share
    // their throws: seed 3 has 24 to 28, seed 4 begins at 32.
    const auto chance = [&](int what) { return scatter(seed * 8 + what, number); };
    // A power of 0.5 would spread them evenly over the area; 0.6 draws them a little to the
    // middle. A throw of 0.5 lands at 0.66 of the radius instead of 0.71.
    const float angle = 2 * kPi * chance(0), reach = std::pow(chance(1), 0.6f);
    const Survey::Spot spot = survey_.at(grove.at.x + std::cos(angle) * reach * grove.radii.x,
                                         grove.at.y + std::sin(angle) * reach * grove.radii.y);
    const bool fits =
        grove.atSea ? spot.inland < -12 : spot.inland > 5 && spot.room > 2.5f && spot.place.y < kTreeLine + 2;
    const std::pair plot{roundedDown(spot.place.x / kGroveSpacing), roundedDown(spot.place.z / kGroveSpacing)};
    // The order matters: a plot is taken only by something that fits there.
    if (!fits || !overgrown_.insert(plot).second) continue;

    const std::string& name = grove.looks[number % grove.looks.size()];
    const Look* look = LookBook::shared().find(name);
    // One missing look ends this grove, with a single line in the log; the other groves are still
    // drawn.
    if (!look) return logError("The map's landscape asks for the look {}, which there is not.", name);
    const float size = grove.size * mix(0.75f, 1.25f, chance(2));
    const Rotation turn = grove.atSea ? Rotation() : Rotation::about(kUp, 360 * chance(3));
    mesh.add(look->mesh, Matrix::placement(spot.place, turn, kOne * size),
             Colour() * (spot.light * mix(0.88f, 1.12f, chance(4))));
    if (!grove.atSea) shadow(spot, look->bounds.size().x * size * 0.45f);
  }
}

void Drawing::shadow(const Survey::Spot& spot, float radius) {
  // Both vectors are as long as the radius and lie level, so the outline below runs from 0.6 radii
  // on the sunny side to 2.1 on the other, and is widest near the trunk.
  const Vector3 away = -toSun_.atHeight(0).normalised() * radius, aside = cross(kUp, away);
  const Colour colour = survey_.soilAt(spot) * kShadowLight;
  std::vector<std::uint32_t> corners;
  for (const Vector3 offset : {away * -0.6f, away * 0.1f - aside, away * 1.4f - aside * 0.6f, away * 2.1f,
                               away * 1.4f + aside * 0.6f, away * 0.1f + aside}) {
    // Each corner takes its own height, so the shadow bends with a slope.
    const Vector3 place = survey_.at(spot.place.x + offset.x, spot.place.z + offset.z).place;
    corners.push_back(vertex(place + kUp * kLayer, kUp, colour));
  }
  fan(corners);
}

std::uint32_t Drawing::vertex(Vector3 place, Vector3 normal, Colour colour) {
  // Light and tint can lift a channel above 1, which eight bits do not hold: 1.1 would be 280.
  const auto channel = [](float value) { return static_cast<std::uint8_t>(clamp01(value) * 255); };
  MeshVertex& made = mesh.vertices.emplace_back(
      MeshVertex{.position = place, .colour = {channel(colour.r), channel(colour.g), channel(colour.b)}});
  made.setNormal(normal);
  return static_cast<std::uint32_t>(mesh.vertices.size() - 1);
}

// The corners go round clockwise, seen from above.
void Drawing::fan(const std::vector<std::uint32_t>& corners) {
  // Works for convex outlines, which a cut triangle stays. Four corners give 0-1-2 and 0-2-3,
  // fewer than three give nothing.
  for (std::size_t last = 2; last < corners.size(); ++last)
    mesh.indices.insert(mesh.indices.end(), {corners.front(), corners[last - 1], corners[last]});
}

}  // namespace

// What stands in front is drawn first, so that the ground behind it costs no pixels.
Mesh drawLandscape(const Landscape& landscape, const Settlement& settlement) {
  // The ground reads the first shore without asking whether there is one.
  if (landscape.shores.empty()) return {};
  Drawing drawing(landscape, settlement);
  int seed = 0;
  for (const Landscape::Grove& grove : landscape.groves) drawing.grove(grove, ++seed);
  for (const Way& road : settlement.roads) {
    drawing.ribbon(road, kRoadWidth, kRoadWidth, landscape.road, 4);
    drawing.ribbon(road, kVergeWidth, kVergeWidth, landscape.verge, 3);
  }
  // The width grows from the first point to the last, so a river must be listed from its spring to
  // its mouth.
  for (const auto& river : landscape.rivers)
    drawing.ribbon(curveThrough(river, kRoadWidth), kSpringWidth, kMouthWidth, landscape.river, 2);
  drawing.ground();
  // A member is not moved out by a plain return, which would copy the whole mesh.
  return std::move(drawing.mesh);
}

}  // namespace GlobalMap
