#include "engine/navigation/navigation_mesh.h"

#include <recastnavigation/DetourAlloc.h>
#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshQuery.h>

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/navigation/path_graph.h"
#include "engine/navigation/tile_builder.h"

namespace {

constexpr int kMostTiles = 4096;
constexpr int kMostPolygonsOfTile = 1024;
constexpr int kSearchNodes = 256;
// How far off the mesh a path may begin or end.
constexpr float kPathReach = 1;
constexpr float kHair = 0.01f;
// Ground farther than this from the middle of the world is scenery.
constexpr float kWorldReach = 200;

using TilePlace = std::pair<int, int>;

struct Tile {
  std::uint64_t shapes = 0;  // a digest of what it was built from
  std::vector<TileLayer> layers;
  std::vector<dtTileRef> built;
  bool stale = false;
};

struct LinkPlan {
  Vector3 from;
  Vector3 to;
  bool bothWays;
};

dtQueryFilter filterFor(int areas) {
  dtQueryFilter filter;
  filter.setIncludeFlags(static_cast<unsigned short>(areas));
  return filter;
}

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
    if (shape->triangles) digest(sum, shape->triangles->data(), shape->triangles->size() * sizeof(Vector3));
  }
  return sum;
}

}  // namespace

struct NavigationMesh::Inside {
  Measures measures;
  float tileSize;
  std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> mesh{dtAllocNavMesh(), dtFreeNavMesh};
  std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> query{dtAllocNavMeshQuery(), dtFreeNavMeshQuery};

  std::vector<NavigationShape> shapes;
  std::map<TilePlace, Tile> tiles;
  std::vector<const TileLayer*> layerOfTile = std::vector<const TileLayer*>(kMostTiles);
  std::map<int, NavigationHole> holes;
  std::map<int, LinkPlan> links;
  int nextNumber = 1;
  bool stale = false;
  unsigned version = 1;

  PathGraph graph;
  std::vector<int> cornerNodes, nodesAround;

  // The reachable stand-in for the last goals that could not be reached.
  struct StandIn {
    int start;
    Vector3 goal;
    int areas;
    MeshPoint instead;
  };
  std::vector<StandIn> standIns;

  explicit Inside(const Measures& given) : measures(given), tileSize(given.cell * kTileCells) {
    dtNavMeshParams parameters{};
    parameters.tileWidth = tileSize;
    parameters.tileHeight = tileSize;
    parameters.maxTiles = kMostTiles;
    parameters.maxPolys = kMostPolygonsOfTile;
    mesh->init(&parameters);
    query->init(mesh.get(), kSearchNodes);
    refreshGraph();
  }

  template <class Visit>
  void visitTiles(const Bounds& bounds, Visit visit) {
    auto tileOf = [&](float place) { return roundedDown(clamp(place, -kWorldReach, kWorldReach) / tileSize); };
    for (int z = tileOf(bounds.lowest().z); z <= tileOf(bounds.highest().z); ++z) {
      for (int x = tileOf(bounds.lowest().x); x <= tileOf(bounds.highest().x); ++x) visit(TilePlace{x, z});
    }
  }

  Bounds reachOf(const NavigationHole& hole) const {
    float reach = (hole.round ? hole.halfSize.x : std::hypot(hole.halfSize.x, hole.halfSize.z)) + measures.radius;
    return {hole.centre, {reach, hole.halfSize.y, reach}};
  }

  void touch(const NavigationHole& hole) {
    visitTiles(reachOf(hole), [&](TilePlace place) {
      if (auto tile = tiles.find(place); tile != tiles.end()) tile->second.stale = stale = true;
    });
  }

  void rebuildTile(TilePlace place, Tile& tile) {
    for (dtTileRef old : tile.built) mesh->removeTile(old, nullptr, nullptr);
    tile.built.clear();
    tile.stale = false;
    std::vector<const NavigationHole*> cuts;
    Bounds bounds{
        {(static_cast<float>(place.first) + 0.5f) * tileSize, 0, (static_cast<float>(place.second) + 0.5f) * tileSize},
        {tileSize / 2, std::numeric_limits<float>::max(), tileSize / 2}};
    for (const auto& [number, hole] : holes) {
      if (reachOf(hole).touches(bounds)) cuts.push_back(&hole);
    }
    for (std::size_t i = 0; i < tile.layers.size(); ++i) {
      TileData data = buildTile(measures, place.first, place.second, static_cast<int>(i), tile.layers[i], cuts);
      if (!data.data) continue;
      dtTileRef reference = 0;
      if (dtStatusSucceed(mesh->addTile(data.data, data.size, DT_TILE_FREE_DATA, 0, &reference))) {
        tile.built.push_back(reference);
        layerOfTile[mesh->decodePolyIdTile(reference)] = &tile.layers[i];
      } else {
        dtFree(data.data);
      }
    }
  }

