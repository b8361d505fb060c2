/*
 * Answers what a place on the ground is like by measuring signed depths: metres inside each thing
 * of the plan, below 0 outside. The constructor numbers the edges and stacks the covers as layers;
 * for a place, `at` measures depths in paths, patches and edges, turns them into one depth for
 * each layer, and then works out headroom, height and light. The order of sources in the
 * constructor and in `at` must agree, for a layer finds its depth by that number. Noise drawn from
 * the seed makes borders stray, and the same place gives the same answer each time.
 */
#include "game/locations/kit/land_shape.h"

#include <algorithm>

#include "game/locations/kit/built_model.h"
#include "game/locations/kit/kit.h"

namespace {

constexpr float kFar = 1000;
constexpr float kOverlap = 3;   // thicket and cliff grow into each other
constexpr float kShore = 0.4f;  // between the water and what stands beside it
constexpr float kVerge = 0.2f;  // beside a path that leaves the place
constexpr float kWanderSize = 5;
constexpr float kRaggedSize = 2.2f;
constexpr float kStrayOfPatches = 0.4f;  // of their width: none is a clean oval
constexpr int kMostCores = 8;
// What lies between the camera and the ground where one can walk stays low at first.
constexpr float kLowStrip = 4, kHeightOfLowStrip = 1.2f;
constexpr float kRiseBehindStrip = 0.9f;  // of things, for each metre
constexpr float kFarthestInPicture = 10;
constexpr float kShareOfGround = 0.35f;  // of the height that is left there; the rest is for what grows on it

float distanceTo(Vector2 place, Vector2 from, Vector2 to) {
  const Vector2 way = to - from;
  // The share of the way is held to 0 to 1, so past an end the distance goes to that end: for (0,
  // 0) to (4, 0) and the place (6, 3), 24 / 16 is cut to 1 and the distance is 3.61. Two corners
  // at one spot would divide by zero, hence the 0.
  const float part = way.squaredLength() > 0 ? clamp01(dot(place - from, way) / way.squaredLength()) : 0;
  return distance(place, from + way * part);
}

// Metres inside an oval or a rectangle, near enough.
float inside(Vector2 place, Vector2 at, Vector2 size, float heading, bool isSquare) {
  const float cosine = std::cos(toRadians(heading)), sine = std::sin(toRadians(heading));
  const Vector2 away = place - at, half = size / 2;
  const Vector2 own{away.x * cosine - away.y * sine, away.x * sine + away.y * cosine};
  if (isSquare) return std::min(half.x - std::abs(own.x), half.y - std::abs(own.y));
  // Reach is 0 in the middle and 1 on the border. Divided by how fast it grows there, what is
  // missing to 1 becomes metres: in a circle of radius 2, a place 1 from the middle has reach 0.5
  // and slope 0.25, and 0.5 * 0.5 / 0.25 = 1.
  const float reach = Vector2{own.x / half.x, own.y / half.y}.length();
  const float slope = Vector2{own.x / (half.x * half.x), own.y / (half.y * half.y)}.length();
  const float deepest = std::min(half.x, half.y);
  // In a long oval the formula overshoots near the middle: half sizes of 4 and 1 would give almost
  // 4 along the long axis, so the shorter half caps it. In the very middle slope is 0 and that cap
  // is the answer.
  return slope > 0 ? std::min((1 - reach) * reach / slope, deepest) : deepest;
}

// Cuts every corner off; the ends stay.
std::vector<Vector2> rounded(const std::vector<Vector2>& corners) {
  if (corners.size() < 3) return corners;
  std::vector<Vector2> line{corners.front()};
  for (std::size_t corner = 1; corner + 1 < corners.size(); ++corner) {
    // Each inner corner gives way to two points, a quarter of the way to its neighbours. Three
    // corners become four points, and a second pass makes them six.
    line.push_back(lerp(corners[corner], corners[corner - 1], 0.25f));
    line.push_back(lerp(corners[corner], corners[corner + 1], 0.25f));
  }
  line.push_back(corners.back());
  return line;
}

float inside(Vector2 place, const LandPath& path) {
  // A path with fewer than two points has no stretch to be near to, so every place stays far
  // outside it.
  float nearest = kFar;
  for (std::size_t next = 1; next < path.through.size(); ++next) {
    nearest = std::min(nearest, distanceTo(place, path.through[next - 1], path.through[next]));
  }
  return path.width / 2 - nearest;
}

}  // namespace

