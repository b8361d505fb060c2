#include "engine/navigation/navigation_mesh.h"

#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshQuery.h>

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/navigation/mesh_tiles.h"
#include "engine/navigation/path_graph.h"

namespace {

constexpr int kSearchNodes = 256;
// How far off the mesh a path may begin or end.
constexpr float kPathReach = 1;
constexpr float kHair = 0.01f;

struct LinkPlan {
  Vector3 from;
  Vector3 to;
  bool bothWays;
  std::uint32_t walkers;
};

dtQueryFilter filterFor(int areas) {
  dtQueryFilter filter;
  filter.setIncludeFlags(static_cast<unsigned short>(areas));
  return filter;
}

}  // namespace

struct NavigationMesh::Inside {
  Measures measures;
  MeshTiles tiles;
  std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> query{dtAllocNavMeshQuery(), dtFreeNavMeshQuery};

  std::map<int, LinkPlan> links;
  int nextLink = 1;
  bool linksChanged = false;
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

  explicit Inside(const Measures& given) : measures(given), tiles(given) {
    query->init(&tiles.mesh(), kSearchNodes);
    refreshGraph();
  }

  // Does the work that holes and links have left behind.
  void refresh() {
    const bool tilesChanged = tiles.refresh();
    if (!std::exchange(linksChanged, false) && !tilesChanged) return;
    refreshGraph();
    ++version;
  }

  void refreshGraph() {
    std::vector<PathGraph::Link> ends;
    for (const auto& [number, link] : links) {
      auto from = locate(link.from, kPathReach, kAllAreas);
      auto to = locate(link.to, kPathReach, kAllAreas);
      if (!from || !to) continue;
      ends.push_back({from->polygon, to->polygon, from->point, to->point, link.walkers});
      if (link.bothWays) ends.push_back({to->polygon, from->polygon, to->point, from->point, link.walkers});
    }
    graph.rebuild(tiles.mesh(), tiles.all(), ends);
    standIns.clear();
  }

  std::optional<MeshPoint> locate(Vector3 point, float radius, int areas) {
    dtQueryFilter filter = filterFor(areas);
    float half[3] = {radius, radius + measures.climb, radius};
    MeshPoint found;
    query->findNearestPoly(&point.x, half, &filter, &found.polygon, &found.point.x);
    if (!found.polygon) return {};
    tiles.toGround(found);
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
  inside_->tiles.build(std::move(shapes));
}

int NavigationMesh::addHole(const NavigationHole& hole) {
  return inside_->tiles.addHole(hole);
}

void NavigationMesh::removeHole(int hole) {
  inside_->tiles.removeHole(hole);
}

int NavigationMesh::addLink(Vector3 from, Vector3 to, bool bothWays, int walkers) {
  inside_->linksChanged = true;
  inside_->links[inside_->nextLink] = {from, to, bothWays, static_cast<std::uint32_t>(walkers)};
  return inside_->nextLink++;
}

void NavigationMesh::removeLink(int link) {
  if (inside_->links.erase(link)) inside_->linksChanged = true;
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
  in.tiles.toGround(best);
  return best;
}

bool NavigationMesh::holds(const MeshPoint& place) {
  inside_->refresh();
  return inside_->tiles.mesh().isValidPolyRef(place.polygon);
}
