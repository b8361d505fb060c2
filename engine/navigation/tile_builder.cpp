/*
 * Makes walkable ground for one tile in two stages. buildLayers rasterises the shapes into a
 * Recast heightfield, strips what nobody can stand on, keeps a distance from walls and splits the
 * rest into layers of cells. buildTile takes one such layer, cuts the holes into a copy of it and
 * turns that into Detour's tile data. Since the layer itself stays whole, it can be built again
 * with other holes without rasterising anew. Both stages need the same measures, because a layer
 * stores its heights and places in cells.
 */
#include "engine/navigation/tile_builder.h"

#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourTileCacheBuilder.h>
#include <recastnavigation/Recast.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <memory>
#include <optional>

namespace {

// In world units. The field starts at least this far below the lowest shape, so that undersides do
// not end up clamped at its floor.
constexpr float kHeadroomBelow = 1;
// How far the outline of the mesh may stray from the cells, in cells.
constexpr float kOutlineError = 1.3f;

// Recast's objects come from its own allocation functions and have to go back through the matching
// free function, not through delete.
template <class T, void (*Free)(T*)>
struct Freed {
  void operator()(T* thing) const { Free(thing); }
};
using Heightfield = std::unique_ptr<rcHeightfield, Freed<rcHeightfield, rcFreeHeightField>>;
using CompactHeightfield = std::unique_ptr<rcCompactHeightfield, Freed<rcCompactHeightfield, rcFreeCompactHeightfield>>;
using LayerSet = std::unique_ptr<rcHeightfieldLayerSet, Freed<rcHeightfieldLayerSet, rcFreeHeightfieldLayerSet>>;

// Zero means null area to Recast and Detour, so areas move up by one: 0 is stored as 1 and 2 as 3.
// buildTile takes the one off again when it sets the flags.
unsigned char storedArea(int area) {
  return static_cast<unsigned char>(area == kNotWalkable ? RC_NULL_AREA : area + 1);
}

// Where an upright line through a cell runs inside a shape, and whether the top is flat enough to stand on.
struct Column {
  // Both ends are world heights; turning them into cells is left to the visitor.
  float bottom;
  float top;
  bool standable;
};

// Keeps a reference to the shape, which must outlive it, and inverts the placement once for all
// cells. Triangles must not come here: whatever is not a box is treated as round.
class ColumnFinder {
 public:
  ColumnFinder(const NavigationShape& shape, float cell, float slope)
      : shape_(shape), back_(shape.placement.inverse()), margin_(cell / 2), flat_(std::cos(toRadians(slope))) {}

  std::optional<Column> at(float x, float z) const {
    return shape_.kind == NavigationShape::Kind::Box ? throughBox(x, z) : throughRound(x, z);
  }

 private:
  std::optional<Column> throughBox(float x, float z) const {
    // The line starts at world height 0 and climbs one world unit per step, so the number of steps
    // to a side is already the world height where it is met.
    Vector3 start = back_.point({x, 0, z});
    Vector3 step = back_.direction(kUp);
    float enter = -std::numeric_limits<float>::infinity();
    float leave = std::numeric_limits<float>::infinity();
    float topSlope = 0;
    // Narrows the stretch between enter and leave to what lies between two opposite sides. For an
    // unturned box of half height 0.5 centred at height 2, `from` is -2 and `pace` 1, which gives
    // 1.5 and 2.5. It returns false once nothing is left.
    auto cut = [&](float from, float pace, float half, Vector3 axis) {
      float scale = shape_.placement.direction(axis).length();
      // With the scale multiplied back in, this is the cosine between up and the normal of the
      // side: 1 for a level top, about 0.87 for one tipped by 30 degrees.
      float steepness = std::fabs(pace) * scale;
      // Sides that stand upright get half a cell more, so that a thin wall never slips between two lines.
      if (steepness < 0.01f) return std::fabs(from) * scale <= half * scale + margin_;
      float first = (-half - from) / pace;
      float second = (half - from) / pace;
      enter = std::max(enter, std::min(first, second));
      // The line leaves through the side that it reaches first on its way up, so that side is the
      // top and its slope decides about standing.
      if (std::max(first, second) < leave) {
        leave = std::max(first, second);
        topSlope = steepness;
      }
      return enter <= leave;
    };
    bool hit = cut(start.x, step.x, shape_.halfSize.x, kRight) && cut(start.y, step.y, shape_.halfSize.y, kUp) &&
               cut(start.z, step.z, shape_.halfSize.z, kForward);
    // An end that is still infinite means that no pair of sides bounded the line, so there is no
    // height to report.
    if (!hit || !std::isfinite(enter) || !std::isfinite(leave)) return {};
    return Column{enter, leave, topSlope >= flat_};
  }