  // Does the work that holes and links have left behind.
  void refresh() {
    if (!stale) return;
    stale = false;
    for (auto& [place, tile] : tiles) {
      if (tile.stale) rebuildTile(place, tile);
    }
    refreshGraph();
    ++version;
  }

  void refreshGraph() {
    const dtNavMesh& built = *mesh;
    std::vector<const dtMeshTile*> all;
    for (const auto& [place, tile] : tiles) {
      for (dtTileRef reference : tile.built) all.push_back(built.getTileByRef(reference));
    }
    std::vector<PathGraph::Link> ends;
    for (const auto& [number, link] : links) {
      auto from = locate(link.from, kPathReach, kAllAreas);
      auto to = locate(link.to, kPathReach, kAllAreas);
      if (!from || !to) continue;
      ends.push_back({from->polygon, to->polygon, from->point, to->point});
      if (link.bothWays) ends.push_back({to->polygon, from->polygon, to->point, from->point});
    }
    graph.rebuild(built, all, ends);
    standIns.clear();
  }

  // Polygons are flat; the cells they were made from know every step and slope.
  void toGround(MeshPoint& place) {
    const TileLayer& layer = *layerOfTile[mesh->decodePolyIdTile(place.polygon)];
    float x = (place.point.x - layer.low[0]) / measures.cell;
    float z = (place.point.z - layer.low[2]) / measures.cell;
    int own = layer.heightAt(static_cast<int>(x), static_cast<int>(z));
    if (own < 0) return;

    // Between the middles of the four cells around; a ledge among them counts as one's own height.
    int firstX = roundedDown(x - 0.5f);
    int firstZ = roundedDown(z - 0.5f);
    float partX = x - 0.5f - static_cast<float>(firstX);
    float partZ = z - 0.5f - static_cast<float>(firstZ);
    auto height = [&](int dx, int dz) {
      int there = layer.heightAt(firstX + dx, firstZ + dz);
      float step = static_cast<float>(std::abs(there - own)) * measures.cellHeight;
      return static_cast<float>(there < 0 || step > measures.cell ? own : there);
    };
    float mean = mix(mix(height(0, 0), height(1, 0), partX), mix(height(0, 1), height(1, 1), partX), partZ);
    place.point.y = layer.low[1] + mean * measures.cellHeight;
  }

  std::optional<MeshPoint> locate(Vector3 point, float radius, int areas) {
    dtQueryFilter filter = filterFor(areas);
    float half[3] = {radius, radius + measures.climb, radius};
    MeshPoint found;
    query->findNearestPoly(&point.x, half, &filter, &found.polygon, &found.point.x);
    if (!found.polygon) return {};
    toGround(found);
    // The mesh may float above the ground by one step of its height, which is no distance.
    Vector3 away = found.point - point;
    away.y = std::max(0.0f, std::fabs(away.y) - measures.cellHeight);
    if (away.length() > radius) return {};
    return found;
  }

  // The reachable place nearest to a goal that no way leads to.
  MeshPoint nearestReachable(const MeshPoint& from, Vector3 goal, int areas) {
    int start = graph.nodeOf(from.polygon);
    for (const StandIn& known : standIns) {
      if (known.areas == areas && known.goal == goal && graph.connected(start, known.start, areas) &&
          graph.connected(known.start, start, areas)) {
        return known.instead;
      }
    }
    MeshPoint best = from;
    float nearest = distance(from.point, goal);
    for (int i = 0; i < static_cast<int>(graph.nodes().size()); ++i) {
      const PathGraph::Node& node = graph.nodes()[i];
      if (distance(node.centre, goal) - node.reach >= nearest || !graph.connected(start, i, areas)) continue;
      Vector3 point;
      query->closestPointOnPoly(node.polygon, &goal.x, &point.x, nullptr);
      if (distance(point, goal) >= nearest) continue;
      nearest = distance(point, goal);
      best = {point, node.polygon};
    }
    constexpr std::size_t kKeptStandIns = 8;
    if (standIns.size() == kKeptStandIns) standIns.erase(standIns.begin());
    standIns.push_back({start, goal, areas, best});
    return best;
  }