// The bounds start inside out, so the first corner sets both of them.
LandShape::LandShape(const LandPlan& plan) : plan_(plan), low_{kFar, kFar}, high_{-kFar, -kFar} {
  for (const LandStretch& stretch : plan.outline) {
    for (const Vector2 corner : stretch.through) {
      outline_.push_back({corner, corner, edgeNumber(stretch.edge)});
      // Widened by the wander, since `beyond` may push the border outward by about that much and
      // the floor is laid within these bounds.
      low_ = {std::min(low_.x, corner.x - plan.wander), std::min(low_.y, corner.y - plan.wander)};
      high_ = {std::max(high_.x, corner.x + plan.wander), std::max(high_.y, corner.y + plan.wander)};
    }
  }
  if (outline_.size() < 3) throw std::out_of_range("a land needs an outline of three corners or more");
  for (std::size_t corner = 0; corner < outline_.size(); ++corner) {
    // The line from the last corner leads back to the first. A stretch's last line runs to the
    // first corner of the next stretch and still belongs to its own edge.
    outline_[corner].to = outline_[(corner + 1) % outline_.size()].from;
  }
  for (const LandIsland& island : plan.islands) islandEdges_.push_back(edgeNumber(island.edge));
  for (LandPath& path : plan_.paths) path.through = rounded(rounded(path.through));

  // The sources are numbered as `at` lists them. Water lies on all else.
  const Ground& ground = Kit::ground(plan.ground);
  std::size_t source = 0;
  addLayers(ground.cover, source++, 0);
  for (const CoverShare& spot : ground.spots) addLayers(spot.cover, source++, 0);
  // Edges keep their numbers as sources although dry ones are stacked before paths and water after
  // them. With two spots, a thicket, a water edge and one path cover, the sources are 0, 1 and 2,
  // 3 and 4, and 5, and the layers run 0, 1, 2, 3, 5, 4.
  const std::size_t firstEdge = source;
  const auto addEdges = [&](bool water) {
    for (std::size_t edge = 0; edge < edges_.size(); ++edge) {
      if ((edges_[edge]->rise < 0) == water) addLayers(edges_[edge]->cover, firstEdge + edge, edges_[edge]->coverFrom);
    }
  };
  addEdges(false);
  // Steps over the numbers of all edges, water too, even though its layers are not stacked yet.
  source += edges_.size();
  // Paths and patches of one cover flow together.
  const auto addLaid = [&](const std::string& cover) {
    // Without this a cover laid twice would get two sources, and its two parts would meet with a
    // border between them.
    if (std::ranges::count(laid_, cover) > 0) return;
    laid_.push_back(cover);
    addLayers(cover, source++, 0);
  };
  for (const LandPath& path : plan.paths) addLaid(path.cover);
  for (const LandPatch& patch : plan.patches) addLaid(patch.cover);
  addEdges(true);
}

std::size_t LandShape::edgeNumber(const std::string& name) {
  const Edge* edge = &Kit::edge(name);
  // Edges are told apart by address, so stretches and islands whose names lead to the same Edge
  // share one number.
  if (std::ranges::count(edges_, edge) == 0) edges_.push_back(edge);
  return static_cast<std::size_t>(std::ranges::find(edges_, edge) - edges_.begin());
}

void LandShape::addLayers(const std::string& coverName, std::size_t source, float from) {
  const std::string* name = &coverName;
  // The limit ends a chain of cores that leads back to itself.
  for (int cores = 0; cores < kMostCores && !name->empty(); ++cores) {
    const Cover& cover = Kit::cover(*name);
    layers_.push_back({&cover, source, from});
    // The start adds up down the chain: with coreFrom 1 and then 0.5, the layers begin at 0, 1 and
    // 1.5.
    from += cover.coreFrom;
    name = &cover.core;
  }
}

float LandShape::beyond(Vector2 place) const {
  return beyond(place, nullptr);
}

