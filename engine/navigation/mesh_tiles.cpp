/*
 * Keeps a Detour mesh in step with shapes and holes, tile by tile, in two stages. Building sorts
 * the shapes into tiles and works out the layers of those whose digest has changed, on all cores;
 * adding or removing a hole only marks the tiles it reaches. Refreshing then cuts the holes into
 * the layers of the marked tiles and swaps them in the mesh. It has to follow a build before
 * heights are looked up, because the lookup points into layers that a build replaces.
 */
#include "engine/navigation/mesh_tiles.h"

#include <recastnavigation/DetourAlloc.h>
#include <recastnavigation/DetourNavMesh.h>

#include <cmath>

#include "engine/platform/all_cores.h"

namespace {

constexpr int kMostTiles = 4096;
constexpr int kMostPolygonsOfTile = 1024;
// Ground farther than this from the middle of the world is scenery.
constexpr float kWorldReach = 200;

// FNV-1a
void digest(std::uint64_t& sum, const void* data, std::size_t size) {
  const auto* bytes = static_cast<const unsigned char*>(data);
  for (std::size_t i = 0; i < size; ++i) sum = (sum ^ bytes[i]) * 0x100000001b3;
}

std::uint64_t digestOf(const std::vector<const NavigationShape*>& shapes) {
  std::uint64_t sum = 0xcbf29ce484222325;
  for (const NavigationShape* shape : shapes) {
    digest(sum, &shape->kind, sizeof shape->kind);
    digest(sum, &shape->placement, sizeof shape->placement);
    digest(sum, &shape->halfSize, sizeof shape->halfSize);
    digest(sum, &shape->area, sizeof shape->area);
    // The corners themselves are digested, not their address, so the same triangles in a new list
    // leave the tile alone.
    if (shape->triangles) digest(sum, shape->triangles->data(), shape->triangles->size() * sizeof(Vector3));
  }
  return sum;
}

}  // namespace

// The table of layers is as long as the mesh's limit of tiles, so the index of a tile in the mesh
// always fits it.
MeshTiles::MeshTiles(const NavigationMesh::Measures& measures)
    : measures_(measures),
      size_(measures.cell * kTileCells),
      mesh_(dtAllocNavMesh(), dtFreeNavMesh),
      layerOfTile_(kMostTiles) {
  dtNavMeshParams parameters{};
  parameters.tileWidth = size_;
  parameters.tileHeight = size_;
  parameters.maxTiles = kMostTiles;
  parameters.maxPolys = kMostPolygonsOfTile;
  mesh_->init(&parameters);
}

MeshTiles::~MeshTiles() = default;

// Both ends are included. Bounds beyond the reach of the world are clamped, so they count towards
// the outermost tiles instead of adding new ones.
template <class Visit>
void MeshTiles::visit(const Bounds& bounds, Visit visit) const {
  const auto tileAt = [&](float place) { return roundedDown(clamp(place, -kWorldReach, kWorldReach) / size_); };
  for (int z = tileAt(bounds.lowest().z); z <= tileAt(bounds.highest().z); ++z) {
    for (int x = tileAt(bounds.lowest().x); x <= tileAt(bounds.highest().x); ++x) visit(Place{x, z});
  }
}

void MeshTiles::build(std::vector<NavigationShape> shapes) {
  shapes_ = std::move(shapes);
  std::map<Place, std::vector<const NavigationShape*>> wanted;
  for (const auto& [place, tile] : tiles_) wanted[place];  // also those that have lost all their shapes
  for (const NavigationShape& shape : shapes_) {
    Bounds bounds = shape.bounds();
    // Walls next door keep their distance across the edge of the tile.
    const float margin = measures_.radius + 4 * measures_.cell;
    bounds.halfSize += {margin, 0, margin};
    visit(bounds, [&](Place place) { wanted[place].push_back(&shape); });
  }
  struct Change {
    Place place;
    Tile* tile;
    const std::vector<const NavigationShape*>* parts;
  };
  // Pointers into both maps stay good while tiles are added, as a std::map doesn't move its
  // elements.
  std::vector<Change> changes;
  for (const auto& [place, parts] : wanted) {
    Tile& tile = tiles_[place];
    const std::uint64_t sum = digestOf(parts);
    if (std::exchange(tile.shapes, sum) != sum) changes.push_back({place, &tile, &parts});
  }
  // Each job writes to its own tile only and leaves the mesh alone, so the jobs need no lock.
  onAllCores(changes.size(), [&](std::size_t number) {
    const auto& [place, tile, parts] = changes[number];
    tile->layers = buildLayers(measures_, place.first, place.second, *parts);
    tile->stale = true;
  });
  stale_ = stale_ || !changes.empty();
}