  // The node in which a straight walk ends, if nothing is in its way.
  std::optional<int> straight(Vector3 from, int fromNode, Vector3 to, int areas) {
    dtQueryFilter filter = filterFor(areas);
    dtRaycastHit hit{};
    std::uint32_t passed[kSearchNodes];
    hit.path = passed;
    hit.maxPath = kSearchNodes;
    query->raycast(graph.nodes()[fromNode].polygon, &from.x, &to.x, &filter, 0, &hit);
    // Corners lie on walls, so a ray to one of them may be stopped at its very end.
    if (hit.pathCount == 0 || (hit.t < 1 && (1 - hit.t) * distance(from, to) > kHair)) return std::nullopt;
    float height = to.y;
    query->getPolyHeight(passed[hit.pathCount - 1], &to.x, &height);
    if (std::fabs(height - to.y) > measures.climb) return std::nullopt;
    return graph.nodeOf(passed[hit.pathCount - 1]);
  }

  // The search knows polygons, not distances inside them: drop corners that a straight walk does without, and cut those
  // for which he would even turn back.
  void straighten(NavigationPath& path, int areas) {
    std::size_t at = 0;
    while (at + 2 < path.corners.size()) {
      bool jump = std::ranges::any_of(
          path.jumps, [&](int j) { return j == static_cast<int>(at) || j == static_cast<int>(at) + 1; });
      const Vector3 from = path.corners[at], over = path.corners[at + 1], to = path.corners[at + 2];
      // Rays along a wall or the border of a tile fail by rounding. Who stands on the next stretch needs none.
      if (jump || !(distanceToStretch(from, over, to) < kHair || straight(from, cornerNodes[at], to, areas))) {
        if (!jump && dot(over - from, to - over) < 0) cutCorner(path, at, areas);
        ++at;
        continue;
      }
      path.corners.erase(path.corners.begin() + static_cast<long>(at) + 1);
      cornerNodes.erase(cornerNodes.begin() + static_cast<long>(at) + 1);
      for (int& start : path.jumps) start -= start > static_cast<int>(at);
    }
  }

  // Meets the stretch behind the next corner as far on as can be walked straight.
  void cutCorner(NavigationPath& path, std::size_t at, int areas) {
    const Vector3 from = path.corners[at], over = path.corners[at + 1], to = path.corners[at + 2];
    for (const float part : {0.875f, 0.75f, 0.5f, 0.25f}) {
      const Vector3 place = lerp(over, to, part);
      const std::optional<int> node = straight(from, cornerNodes[at], place, areas);
      if (!node) continue;
      path.corners[at + 1] = place;
      cornerNodes[at + 1] = *node;
      return;
    }
  }
};

NavigationMesh::NavigationMesh(const Measures& measures) : inside_(std::make_unique<Inside>(measures)) {}
NavigationMesh::~NavigationMesh() = default;

void NavigationMesh::build(std::vector<NavigationShape> shapes) {
  Inside& in = *inside_;
  in.shapes = std::move(shapes);
  std::map<TilePlace, std::vector<const NavigationShape*>> wanted;
  for (const NavigationShape& shape : in.shapes) {
    Bounds bounds = shape.bounds();
    // Walls next door keep their distance across the edge of the tile.
    float margin = in.measures.radius + 4 * in.measures.cell;
    bounds.halfSize += {margin, 0, margin};
    in.visitTiles(bounds, [&](TilePlace place) { wanted[place].push_back(&shape); });
  }
  for (auto& [place, tile] : in.tiles) {
    if (!wanted.contains(place)) wanted[place] = {};
  }
  for (const auto& [place, parts] : wanted) {
    Tile& tile = in.tiles[place];
    std::uint64_t sum = digestOf(parts);
    if (tile.shapes == sum) continue;
    tile.shapes = sum;
    tile.layers = buildLayers(in.measures, place.first, place.second, parts);
    tile.stale = in.stale = true;
  }
}