float LandShape::beyond(Vector2 place, std::vector<float>* toEdges) const {
  const auto note = [&](std::size_t edge, float away) {
    if (toEdges) (*toEdges)[edge] = std::min((*toEdges)[edge], away);
  };
  float nearest = kFar;
  bool isInside = false;
  for (const auto& [from, to, edge] : outline_) {
    const float away = distanceTo(place, from, to);
    nearest = std::min(nearest, away);
    note(edge, away);
    // Counts the lines crossed on the way toward greater x; an odd number means inside. One end
    // counts and the other does not, so a shared corner is not crossed twice, and a level line is
    // left out before its height could divide by zero.
    const bool passes = (from.y > place.y) != (to.y > place.y);
    if (passes && place.x < from.x + (place.y - from.y) / (to.y - from.y) * (to.x - from.x)) isInside = !isInside;
  }
  float depth = isInside ? -nearest : nearest;
  for (std::size_t number = 0; number < islandEdges_.size(); ++number) {
    const LandIsland& island = plan_.islands[number];
    const float onIsland = inside(place, island.at, island.size, island.heading, false);
    // The greater depth wins, so an island is beyond the edge too: 5 metres inside the outline but
    // 1 metre into a pond gives 1, not -5.
    depth = std::max(depth, onIsland);
    note(islandEdges_[number], -onIsland);
  }
  // The stray is added to the depth alone; the distances noted for the edges stay as measured.
  // With wander 1 and noise at 0.9 the border shifts by 0.8.
  return depth + plan_.wander * 2 * (patches(place, kWanderSize, plan_.seed + 90) - 0.5f);
}

// What lies beyond is shared out among the edges: each has what is nearest to it.
std::pmr::vector<float> LandShape::depthsInEdges(Vector2 place, float inPath, std::pmr::memory_resource* room) const {
  std::vector<float> away(edges_.size(), kFar);
  std::pmr::vector<float> depths(edges_.size(), room);
  const float depth = beyond(place, &away);
  const float stray = 3 * (patches(place, kWanderSize, plan_.seed + 92) - 0.5f);
  float inWater = -kFar;
  for (std::size_t edge = 0; edge < edges_.size(); ++edge) {
    float toOthers = kFar;
    for (std::size_t other = 0; other < edges_.size(); ++other) {
      if (other != edge) toOthers = std::min(toOthers, away[other]);
    }
    const bool isWater = edges_[edge]->rise < 0;
    // Positive while this edge is nearer than the others, plus some overlap. At depth 6, with a
    // thicket 2 away and a cliff 4 away, the thicket gets min(6, 4 - 2 + 3) = 5 and the cliff
    // min(6, 2 - 4 + 3) = 1, so both stand there.
    depths[edge] = std::min(depth, toOthers - away[edge] + (isWater ? stray : kOverlap));
    if (isWater) inWater = std::max(inWater, depths[edge]);
  }
  for (std::size_t edge = 0; edge < edges_.size(); ++edge) {
    // This needs the deepest water of the loop above, so it cannot be joined with it. One metre
    // inside water a dry edge is at most at -1.4, and on a path it is below 0.
    if (edges_[edge]->rise >= 0) depths[edge] = std::min({depths[edge], -inWater - kShore, -inPath - kVerge});
  }
  return depths;
}

bool LandShape::isNearestToWater(Vector2 place) const {
  std::vector<float> away(edges_.size(), kFar);
  beyond(place, &away);
  const auto nearest = std::ranges::min_element(away);
  return nearest != away.end() && edges_[nearest - away.begin()]->rise < 0;
}

bool LandShape::isPaved(Vector2 place) const {
  return std::ranges::any_of(plan_.paths, [&](const LandPath& path) { return inside(place, path) > 0; }) ||
         std::ranges::any_of(plan_.patches, [&](const LandPatch& patch) {
           return patch.isSquare && inside(place, patch.at, patch.size, patch.heading, true) > 0;
         });
}

