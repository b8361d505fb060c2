/*
 * Samples a landscape on a regular grid, and answers for points in between by blending the four
 * spots around them. The constructor works in steps that build on each other: distances from
 * coasts, roads, rivers and clearings, then the ragged coastline and the heights, and last the
 * light, which needs the finished heights. The queries change nothing after that. The curves for
 * coasts, roads and rivers are also smoothed and thinned here.
 */
#include <algorithm>

#include "engine/looks/shapes.h"
#include "game/global_map/scenery/landscape.h"
#include "game/global_map/travel/pathfinding.h"

namespace GlobalMap {
namespace {

constexpr float kGridStep = 7;
constexpr float kFar = 60;  // from a coast or a road: beyond it the distance makes no difference
constexpr float kCoastStep = 14;
constexpr float kRaggedness = 9;
constexpr float kBeachWidth = 7;
constexpr float kRoadBed = 3;
constexpr float kClearingRadius = 21;
constexpr float kLightBehindHills = 0.62f;
constexpr int kShadowSteps = 9;

// From −1 to 1, in patches of about that size.
float waves(Vector3 place, float size, int seed) {
  return hills(place.x / size, place.z / size, seed) * 2 - 1;
}

float ramp(float from, float to, float value) {
  return smoothStep(0, 1, partOfWay(from, to, value));
}

float distanceToStretch(Vector3 point, Vector3 from, Vector3 to) {
  const Vector3 along = to - from;
  // A clearing is measured as a stretch from a point to itself, whose length of 0 must not be
  // divided by.
  const float part = from == to ? 0 : dot(point - from, along) / along.squaredLength();
  return distance(point, lerp(from, to, part));
}

}  // namespace

Way curveThrough(const std::vector<Vector3>& points, float step) {
  const Way fine = Pathfinding::PathSmoother::SmoothPath(points);
  Way curve;
  for (const Vector3& point : fine) {
    if (curve.empty() || distance(curve.back(), point) >= step) curve.push_back(point);
  }
  // The last point kept gives way to the true end. With points at 0, 1, 2 and so on to 12 and a
  // step of 5, the curve is 0, 5, 12.
  if (!curve.empty()) curve.back() = fine.back();
  return curve;
}

Way curveThrough(const std::vector<Vector2>& points, float step) {
  Way places;
  for (const Vector2 point : points) places.push_back({point.x, 0, point.y});
  return curveThrough(places, step);
}

Survey::Survey(const Landscape& landscape, const Settlement& settlement)
    : landscape_(landscape),
      columns_(roundedUp((landscape.high.x - landscape.low.x) / kGridStep) + 1),
      rows_(roundedUp((landscape.high.y - landscape.low.y) / kGridStep) + 1) {
  for (int row = 0; row < rows_; ++row) {
    for (int column = 0; column < columns_; ++column) {
      const Vector2 at = landscape.low + Vector2{static_cast<float>(column), static_cast<float>(row)} * kGridStep;
      // The distances start at the greatest value, since the measuring below only ever lowers
      // them.
      spots_.push_back({.place = {at.x, 0, at.y}, .inland = kFar, .room = kFar});
    }
  }

  std::vector<bool> isLand(spots_.size());
  for (std::vector<Vector2> coast : landscape.coasts) {
    // Closes the ring, without which land and sea could not be told apart. A coast needs at least
    // one point.
    coast.push_back(coast.front());
    measureCoast(curveThrough(coast, kCoastStep), isLand);
  }

  std::vector<Way> ways = settlement.roads;
  for (const auto& river : landscape.rivers) ways.push_back(curveThrough(river, kGridStep));
  for (const Way& way : ways) {
    for (std::size_t point = 1; point < way.size(); ++point) measureRoom(way[point - 1], way[point], kRoadBed);
  }
  for (const Vector3 clearing : settlement.clearings) measureRoom(clearing, clearing, kClearingRadius);

  for (std::size_t place = 0; place < spots_.size(); ++place) {
    Spot& spot = spots_[place];
    // So far the distance has no sign; from here on it is negative at sea.
    if (!isLand[place]) spot.inland = -spot.inland;
    // The noise moves the coastline by up to 9 either way. It must come before the height, which
    // follows the new line. Spots at the full distance out at sea keep exactly −60.
    if (spot.inland > -kFar)
      spot.inland += kRaggedness * (waves(spot.place, 34, 1) * 0.6f + waves(spot.place, 13, 2) * 0.4f);
    spot.place.y = heightOf(spot);
  }
  // A loop of its own, because the light of one spot depends on the heights of others.
  for (Spot& spot : spots_) spot.light = lightOf(spot, settlement.toSun);
}

template <class Visit>
void Survey::forSpotsNear(Vector3 from, Vector3 to, float reach, Visit visit) {
  // Visits a box, so some spots are farther away than `reach`. It has to run before the heights
  // are set, as the distance would count them too.
  const Vector3 corner = spots_.front().place.atHeight(0), margin = kOne * reach;
  const Vector3 low = (lowest(from, to) - margin - corner) / kGridStep;
  const Vector3 high = (highest(from, to) + margin - corner) / kGridStep;
  for (int row = std::max(roundedUp(low.z), 0); row <= std::min(roundedDown(high.z), rows_ - 1); ++row) {
    for (int column = std::max(roundedUp(low.x), 0); column <= std::min(roundedDown(high.x), columns_ - 1); ++column) {
      Spot& spot = spots_[row * columns_ + column];
      visit(spot, distanceToStretch(spot.place, from, to));
    }
  }
}

void Survey::measureCoast(const Way& coast, std::vector<bool>& isLand) {
  for (std::size_t point = 1; point < coast.size(); ++point) {
    const Vector3 from = coast[point - 1], to = coast[point];
    // Farther spots in the box do no harm, because `inland` began at `kFar`.
    forSpotsNear(from, to, kFar, [](Spot& spot, float away) { spot.inland = std::min(spot.inland, away); });

    // Along each row, land and sea change at every crossing of a coast.
    for (int row = 0; row < rows_; ++row) {
      const float z = spot(0, row).place.z;
      // A point exactly on the row belongs to one side only. With points at z 0, 7 and 14 and the
      // row at 7, only the second stretch crosses. A stretch along the row never does.
      if ((from.z <= z) == (to.z <= z)) continue;
      const float crossing = mix(from.x, to.x, partOfWay(from.z, to.z, z));
      // In the end a spot is land if an odd number of crossings lies beyond it, so a coast inside
      // another one makes a lake.
      for (int column = 0; column < columns_ && spot(column, row).place.x < crossing; ++column)
        isLand[row * columns_ + column].flip();
    }
  }
}

void Survey::measureRoom(Vector3 from, Vector3 to, float halfWidth) {
  // The spots still lie at height 0, so the ends must too. Room is exact up to 30, while
  // `heightOf` needs it up to 22; on the road bed itself it is negative.
  forSpotsNear(from.atHeight(0), to.atHeight(0), halfWidth + kFar / 2,
               [&](Spot& spot, float away) { spot.room = std::min(spot.room, away - halfWidth); });
}

float Survey::heightOf(const Spot& spot) const {
  if (spot.inland < kBeachWidth) return mix(kSeaLevel, 0, spot.inland / kBeachWidth);

  float rise = 0;
  for (const Landscape::Hill& hill : landscape_.hills) {
    const float away = distance(Vector2{spot.place.x, spot.place.z}, hill.at);
    // The highest hill counts, not the sum, so overlapping hills do not pile up. Inside the radius
    // the base of the power stays above 0.
    if (away < hill.radius) rise = std::max(rise, hill.height * std::pow(1 - away / hill.radius, 1.3f));
  }
  // Greatest where the wave passes through 0, which makes narrow crests instead of round humps.
  const float ridges = 1 - std::abs(waves(spot.place, 19, 3));
  const float crags = 0.55f + 0.45f * ridges + 0.2f * waves(spot.place, 6, 4);
  const float swell = 2.6f * (1 + waves(spot.place, 24, 5));
  // The first ramp keeps roads, rivers and clearings level. The second starts at 0 where the beach
  // ends at height 0, so there is no step between them.
  return (rise * crags + swell) * ramp(2, 22, spot.room) * ramp(kBeachWidth, 24, spot.inland);
}

float Survey::lightOf(const Spot& spot, Vector3 toSun) const {
  if (spot.inland < 0) return 1;
  float hidden = 0;
  // Nine steps of 7 go 63 along the ray to the sun; hills beyond that cast no shadow here. The
  // ground's greatest rise above the ray decides: 7 gives full shade, and 3.5 gives 0.81.
  for (int step = 1; step <= kShadowSteps; ++step) {
    const Vector3 onRay = spot.place + toSun * (kGridStep * static_cast<float>(step));
    hidden = std::max(hidden, at(onRay.x, onRay.z).place.y - onRay.y);
  }
  return mix(1, kLightBehindHills, hidden / kGridStep);
}

const Survey::Spot& Survey::spot(int column, int row) const {
  // Numbers beyond the edge mean the nearest spot, so callers may ask for neighbours freely.
  return spots_[clamp(row, 0, rows_ - 1) * columns_ + clamp(column, 0, columns_ - 1)];
}

Survey::Spot Survey::at(float x, float z) const {
  // Outside the grid the answer is the edge, and its `place` is there too, not at the point asked
  // for.
  const Vector2 onGrid = (Vector2{x, z} - landscape_.low) / kGridStep;
  const int column = roundedDown(onGrid.x), row = roundedDown(onGrid.y);
  const auto between = [](const Spot& a, const Spot& b, float part) {
    return Spot{lerp(a.place, b.place, part), mix(a.inland, b.inland, part), mix(a.room, b.room, part),
                mix(a.light, b.light, part)};
  };
  const float across = onGrid.x - static_cast<float>(column);
  return between(between(spot(column, row), spot(column + 1, row), across),
                 between(spot(column, row + 1), spot(column + 1, row + 1), across), onGrid.y - static_cast<float>(row));
}

Colour Survey::soilAt(const Spot& spot) const {
  Colour colour = landscape_.grass;
  const float fraying = 0.22f * waves(spot.place, 17, 6);
  for (const Landscape::Soil& soil : landscape_.soils) {
    // Measured in radii, so 1 is the rim of the ellipse. The fraying moves that rim by up to 0.22.
    // A later soil covers an earlier one.
    const Vector2 away{(spot.place.x - soil.at.x) / soil.radii.x, (spot.place.z - soil.at.y) / soil.radii.y};
    colour = lerp(colour, soil.colour, ramp(1.1f, 0.65f, away.length() + fraying));
  }
  // The light is already in this colour, so callers must not apply it again.
  return colour * (spot.light * (1 + 0.05f * waves(spot.place, 11, 7) + 0.05f * waves(spot.place, 37, 8)));
}

}  // namespace GlobalMap
