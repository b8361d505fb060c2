/*
 * Builds the meshes of ground tiles, one TileMaker for each, with the work spread over the cores.
 * A maker samples the shape on the corners of a grid, cuts its triangles where sharp covers end,
 * paints soft covers into the colours of the corners, and then sets plants and rocks on top.
 * Everything after the sampling reads mostly from the samples, blended within a triangle or a
 * square of the grid. Looks and bare grounds are gathered beforehand and only read by the makers,
 * so these share no state that they change.
 */
#include "game/locations/kit/land_tile.h"

#include <algorithm>
#include <cmath>
#include <memory_resource>
#include <unordered_map>

#include "engine/looks/shapes.h"
#include "engine/platform/all_cores.h"
#include "game/locations/kit/built_model.h"
#include "game/locations/kit/kit.h"
#include "game/locations/kit/land_shape.h"

namespace {

constexpr int kSteps = 16;
constexpr int kCorners = (kSteps + 1) * (kSteps + 1);
constexpr float kStep = kTileSize / kSteps;
// A face with 0.8 upward leans about 37 degrees; what is steeper is drawn as rock.
constexpr float kSteep = 0.8f;   // the upward part of a face from which on it is bare rock
constexpr float kNowhere = -99;  // a depth at which nothing grows
constexpr float kRimWidth = 0.6f;
constexpr float kMottle = 0.07f;
constexpr float kFaintBorder = 0.02f;
// The camera looks down so steeply that a metre of height hides this much ground.
constexpr float kHiddenByMetre = 0.58f;
constexpr float kHeightOfSurvivor = 1.5f;
constexpr float kSmallestShare = 0.33f;  // of its size, to which a plant or a rock can be kept low
constexpr float kRoomForTrees = 1.8f;
constexpr float kLowGrowthInsteadOfTrees = 2;  // metres

// A place in a triangle of the grid, by how much it has of each corner.
using Blend = Vector3;
using Polygon = std::vector<Blend>;
using Looks = std::unordered_map<const Growth*, const Look*>;

// The ground is a grid of triangles. Where a sharp border runs through one it is cut there, so nothing is drawn twice;
// soft covers are only painted on the corners.
class TileMaker {
 public:
  TileMaker(const LandShape& shape, const Looks& looks, Vector2 middle, const std::vector<const BareGround*>& bare)
      : shape_(shape), looks_(looks), middle_(middle), bare_(bare) {
    samples_.reserve(kCorners);
    // The samples keep their lists in the room of this tile, so cores do not compete for the heap,
    // and they must not outlive the maker.
    for (int corner = 0; corner < kCorners; ++corner) samples_.push_back(shape.at(placeOf(corner), &room_));
  }

  Mesh make() {
    for (int row = 0; row < kSteps; ++row) {
      for (int column = 0; column < kSteps; ++column) {
        const int a = row * (kSteps + 1) + column, b = a + kSteps + 1, c = b + 1, d = a + 1;
        // Its seam runs along the border of a path, and not across it.
        const float less = differenceOf(b, d) - differenceOf(a, c);
        // Where neither way stands out, the seams alternate like a chessboard, so the grid shows
        // no common slant.
        const bool leansRight = std::abs(less) > kFaintBorder ? less > 0 : (row + column) % 2;
        addTriangle(leansRight ? Corners{a, b, c} : Corners{a, b, d});
        addTriangle(leansRight ? Corners{a, c, d} : Corners{d, b, c});
      }
    }
    grow();
    return std::move(mesh_);
  }

 private:
  using Corners = std::array<int, 3>;

  Vector2 low() const { return middle_ - Vector2{kTileSize, kTileSize} / 2; }
  Vector2 placeOf(int corner) const {
    return low() +
           Vector2{static_cast<float>(corner % (kSteps + 1)), static_cast<float>(corner / (kSteps + 1))} * kStep;
  }
  Vector3 own(Vector2 place, float height) const { return {place.x - middle_.x, height, place.y - middle_.y}; }

  template <class Read>
  Vector3 valuesAt(const Corners& corners, Read read) const {
    return {read(samples_[corners[0]]), read(samples_[corners[1]]), read(samples_[corners[2]])};
  }

  // How much the soft covers change between two corners.
  float differenceOf(int one, int other) const {
    // The lowest layer is left out, as it lies everywhere.
    float difference = 0;
    for (std::size_t layer = 1; layer < shape_.layers().size(); ++layer) {
      const float soft = shape_.layers()[layer].cover->soft;
      if (soft <= 0) continue;
      const auto part = [&](int corner) { return smoothStep(0, 1, samples_[corner].inLayer[layer] / soft + 0.5f); };
      difference += std::abs(part(one) - part(other));
    }
    return difference;
  }