LandShape::Sample LandShape::at(Vector2 place, std::pmr::memory_resource* room) const {
  std::vector<float> inLaid(laid_.size(), -kFar);
  const auto lay = [&](const std::string& cover, float depth) {
    float& deepest = inLaid[static_cast<std::size_t>(std::ranges::find(laid_, cover) - laid_.begin())];
    // The deepest of all pieces of a cover counts, which joins crossing paths into one area.
    deepest = std::max(deepest, depth);
    return depth;
  };
  float inPath = -kFar;
  for (const LandPath& path : plan_.paths) inPath = std::max(inPath, lay(path.cover, inside(place, path)));
  for (const LandPatch& patch : plan_.patches) {
    const float stray = patch.isSquare ? 0 : std::min(patch.size.x, patch.size.y) * kStrayOfPatches;
    lay(patch.cover, inside(place, patch.at, patch.size, patch.heading, patch.isSquare) +
                         stray * (patches(place, kWanderSize, plan_.seed + 96) - 0.5f));
  }
  Sample sample{.inLayer = std::pmr::vector<float>(room), .inEdge = depthsInEdges(place, inPath, room)};
  sample.inLayer.reserve(layers_.size());
  sample.isOnPath = inPath > -kVerge;

  std::vector<float> inSource{kFar};
  for (const CoverShare& spot : Kit::ground(plan_.ground).spots) {
    // The size grows with each spot, which gives every kind a noise of its own: seeds 10, 20 and
    // so on above that of the plan.
    const int seed = plan_.seed + 10 * static_cast<int>(inSource.size());
    // Turns noise into rough metres. A share of 0.4 against noise of 0.3 at size 5 gives 0.1 * 5 *
    // 0.7 = 0.35 inside; a greater share makes larger spots.
    inSource.push_back((spot.share - patches(place, spot.size, seed)) * spot.size * 0.7f);
  }
  inSource.insert(inSource.end(), sample.inEdge.begin(), sample.inEdge.end());
  inSource.insert(inSource.end(), inLaid.begin(), inLaid.end());

  // A core strays with the cover around it, and never leaves it.
  const Layer* before = nullptr;
  for (const Layer& layer : layers_) {
    float depth = inSource[layer.source] - layer.from;
    // The layers of one chain stand next to each other, so the same source as before means that
    // this is the core of the last one.
    const bool isCore = before && before->source == layer.source;
    const int seed = plan_.seed + 300 + static_cast<int>(sample.inLayer.size());
    if (isCore) depth = sample.inLayer.back() - before->cover->coreFrom;
    // Far from the border the depth stays as it is: with ragged at 0.5 the noise is used within 4
    // metres of it.
    if (std::abs(depth) < kOverlap + 2 * layer.cover->ragged) {
      depth += layer.cover->ragged * 2 * (patches(place, kRaggedSize, seed) - 0.5f);
    }
    sample.inLayer.push_back(isCore ? std::min(depth, sample.inLayer.back()) : depth);
    before = &layer;
  }
  // Has to come before raise, which keeps the ground below a share of this height. Where no edge
  // reaches, the default stands.
  if (std::ranges::any_of(sample.inEdge, [](float depth) { return depth > 0; })) sample.headroom = headroom(place);
  raise(place, sample);
  return sample;
}

// Only around the place: rocks and thickets in its middle are seen from all sides.
float LandShape::headroom(Vector2 place) const {
  for (const LandIsland& island : plan_.islands) {
    if (inside(place, island.at, island.size, island.heading, false) > 0) return kFar;
  }
  for (float way = 0; way < kFarthestInPicture;) {
    const float left = beyond(place + kView * way);
    // The first walkable ground in the direction of view decides. If it lies 3 metres on, things
    // may reach 1.2; at 8 metres it is 1.2 + 4 * 0.9 = 4.8, of which the ground itself may take
    // 1.68.
    if (left < 0) return kHeightOfLowStrip + std::max(way - kLowStrip, 0.0f) * kRiseBehindStrip;
    // The distance to the border is a fair length for the next step, and the least step keeps the
    // walk from stalling beside it.
    way += std::max(left, 0.3f);
  }
  return kFar;
}

void LandShape::raise(Vector2 place, Sample& sample) const {
  for (std::size_t number = 0; number < edges_.size(); ++number) {
    const Edge& edge = *edges_[number];
    const float depth = sample.inEdge[number];
    // The dusk under trees and cliffs begins a step before them.
    sample.light = std::min(sample.light, 1 - edge.gloom * smoothStep(0, 1, (depth + 1.5f) / (edge.gloomRun + 1.5f)));
    if (depth <= 0) continue;
    const float uneven = edge.rise > 0 ? 0.7f + 0.6f * patches(place, 4, plan_.seed + 94) : 1;
    const float height =
        std::min(edge.rise * uneven * smoothStep(0, 1, depth / edge.run), sample.headroom * kShareOfGround);
    // The strongest rise or dip wins, and the edges are not added up. raisedBy goes with it, since
    // the tiles take the colour of rock from that edge.
    if (std::abs(height) <= std::abs(sample.height)) continue;
    sample.height = height;
    sample.raisedBy = &edge;
  }
}

std::vector<Vector2> LandShape::alongPaths(float step) const {
  std::vector<Vector2> places;
  for (const LandPath& path : plan_.paths) {
    float ahead = 0;
    for (std::size_t next = 1; next < path.through.size(); ++next) {
      const Vector2 from = path.through[next - 1], to = path.through[next];
      const float length = distance(from, to);
      for (; ahead < length; ahead += step) places.push_back(lerp(from, to, ahead / length));
      // What is left of a step carries over the corner. With steps of 1.5 and two stretches of 2,
      // places lie at 0 and 1.5, then 1 into the second stretch. A stretch without length is
      // passed over before it could divide.
      ahead -= length;
    }
  }
  return places;
}