  // Serves balls and pillars. Just position and scale count, so a pillar stands upright whatever
  // its rotation. The wider of the two horizontal scales makes the radius.
  std::optional<Column> throughRound(float x, float z) const {
    Vector3 centre = shape_.placement.position();
    Vector3 scale = shape_.placement.scale();
    float width = std::max(std::fabs(scale.x), std::fabs(scale.z));
    float radius = shape_.halfSize.x * width;
    // Half a cell nearer than it really is, so that a thin pillar between two lines is still hit.
    float away = std::hypot(x - centre.x, z - centre.z) - margin_;
    if (away > radius) return {};
    // Half the height of the ball at this distance: with radius 1 and 0.6 away it is 0.8. Divided
    // by the radius it is also the upward part of the normal there, so 0.8 passes a slope of 45
    // degrees (0.71), while 0.6, found 0.8 away, does not.
    float rise = std::sqrt(std::max(0.0f, radius * radius - std::max(0.0f, away) * std::max(0.0f, away)));
    bool standable = radius > 0 && rise / radius >= flat_;
    if (shape_.kind == NavigationShape::Kind::Pillar) {
      // halfSize.y includes the round caps, so the straight part adds what exceeds the radius:
      // radius 0.5 and half height 1 give 1 in the middle. A pillar shorter than its own width
      // stays a ball.
      rise = std::max(rise, rise + shape_.halfSize.y * std::fabs(scale.y) - radius);
    }
    return Column{centre.y - rise, centre.y + rise, standable};
  }