  void addTriangle(const Corners& corners) {
    if (addCliffFace(corners)) return;
    Polygon left{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
    // Goes from the top layer down. Each sharp layer takes its part of what is left and the rest
    // falls to those below; the ground is deep everywhere and takes the last. Soft layers are
    // skipped, for surfaceAt paints them, except the lowest, which has to close the triangle.
    for (std::size_t layer = shape_.layers().size(); layer-- > 0 && left.size() >= 3;) {
      if (layer > 0 && shape_.layers()[layer].cover->soft > 0) continue;
      const Vector3 depths = valuesAt(corners, [&](const auto& sample) { return sample.inLayer[layer]; });
      if (depths.x <= 0 && depths.y <= 0 && depths.z <= 0) continue;
      // Nothing can be left for lower layers, so the triangle is done.
      if (depths.x > 0 && depths.y > 0 && depths.z > 0) return addPolygon(corners, left, layer);
      // With depths 1, -1 and -1 the border crosses two sides in their middles: this layer gets
      // the small triangle at the first corner, and the four-sided rest goes on down.
      addPolygon(corners, partOf(left, depths), layer);
      left = partOf(left, -depths);
    }
  }

  // Where the values are above 0.
  static Polygon partOf(const Polygon& polygon, Vector3 values) {
    Polygon part;
    for (std::size_t corner = 0; corner < polygon.size(); ++corner) {
      const Blend from = polygon[corner], to = polygon[(corner + 1) % polygon.size()];
      const float here = dot(from, values), there = dot(to, values);
      if (here > 0) part.push_back(from);
      // The point where the value passes 0. One end is above and the other is not, so the divisor
      // is never 0. A corner at exactly 0 is not pushed by the line above but enters here as a
      // crossing, so both parts keep it.
      if ((here > 0) != (there > 0)) part.push_back(lerp(from, to, here / (here - there)));
    }
    return part;
  }

  bool addCliffFace(const Corners& corners) {
    Vector3 points[3];
    const Edge* edge = nullptr;
    for (int corner = 0; corner < 3; ++corner) {
      const LandShape::Sample& sample = samples_[corners[corner]];
      points[corner] = own(placeOf(corners[corner]), sample.height);
      // Any corner above the plain is enough. Banks that lead down into water name no edge here
      // and are covered like other ground.
      if (sample.height > 0) edge = sample.raisedBy;
    }
    const Vector3 facing = cross(points[1] - points[0], points[2] - points[0]).normalised();
    if (!edge || facing.y > kSteep) return false;
    for (int corner = 0; corner < 3; ++corner) {
      // Each face has corners of its own, so light breaks sharply from one to the next. The band
      // depends on height alone, and its stripes run level around the rock.
      MeshVertex vertex{.position = points[corner]};
      vertex.setNormal(facing);
      const float band = hills(points[corner].y * 2.5f, 0, shape_.seed());
      vertex.setColour(edge->face * (samples_[corners[corner]].light * (0.75f + 0.3f * band)));
      mesh_.indices.push_back(static_cast<std::uint32_t>(mesh_.vertices.size()));
      mesh_.vertices.push_back(vertex);
    }
    return true;
  }

  void addPolygon(const Corners& corners, const Polygon& polygon, std::size_t layer) {
    if (polygon.size() < 3) return;
    // A fan around the first corner. That is enough because a triangle cut by straight lines has
    // no dents.
    const std::uint32_t first = vertexAt(corners, polygon[0], layer);
    std::uint32_t before = vertexAt(corners, polygon[1], layer);
    for (std::size_t next = 2; next < polygon.size(); ++next) {
      const std::uint32_t vertex = vertexAt(corners, polygon[next], layer);
      mesh_.indices.insert(mesh_.indices.end(), {first, std::exchange(before, vertex), vertex});
    }
  }

  Colour toneOf(const Cover& cover, Vector2 place, float depth) const {
    // Darkens the outermost 0.6 metres: with rim 0.5, a depth of 0.3 leaves three quarters of the
    // tone.
    const float rim = cover.rim * (1 - clamp01(depth / kRimWidth));
    return toneAt(cover.tones, patches(place, cover.patch, shape_.seed() + 3)) * (1 - rim);
  }

  // The colour and the relief of a sharp layer, with the soft ones that lie on it.
  template <class Depth>
  std::pair<Colour, float> surfaceAt(Vector2 place, std::size_t layer, Depth depthOf) const {
    const Cover& sharp = *shape_.layers()[layer].cover;
    Colour tone = toneOf(sharp, place, depthOf(layer));
    float relief = sharp.relief;
    for (std::size_t above = layer + 1; above < shape_.layers().size(); ++above) {
      const Cover& cover = *shape_.layers()[above].cover;
      // A soft cover is half there at its border. With soft at 2 it begins a metre outside and is
      // full a metre inside. Sharp layers count as 0, since the polygon has already been cut along
      // them.
      const float part = cover.soft > 0 ? smoothStep(0, 1, depthOf(above) / cover.soft + 0.5f) : 0;
      if (part == 0) continue;
      tone = lerp(tone, toneOf(cover, place, depthOf(above)), part);
      relief = mix(relief, cover.relief, part);
    }
    return {tone, relief};
  }

  std::uint32_t vertexAt(const Corners& corners, Blend blend, std::size_t layer) {
    const Vector2 place = placeOf(corners[0]) * blend.x + placeOf(corners[1]) * blend.y + placeOf(corners[2]) * blend.z;
    // The half rounds, and the ten keep a place that falls a hair short of the tile from going
    // below 0, where the cast would be undefined. 0.25 metres become 260.
    const auto inMillimetres = [](float metres) { return static_cast<std::uint64_t>(metres * 1000 + 10.5f); };
    // Triangles share a corner if layer and place agree. Two layers never do, which keeps the
    // border between them sharp. Each place has 16 bits, so a tile has to stay under 65 metres.
    const std::uint64_t key = layer << 32 | inMillimetres(place.x - low().x) << 16 | inMillimetres(place.y - low().y);
    // The number is taken before the vertex is pushed, so it is the one this vertex is about to
    // get. Nothing may be added to the mesh in between.
    const auto [known, isNew] = vertices_.try_emplace(key, static_cast<std::uint32_t>(mesh_.vertices.size()));
    if (!isNew) return known->second;

    const auto blended = [&](auto read) { return dot(blend, valuesAt(corners, read)); };
    const auto [tone, relief] = surfaceAt(
        place, layer, [&](std::size_t of) { return blended([&](const auto& sample) { return sample.inLayer[of]; }); });
    const float light = blended([](const auto& sample) { return sample.light; }) *
                        (1 + kMottle * relief * 4 * (patches(place, 1.1f, 5) - 0.5f));
    MeshVertex vertex{.position = own(place, blended([](const auto& sample) { return sample.height; }))};
    // The ground is flat for the feet, and uneven for a low sun.
    const Vector3 tilt{patches(place, 2.5f, 6) - 0.5f, 0, patches(place, 2.5f, 8) - 0.5f};
    vertex.setNormal((kUp + tilt * relief).normalised());
    vertex.setColour(tone * light);
    mesh_.vertices.push_back(vertex);
    return known->second;
  }

  // What the grid says between its corners.
  template <class Read>
  float between(Vector2 place, Read read) const {
    const Vector2 steps = (place - low()) / kStep;
    // On the far side of the tile steps is 16, where no square begins; the last one is used, with
    // a share of 1.
    const int column = std::min(towardZero(steps.x), kSteps - 1), row = std::min(towardZero(steps.y), kSteps - 1);
    const auto along = [&](int inRow) {
      const int first = inRow * (kSteps + 1) + column;
      return mix(read(samples_[first]), read(samples_[first + 1]), steps.x - static_cast<float>(column));
    };
    return mix(along(row), along(row + 1), steps.y - static_cast<float>(row));
  }

  float depthIn(std::size_t layer, Vector2 place) const {
    return between(place, [&](const auto& sample) { return sample.inLayer[layer]; });
  }

  bool liesOpen(std::size_t layer, Vector2 place) const {
    for (std::size_t above = layer + 1; above < shape_.layers().size(); ++above) {
      // Its own cover above does not count, so two layers of the same cover do not bar each other.
      // Any other cover does, a core on its surrounding cover included.
      if (shape_.layers()[above].cover != shape_.layers()[layer].cover && depthIn(above, place) > 0) return false;
    }
    return true;
  }

  void grow() {
    for (std::size_t layer = 0; layer < shape_.layers().size(); ++layer) {
      // A metre of slack is left, because a border can still pass between corners that lie just
      // outside.
      if (std::ranges::all_of(samples_, [&](const auto& sample) { return sample.inLayer[layer] < -1; })) continue;
      for (const Growth& growth : shape_.layers()[layer].cover->growth) {
        sow(growth, [&](Vector2 place) {
          // The ground is 1000 deep and counts as 99 here, so a growth whose range ends at 99 has
          // no inner limit on it.
          return liesOpen(layer, place) ? std::min(depthIn(layer, place), -kNowhere) : kNowhere;
        });
      }
    }
    for (std::size_t edge = 0; edge < shape_.edges().size(); ++edge) {
      for (const Growth& growth : shape_.edges()[edge]->growth) {
        // One corner on a path spoils the squares around it: halfway between 2 and -99 the depth
        // is -48.5, and growth keeps clear of the path.
        const auto depthAt = [&](const auto& sample) { return sample.isOnPath ? kNowhere : sample.inEdge[edge]; };
        sow(growth, [&](Vector2 place) {
          const float depth = between(place, depthAt), last = growth.depth.y;
          const bool isInsteadOfTrees = shape_.edges()[edge]->rise >= 0 && depth > last &&
                                        depth < last + kLowGrowthInsteadOfTrees && headroomAt(place) < kRoomForTrees;
          // Low growth goes on where trees would have to be too low. If its range ends at 1.5, a
          // place at depth 3 with headroom 1.2 counts as 1.5 and is sown.
          return isInsteadOfTrees ? last : depth;
        });
      }
    }
  }

  template <class Depth>
  void sow(const Growth& growth, Depth depthAt) {
    const Look& look = *looks_.at(&growth);
    for (Sprout& sprout : sproutsOf(growth, low(), low() + Vector2{kTileSize, kTileSize}, shape_.seed())) {
      const float depth = depthAt(sprout.place);
      if (depth < growth.depth.x || depth > growth.depth.y) continue;
      const Vector3 onGround{sprout.place.x, 0, sprout.place.y};
      // Half of its reach to the side, so leaves may hang a little over a bare ground while the
      // stem stays off it.
      const float girth = look.bounds.halfSize.x * sprout.size / 2;
      if (std::ranges::any_of(bare_, [&](const BareGround* bare) { return bare->covers(onGround, girth); })) continue;

      const float foot = between(sprout.place, [](const auto& sample) { return sample.height; });
      // Measured against the tallest of its kind, so all shrink alike and keep their differences.
      // With headroom 2.4, ground at 0.4 and a tallest of 4 the share is 0.5. What would need less
      // than a third is left out, and so is all that stands above the headroom.
      const float share = (headroomAt(sprout.place) - foot) / (look.bounds.highest().y * growth.sizes.y);
      if (share < kSmallestShare) continue;
      sprout.size *= std::min(share, 1.0f);
      // Taken after the shrinking, since a plant kept low may no longer hide anything.
      const float top = foot + look.bounds.highest().y * sprout.size;
      if (hidesSurvivor(sprout.place, top, girth)) continue;
      // What is tall reaches up out of the dusk.
      const float light = between(sprout.place, [](const auto& sample) { return sample.light; });
      sprout.addTo(mesh_, look, own(sprout.place, foot), top - foot > 2 ? std::min(light * 1.25f, 1.0f) : light);
    }
  }

  float headroomAt(Vector2 place) const {
    return between(place, [](const auto& sample) { return sample.headroom; });
  }

  bool hidesSurvivor(Vector2 place, float top, float girth) const {
    if (top < kHeightOfSurvivor) return false;
    // Looks for the ground that its top covers in the picture. A top at 3.5 hides 2 * 0.58 = 1.16
    // metres behind it, and half the girth is added; if one can walk there, the plant is dropped.
    return shape_.beyond(place + kView * ((top - kHeightOfSurvivor) * kHiddenByMetre + girth / 2)) < 0;
  }

  const LandShape& shape_;
  const Looks& looks_;
  Vector2 middle_;
  const std::vector<const BareGround*>& bare_;
  // Has to stand before samples_ and vertices_: members go in reverse order, and both hold memory
  // from this room.
  std::pmr::monotonic_buffer_resource room_;
  std::vector<LandShape::Sample> samples_;
  std::pmr::unordered_map<std::uint64_t, std::uint32_t> vertices_{&room_};
  Mesh mesh_;
};

// Of all that can grow on that land.
Looks looksOn(const LandShape& shape) {
  Looks looks;
  const auto note = [&](const std::vector<Growth>& growths) {
    // The address of the growth is the key, and sow looks it up by the same one, so a growth that
    // is not noted here would throw there.
    for (const Growth& growth : growths) looks[&growth] = &lookNamed(growth.look);
  };
  for (const LandShape::Layer& layer : shape.layers()) note(layer.cover->growth);
  for (const Edge* edge : shape.edges()) note(edge->growth);
  return looks;
}

}  // namespace

std::vector<Mesh> landTiles(const LandShape& shape, const std::vector<Vector2>& middles) {
  // Looks and placements are worked out when first asked for, so that happens before the cores share the work.
  const Looks looks = looksOn(shape);
  std::vector<std::vector<const BareGround*>> bare;
  for (const Vector2 middle : middles)
    bare.push_back(BareGround::touching({{middle.x, 0, middle.y}, kOne * (kTileSize / 2)}));

  // All places exist before the work begins, so each core writes to its own and the order stays
  // that of middles.
  std::vector<Mesh> tiles(middles.size());
  onAllCores(tiles.size(),
             [&](std::size_t tile) { tiles[tile] = TileMaker(shape, looks, middles[tile], bare[tile]).make(); });
  return tiles;
}