// Numbers start at 1 and aren't reused, so removing a hole twice does nothing the second time.
int MeshTiles::addHole(const NavigationHole& hole) {
  holes_[nextHole_] = hole;
  touch(hole);
  return nextHole_++;
}

void MeshTiles::removeHole(int hole) {
  const auto found = holes_.find(hole);
  if (found == holes_.end()) return;
  touch(found->second);
  holes_.erase(found);
}

// A box may be turned, so its half diagonal counts: half sides of 3 and 4 reach 5 metres, plus the
// radius of the walker.
Bounds MeshTiles::reachOf(const NavigationHole& hole) const {
  const float reach = (hole.round ? hole.halfSize.x : std::hypot(hole.halfSize.x, hole.halfSize.z)) + measures_.radius;
  return {hole.centre, {reach, hole.halfSize.y, reach}};
}

void MeshTiles::touch(const NavigationHole& hole) {
  visit(reachOf(hole), [&](Place place) {
    if (const auto tile = tiles_.find(place); tile != tiles_.end()) tile->second.stale = stale_ = true;
  });
}

bool MeshTiles::refresh() {
  if (!std::exchange(stale_, false)) return false;
  for (auto& [place, tile] : tiles_) {
    if (tile.stale) rebuild(place, tile);
  }
  return true;
}

void MeshTiles::rebuild(Place place, Tile& tile) {
  // The old tiles go first, because Detour refuses a second tile at the same place and layer.
  for (const dtTileRef old : tile.built) mesh_->removeTile(old, nullptr, nullptr);
  tile.built.clear();
  tile.stale = false;

  const auto middle = [&](int number) { return (static_cast<float>(number) + 0.5f) * size_; };
  // Without limit in height, so that a hole is matched by its ground plan alone. Tile -1 has its
  // middle at -0.5 sizes.
  const Bounds bounds{{middle(place.first), 0, middle(place.second)},
                      {size_ / 2, std::numeric_limits<float>::max(), size_ / 2}};
  std::vector<const NavigationHole*> cuts;
  for (const auto& [number, hole] : holes_) {
    if (reachOf(hole).touches(bounds)) cuts.push_back(&hole);
  }

  for (std::size_t layer = 0; layer < tile.layers.size(); ++layer) {
    const TileData data =
        buildTile(measures_, place.first, place.second, static_cast<int>(layer), tile.layers[layer], cuts);
    if (!data.data) continue;
    dtTileRef reference = 0;
    // On success the mesh owns the data and frees it with the tile; on failure it still belongs to
    // this method.
    if (dtStatusSucceed(mesh_->addTile(data.data, data.size, DT_TILE_FREE_DATA, 0, &reference))) {
      tile.built.push_back(reference);
      layerOfTile_[mesh_->decodePolyIdTile(reference)] = &tile.layers[layer];
    } else {
      dtFree(data.data);
    }
  }
}

// The pointers lead into the mesh's own store, so they should not be kept beyond the next refresh.
std::vector<const dtMeshTile*> MeshTiles::all() const {
  std::vector<const dtMeshTile*> all;
  for (const auto& [place, tile] : tiles_) {
    for (const dtTileRef reference : tile.built) all.push_back(mesh().getTileByRef(reference));
  }
  return all;
}

void MeshTiles::toGround(MeshPoint& place) const {
  const TileLayer& layer = *layerOfTile_[mesh_->decodePolyIdTile(place.polygon)];
  const float x = (place.point.x - layer.low[0]) / measures_.cell;
  const float z = (place.point.z - layer.low[2]) / measures_.cell;
  const int own = layer.heightAt(static_cast<int>(x), static_cast<int>(z));
  // No ground in the cell below: the height of the polygon stays.
  if (own < 0) return;

  // Between the middles of the four cells around; a ledge among them counts as one's own height.
  const int firstX = roundedDown(x - 0.5f), firstZ = roundedDown(z - 0.5f);
  // Heights belong to the middles of cells, hence the half. At x = 3.2 the first cell is 2 and the
  // part 0.7, so cell 3 weighs 70 percent.
  const float partX = x - 0.5f - static_cast<float>(firstX), partZ = z - 0.5f - static_cast<float>(firstZ);
  const auto height = [&](int dx, int dz) {
    const int there = layer.heightAt(firstX + dx, firstZ + dz);
    const float step = static_cast<float>(std::abs(there - own)) * measures_.cellHeight;
    return static_cast<float>(there < 0 || step > measures_.cell ? own : there);
  };
  const float mean = mix(mix(height(0, 0), height(1, 0), partX), mix(height(0, 1), height(1, 1), partX), partZ);
  place.point.y = layer.low[1] + mean * measures_.cellHeight;
}