  const NavigationShape& shape_;
  Matrix back_;
  float margin_;
  float flat_;
};

template <class Visit>
void visitColumns(const NavigationShape& shape, const Bounds& bounds, const rcHeightfield& field, float slope,
                  Visit visit) {
  ColumnFinder finder(shape, field.cs, slope);
  auto cellOf = [&](float place, float start) { return static_cast<int>(std::floor((place - start) / field.cs)); };
  Vector3 low = bounds.lowest();
  Vector3 high = bounds.highest();
  // One cell more on each side, because the finder widens shapes by half a cell. A shape beside
  // the field gets an empty range.
  int firstX = std::max(0, cellOf(low.x, field.bmin[0]) - 1);
  int lastX = std::min(field.width - 1, cellOf(high.x, field.bmin[0]) + 1);
  int firstZ = std::max(0, cellOf(low.z, field.bmin[2]) - 1);
  int lastZ = std::min(field.height - 1, cellOf(high.z, field.bmin[2]) + 1);
  for (int z = firstZ; z <= lastZ; ++z) {
    for (int x = firstX; x <= lastX; ++x) {
      auto column = finder.at(field.bmin[0] + (static_cast<float>(x) + 0.5f) * field.cs,
                              field.bmin[2] + (static_cast<float>(z) + 0.5f) * field.cs);
      if (column) visit(x, z, *column);
    }
  }
}

void addSolid(rcContext& context, rcHeightfield& field, const NavigationShape& shape, const Bounds& bounds,
              float slope) {
  constexpr float kRounding = 0.02f;
  visitColumns(shape, bounds, field, slope, [&](int x, int z, const Column& column) {
    // The small addition keeps a bottom at 2.99 cells, meant as 3, from dropping to 2.
    float bottom = std::floor((column.bottom - field.bmin[1]) / field.ch + kRounding);
    float top = std::round((column.top - field.bmin[1]) / field.ch);
    // Low stops one short of the maximum, so that a span at least one cell thick still fits: a
    // plate with both faces at 5 becomes 5 to 6.
    auto low = static_cast<unsigned short>(clamp(bottom, 0.0f, RC_SPAN_MAX_HEIGHT - 1.0f));
    auto high = static_cast<unsigned short>(clamp(top, low + 1.0f, static_cast<float>(RC_SPAN_MAX_HEIGHT)));
    // Where spans merge and their tops are at most one cell apart, Recast keeps the larger area
    // number. Ground that is not walkable is zero and loses there, which is why forbid goes over
    // it again later.
    rcAddSpan(&context, field, x, z, low, high, column.standable ? storedArea(shape.area) : RC_NULL_AREA, 1);
  });
}

void addTriangles(rcContext& context, rcHeightfield& field, const NavigationShape& shape, float slope) {
  std::vector<Vector3> corners;
  corners.reserve(shape.triangles->size());
  for (Vector3 corner : *shape.triangles) corners.push_back(shape.placement.point(corner));
  float flat = std::cos(toRadians(slope));
  for (std::size_t i = 0; i + 2 < corners.size(); i += 3) {
    // The order of the corners decides which way a triangle faces. One that faces down or is too
    // steep still goes in as an obstacle, but without ground on top.
    Vector3 normal = cross(corners[i + 1] - corners[i], corners[i + 2] - corners[i]).normalised();
    unsigned char area = normal.y >= flat ? storedArea(shape.area) : RC_NULL_AREA;
    // Recast reads three floats from each pointer, so x, y and z must lie in a row in Vector3.
    rcRasterizeTriangle(&context, &corners[i].x, &corners[i + 1].x, &corners[i + 2].x, area, field, 1);
  }
}

// Ground inside or right below a shape that nobody may walk on.
void forbid(rcCompactHeightfield& compact, const rcHeightfield& field, const NavigationShape& shape,
            const Bounds& bounds, float slope, float climb) {
  // The field just lends its grid, which the compact one shares, so x and z fit both.
  visitColumns(shape, bounds, field, slope, [&](int x, int z, const Column& column) {
    const rcCompactCell& cell = compact.cells[x + z * compact.width];
    for (unsigned i = cell.index; i < cell.index + static_cast<unsigned>(cell.count); ++i) {
      float floor = compact.bmin[1] + static_cast<float>(compact.spans[i].y) * compact.ch;
      // The slack makes up for heights rounded to cells. With 0.2, a shape from 1 to 2 forbids
      // floors from 0.8 to 2.2.
      if (floor >= column.bottom - climb && floor <= column.top + climb) compact.areas[i] = RC_NULL_AREA;
    }
  });
}

// The arrays are copied in full, since the layer set frees its own when buildLayers ends. Recast's
// second ground axis, y, is z here.
TileLayer copied(const rcHeightfieldLayer& layer) {
  TileLayer copy;
  std::copy_n(layer.bmin, 3, copy.low);
  std::copy_n(layer.bmax, 3, copy.high);
  copy.lowestHeight = layer.hmin;
  copy.highestHeight = layer.hmax;
  copy.width = layer.width;
  copy.depth = layer.height;
  copy.firstX = layer.minx;
  copy.lastX = layer.maxx;
  copy.firstZ = layer.miny;
  copy.lastZ = layer.maxy;
  std::size_t cells = static_cast<std::size_t>(layer.width) * layer.height;
  copy.heights.assign(layer.heights, layer.heights + cells);
  copy.areas.assign(layer.areas, layer.areas + cells);
  copy.connections.assign(layer.cons, layer.cons + cells);
  return copy;
}

// Walkers are points on the mesh, so a hole is wider than its obstacle by their radius.
void cut(TileLayer& layer, const NavigationMesh::Measures& measures, const NavigationHole& hole) {
  // The mesh may come closer to somebody than to other obstacles, by half a radius.
  float margin = hole.isSomebody ? measures.radius / 2 : measures.radius;
  float width = hole.halfSize.x + margin;
  float depth = hole.halfSize.z + margin;
  // A turned rectangle stays within the circle through its corners, whatever its heading: 3 by 4
  // reaches 5.
  float reach = hole.round ? width : std::hypot(width, depth);
  // Turning the offsets of cells back by the heading lets the hole be tested as an upright
  // rectangle.
  Rotation back = Rotation::about(kUp, -hole.heading);
  auto cellOf = [&](float place, float start) { return static_cast<int>(std::floor((place - start) / measures.cell)); };
  int firstX = std::max(0, cellOf(hole.centre.x - reach, layer.low[0]));
  int lastX = std::min(layer.width - 1, cellOf(hole.centre.x + reach, layer.low[0]));
  int firstZ = std::max(0, cellOf(hole.centre.z - reach, layer.low[2]));
  int lastZ = std::min(layer.depth - 1, cellOf(hole.centre.z + reach, layer.low[2]));
  for (int z = firstZ; z <= lastZ; ++z) {
    for (int x = firstX; x <= lastX; ++x) {
      int cell = x + z * layer.width;
      float ground = layer.low[1] + static_cast<float>(layer.heights[cell]) * measures.cellHeight;
      // A walker standing here fills the space from the ground up to its height, and this must
      // overlap the hole. With height 2 and ground at 0, a hole that starts at 2.5 leaves the cell
      // open.
      bool inTheWay =
          ground < hole.centre.y + hole.halfSize.y && ground + measures.height > hole.centre.y - hole.halfSize.y;
      if (!inTheWay) continue;
      Vector3 away{layer.low[0] + (static_cast<float>(x) + 0.5f) * measures.cell - hole.centre.x, 0,
                   layer.low[2] + (static_cast<float>(z) + 0.5f) * measures.cell - hole.centre.z};
      if (!hole.round) away = back * away;
      bool inside =
          hole.round ? away.squaredLength() < width * width : std::fabs(away.x) < width && std::fabs(away.z) < depth;
      // The null area is enough to keep a cell out of the regions; its height and connections
      // stay.
      if (inside) layer.areas[cell] = DT_TILECACHE_NULL_AREA;
    }
  }
}

}  // namespace