int NavigationMesh::addHole(const NavigationHole& hole) {
  int number = inside_->nextNumber++;
  inside_->holes[number] = hole;
  inside_->touch(hole);
  return number;
}

void NavigationMesh::removeHole(int number) {
  auto hole = inside_->holes.find(number);
  if (hole == inside_->holes.end()) return;
  inside_->touch(hole->second);
  inside_->holes.erase(hole);
}

int NavigationMesh::addLink(Vector3 from, Vector3 to, bool bothWays) {
  inside_->stale = true;
  inside_->links[inside_->nextNumber] = {from, to, bothWays};
  return inside_->nextNumber++;
}

void NavigationMesh::removeLink(int link) {
  if (inside_->links.erase(link)) inside_->stale = true;
}

unsigned NavigationMesh::version() {
  inside_->refresh();
  return inside_->version;
}

const NavigationMesh::Measures& NavigationMesh::measures() const {
  return inside_->measures;
}

std::optional<MeshPoint> NavigationMesh::nearest(Vector3 point, float radius, int areas) {
  inside_->refresh();
  return inside_->locate(point, radius, areas);
}

bool NavigationMesh::findPath(Vector3 from, Vector3 to, int areas, NavigationPath& path) {
  auto start = nearest(from, kPathReach, areas);
  if (start) return findPath(*start, to, areas, path);
  path.clear();
  return false;
}

bool NavigationMesh::findPath(const MeshPoint& from, Vector3 to, int areas, NavigationPath& path) {
  auto goal = nearest(to, kPathReach, areas);
  if (goal) return findPath(from, *goal, areas, path);
  path.clear();
  return false;
}

bool NavigationMesh::findPath(const MeshPoint& from, const MeshPoint& to, int areas, NavigationPath& path) {
  Inside& in = *inside_;
  path.clear();
  if (!holds(from) || !holds(to)) return false;
  MeshPoint goal = to;
  int start = in.graph.nodeOf(from.polygon);
  path.status = PathStatus::Complete;
  if (!in.graph.connected(start, in.graph.nodeOf(to.polygon), static_cast<std::uint32_t>(areas))) {
    path.status = PathStatus::Partial;
    goal = in.nearestReachable(from, to.point, areas);
  }
  in.graph.findPath(start, from.point, in.graph.nodeOf(goal.polygon), goal.point, static_cast<std::uint32_t>(areas),
                    path, in.cornerNodes);
  in.straighten(path, areas);
  return true;
}

MeshTrace NavigationMesh::trace(const MeshPoint& from, Vector3 to, int areas) {
  if (!holds(from)) return {true, from.point, 0};
  dtQueryFilter filter = filterFor(areas);
  float part = 0;
  float normal[3];
  int count = 0;
  inside_->query->raycast(from.polygon, &from.point.x, &to.x, &filter, &part, normal, nullptr, &count, 0);
  MeshTrace result;
  result.interrupted = part <= 1;
  result.point = lerp(from.point, to, part);
  result.distance = distance(from.point, result.point);
  return result;
}

// Detour's own `moveAlongSurface` does not see a wall on a tile's border where the same edge also has an opening: there
// it stands still, or leaps to another wall.
MeshPoint NavigationMesh::move(const MeshPoint& from, Vector3 to, int areas) {
  if (!holds(from)) return from;
  Inside& in = *inside_;
  const float step = (to - from.point).atHeight(0).length();
  in.graph.around(in.graph.nodeOf(from.polygon), lerp(from.point, to, 0.5f), step / 2 + kHair,
                  static_cast<std::uint32_t>(areas), in.nodesAround);
  MeshPoint best = from;
  float nearest = step;
  for (const int node : in.nodesAround) {
    MeshPoint place{{}, in.graph.nodes()[node].polygon};
    in.query->closestPointOnPolyBoundary(place.polygon, &to.x, &place.point.x);  // `to` itself where it lies inside
    const float left = (to - place.point).atHeight(0).length();
    if (left >= nearest) continue;
    nearest = left;
    best = place;
  }
  in.toGround(best);
  return best;
}

bool NavigationMesh::holds(const MeshPoint& place) {
  inside_->refresh();
  return inside_->mesh->isValidPolyRef(place.polygon);
}