std::vector<TileLayer> buildLayers(const NavigationMesh::Measures& measures, int tileX, int tileZ,
                                   const std::vector<const NavigationShape*>& shapes) {
  if (shapes.empty()) return {};
  std::vector<Bounds> bounds;
  for (const NavigationShape* shape : shapes) bounds.push_back(shape->bounds());
  Bounds all = bounds.front();
  for (const Bounds& each : bounds) all.include(each);

  // The tile is worked out with a margin, so that walls beyond its edge keep their distance too.
  float cell = measures.cell;
  float cellHeight = measures.cellHeight;
  // Radius and height are rounded up, climb down. The hundredth absorbs float noise: 0.6 / 0.2 may
  // come out just above 3 and should not become 4.
  int radius = static_cast<int>(std::ceil(measures.radius / cell - 0.01f));
  int height = static_cast<int>(std::ceil(measures.height / cellHeight));
  int climb = static_cast<int>(std::floor(measures.climb / cellHeight + 0.01f));
  // Erosion also eats inwards from the edge of the field, by the radius, so the margin must be
  // wider than that to leave the tile's own cells alone.
  int margin = radius + 3;
  int size = kTileCells + margin * 2;
  // All three start on grids counted from the world's origin, so neighbouring tiles share cells
  // and height steps even when their lowest shapes differ.
  float low[3] = {(static_cast<float>(tileX) * kTileCells - static_cast<float>(margin)) * cell,
                  std::floor((all.lowest().y - kHeadroomBelow) / cellHeight) * cellHeight,
                  (static_cast<float>(tileZ) * kTileCells - static_cast<float>(margin)) * cell};
  float high[3] = {low[0] + static_cast<float>(size) * cell, all.highest().y + measures.height,
                   low[2] + static_cast<float>(size) * cell};

  rcContext context(false);
  Heightfield field(rcAllocHeightfield());
  rcCreateHeightfield(&context, *field, size, size, low, high, cell, cellHeight);
  for (std::size_t i = 0; i < shapes.size(); ++i) {
    if (shapes[i]->kind == NavigationShape::Kind::Triangles) {
      addTriangles(context, *field, *shapes[i], measures.slope);
    } else {
      addSolid(context, *field, *shapes[i], bounds[i], measures.slope);
    }
  }
  // The order matters: this one can make low obstacles walkable, and the next two must still be
  // able to take ledges and low passages away.
  rcFilterLowHangingWalkableObstacles(&context, climb, *field);
  rcFilterLedgeSpans(&context, height, climb, *field);
  rcFilterWalkableLowHeightSpans(&context, height, *field);

  CompactHeightfield compact(rcAllocCompactHeightfield());
  rcBuildCompactHeightfield(&context, height, climb, *field, *compact);
  // After the filters, which could make such ground walkable again, and before the erosion, so
  // that walkers keep their distance from it too.
  for (std::size_t i = 0; i < shapes.size(); ++i) {
    bool solid = shapes[i]->kind != NavigationShape::Kind::Triangles;
    if (solid && shapes[i]->area == kNotWalkable) {
      forbid(*compact, *field, *shapes[i], bounds[i], measures.slope, cellHeight);
    }
  }
  rcErodeWalkableArea(&context, radius, *compact);

  LayerSet layers(rcAllocHeightfieldLayerSet());
  // A layer has one floor per cell, so a bridge and the ground below it end up in different
  // layers. The margin is dropped here.
  rcBuildHeightfieldLayers(&context, *compact, margin, height, *layers);
  std::vector<TileLayer> result;
  for (int i = 0; i < layers->nlayers; ++i) result.push_back(copied(layers->layers[i]));
  return result;
}

TileData buildTile(const NavigationMesh::Measures& measures, int x, int z, int layerNumber, const TileLayer& source,
                   const std::vector<const NavigationHole*>& holes) {
  dtTileCacheLayerHeader header{};
  std::copy_n(source.low, 3, header.bmin);
  std::copy_n(source.high, 3, header.bmax);
  header.tx = x;
  header.ty = z;
  header.tlayer = layerNumber;
  header.hmin = static_cast<unsigned short>(source.lowestHeight);
  header.hmax = static_cast<unsigned short>(source.highestHeight);
  // The header holds bytes, so a layer may have at most 255 cells a side.
  header.width = static_cast<unsigned char>(source.width);
  header.height = static_cast<unsigned char>(source.depth);
  header.minx = static_cast<unsigned char>(source.firstX);
  header.maxx = static_cast<unsigned char>(source.lastX);
  header.miny = static_cast<unsigned char>(source.firstZ);
  header.maxy = static_cast<unsigned char>(source.lastZ);

  TileLayer carved = source;
  for (const NavigationHole* hole : holes) cut(carved, measures, *hole);
  std::vector<unsigned char> regions(carved.areas.size());
  // The layer borrows these arrays, which have to live until the build calls are done. The first
  // of those fills the regions.
  dtTileCacheLayer layer{&header,       0, carved.heights.data(), carved.areas.data(), carved.connections.data(),
                         regions.data()};

  // Declared before the outlines and the mesh, because their deleters use it and locals are
  // destroyed in reverse order.
  dtTileCacheAlloc allocator;
  int climb = static_cast<int>(measures.climb / measures.cellHeight);
  std::unique_ptr<dtTileCacheContourSet, std::function<void(dtTileCacheContourSet*)>> outlines(
      dtAllocTileCacheContourSet(&allocator), [&](auto* set) { dtFreeTileCacheContourSet(&allocator, set); });
  std::unique_ptr<dtTileCachePolyMesh, std::function<void(dtTileCachePolyMesh*)>> mesh(
      dtAllocTileCachePolyMesh(&allocator), [&](auto* made) { dtFreeTileCachePolyMesh(&allocator, made); });
  // Each step works on the result of the one before, and the first failure skips the rest.
  bool built = dtStatusSucceed(dtBuildTileCacheRegions(&allocator, layer, climb)) &&
               dtStatusSucceed(dtBuildTileCacheContours(&allocator, layer, climb, kOutlineError, *outlines)) &&
               dtStatusSucceed(dtBuildTileCachePolyMesh(&allocator, *outlines, *mesh));
  if (!built || mesh->npolys == 0) return {};
  // One bit for each area, with the shift of storedArea undone: stored 1 gives 1, stored 3 gives
  // 4. The flags have 16 bits, so areas from 0 to 15 fit.
  for (int i = 0; i < mesh->npolys; ++i) mesh->flags[i] = static_cast<unsigned short>(1 << (mesh->areas[i] - 1));

  dtNavMeshCreateParams parts{};
  parts.verts = mesh->verts;
  parts.vertCount = mesh->nverts;
  parts.polys = mesh->polys;
  parts.polyAreas = mesh->areas;
  parts.polyFlags = mesh->flags;
  parts.polyCount = mesh->npolys;
  // Detour steps through the polygons by this width, so it must match the one they were built
  // with.
  parts.nvp = DT_VERTS_PER_POLYGON;
  parts.walkableHeight = measures.height;
  parts.walkableRadius = measures.radius;
  parts.walkableClimb = measures.climb;
  parts.tileX = x;
  parts.tileY = z;
  parts.tileLayer = layerNumber;
  parts.cs = measures.cell;
  parts.ch = measures.cellHeight;
  parts.buildBvTree = true;
  std::copy_n(header.bmin, 3, parts.bmin);
  std::copy_n(header.bmax, 3, parts.bmax);
  TileData result;
  // Detour copies everything into one block of its own, so the mesh may be freed on return.
  if (!dtCreateNavMeshData(&parts, &result.data, &result.size)) return {};
  return result;
}
