/*
 * Finds ways over the polygons of a Detour mesh and the links between them. rebuild() makes a node
 * of each polygon and stores with it the edges that lead into it, so a search can spread backwards
 * from the goal and serve many starts. findPath() gets such a search, settles the start in it,
 * follows the steps to the goal and pulls a string through the openings on the way. Whoever calls
 * it can ask connected() first, which compares islands of ground and hops over links. Nodes,
 * searches and islands are good only until the next rebuild.
 */
#include "engine/navigation/path_graph.h"

#include <recastnavigation/DetourNavMesh.h>

#include <algorithm>
#include <functional>
#include <span>

namespace {

constexpr float kUnreached = std::numeric_limits<float>::max();
// How many goals keep their search, and how far a goal may move before its search starts afresh.
constexpr std::size_t kKeptSearches = 8;
// This many goals that were asked for once are remembered, so that a second request can be told
// from a first.
constexpr std::size_t kRecentGoals = 8;
constexpr float kGoalDrift = 1;
// Against a first way of 10, a second of 9.5 is dropped and one of 8.5 is taken.
constexpr float kClearlyShorter = 0.9f;      // of two ways of the same length he keeps to one
constexpr unsigned char kInsideTile = 0xff;  // the side of a border between polygons of one tile

Vector3 vertex(const dtMeshTile& tile, const dtPoly& polygon, int corner) {
  // The remainder closes the ring: in a polygon of five corners, edge 4 runs from corner 4 to
  // corner 0.
  const float* v = &tile.verts[polygon.verts[corner % polygon.vertCount] * 3];
  return {v[0], v[1], v[2]};
}

// Its left and right end, as seen by someone who comes into the polygon.
std::pair<Vector3, Vector3> opening(const dtMeshTile& tile, const dtPoly& polygon, const dtLink& border) {
  const Vector3 right = vertex(tile, polygon, border.edge), left = vertex(tile, polygon, border.edge + 1);
  if (border.side == kInsideTile || (border.bmin == 0 && border.bmax == 255)) return {left, right};
  // A border between tiles may be open along a part of the edge only, given in 255ths from its
  // right end. On an edge 10 long, bmin 0 and bmax 51 leave the first 2 from the right.
  return {lerp(right, left, border.bmax / 255.0f), lerp(right, left, border.bmin / 255.0f)};
}

bool knows(const dtNavMesh& mesh, std::uint32_t polygon, std::uint32_t neighbour) {
  const dtMeshTile* tile;
  const dtPoly* own;
  // This lookup does not check the reference, so it has to belong to a polygon that is in the mesh
  // now.
  mesh.getTileAndPolyByRefUnsafe(polygon, &tile, &own);
  for (unsigned at = own->firstLink; at != DT_NULL_LINK; at = tile->links[at].next) {
    if (tile->links[at].ref == neighbour) return true;
  }
  return false;
}

// Twice the area of a triangle seen from above; its sign tells the side.
float side(Vector3 a, Vector3 b, Vector3 c) {
  // Positive where c lies to the right of the way from a to b, in the sense in which openings have
  // a right end, and 0 on the line. With a at the origin, b at z = 1 and c at x = 1 it is 1.
  return (c.x - a.x) * (b.z - a.z) - (b.x - a.x) * (c.z - a.z);
}

// Where a way probably crosses an opening: near the next point, but not hugging the corners.
Vector3 crossingPoint(Vector3 left, Vector3 right, Vector3 next) {
  constexpr float kFromCorner = 0.35f;
  Vector3 width = right - left;
  float square = width.squaredLength();
  // A link's edge has both ends in one point, and the division below would fail on it.
  if (square == 0) return left;
  // In an opening 10 wide, a next point abreast of 1 gives a crossing at 3.5, and one abreast of 5
  // a crossing at 5.
  return left + width * clamp(dot(next - left, width) / square, kFromCorner, 1 - kFromCorner);
}

// Pulls a string through the openings from one point to another and adds the corners where it bends.
void pullString(const std::vector<PathPortal>& portals, Vector3 from, int fromNode, Vector3 to, NavigationPath& path,
                std::vector<int>& cornerNodes) {
  int count = static_cast<int>(portals.size());
  auto addCorner = [&](Vector3 corner, int portal) {
    // Neighbouring openings often share a corner, which must not enter the path twice.
    if (path.corners.back() == corner) return;
    path.corners.push_back(corner);
    // The end point can arrive here with the number count, which no portal has; it lies in the
    // node behind the last one. Without portals this gives -1, and the corner belongs to the node
    // where the stretch began.
    portal = std::min(portal, count - 1);
    cornerNodes.push_back(portal < 0 ? fromNode : portals[portal].node);
  };
  // What can be reached straight from the last corner lies between the two sides.
  Vector3 apex = from, left = from, right = from;
  int leftAt = -1, rightAt = -1;
  const auto bendRound = [&](Vector3 corner, int portal) {
    addCorner(corner, portal);
    apex = left = right = corner;
    return leftAt = rightAt = portal;
  };
  for (int i = 0; i <= count; ++i) {
    const Vector3 nextLeft = i < count ? portals[i].left : to;
    const Vector3 nextRight = i < count ? portals[i].right : to;
    if (side(apex, right, nextRight) <= 0) {
      // Where one side crosses the other, the string bends, and goes on from there.
      if (apex != right && side(apex, left, nextRight) <= 0) {
        // The openings after the bend have to be judged again from the new corner. If the left
        // side was last moved at portal 2 and the crossing shows at 5, the loop goes on with 3.
        i = bendRound(left, leftAt);
        continue;
      }
      right = nextRight;
      rightAt = i;
    }
    if (side(apex, left, nextLeft) >= 0) {
      if (apex != left && side(apex, right, nextLeft) >= 0) {
        i = bendRound(right, rightAt);
        continue;
      }
      left = nextLeft;
      leftAt = i;
    }
  }
  // The end may already be there as the last bend. A path that consists of its start alone still
  // gets an end, even in the same place, so it has two corners.
  if (path.corners.back() == to && path.corners.size() > 1) return;
  path.corners.push_back(to);
  cornerNodes.push_back(portals.empty() ? fromNode : portals.back().node);
}

}  // namespace

float distanceToStretch(Vector3 point, Vector3 from, Vector3 to) {
  const Vector3 way = (to - from).atHeight(0), away = (point - from).atHeight(0);
  const float square = way.squaredLength();
  // Heights are left out, and a stretch without length counts as its first point. From (3, 4) to a
  // stretch from (0, 0) to (10, 0), seen from above, the nearest place is at 0.3 of the way and
  // the distance 4.
  return distance(away, way * (square == 0 ? 0 : clamp01(dot(away, way) / square)));
}

int PathGraph::nodeOf(std::uint32_t polygon) const {
  unsigned salt;
  unsigned tile;
  unsigned index;
  mesh_->decodePolyId(polygon, salt, tile, index);
  // Nodes of one tile lie in a row in the order of its polygons: if the tile's first node is 40,
  // its polygon 3 is node 43. The polygon must come from the mesh as it was at the last rebuild.
  return firstNodeOfTile_[tile] + static_cast<int>(index);
}

void PathGraph::rebuild(const dtNavMesh& mesh, const std::vector<const dtMeshTile*>& tiles,
                        const std::vector<Link>& links) {
  // Only the pointer is kept, so the mesh has to outlive its use here; the links are copied.
  mesh_ = &mesh;
  links_ = links;
  nodes_.clear();
  edges_.clear();
  // Searches and islands speak in node numbers, which are about to be given out anew.
  searches_.clear();
  recentGoals_.clear();
  islands_.clear();
  firstNodeOfTile_.assign(mesh.getMaxTiles(), 0);

  // All nodes come before the first edge, because an edge may lead to a tile that is later in the
  // list and nodeOf() needs its first number.
  for (const dtMeshTile* tile : tiles) {
    std::uint32_t base = mesh.getPolyRefBase(tile);
    firstNodeOfTile_[mesh.decodePolyIdTile(base)] = static_cast<int>(nodes_.size());
    for (int i = 0; i < tile->header->polyCount; ++i) {
      const dtPoly& polygon = tile->polys[i];
      Node node{base | static_cast<std::uint32_t>(i), 0, 0, polygon.flags, {}, 0};
      for (int c = 0; c < polygon.vertCount; ++c) node.centre += vertex(*tile, polygon, c) / polygon.vertCount;
      for (int c = 0; c < polygon.vertCount; ++c) {
        node.reach = std::max(node.reach, distance(node.centre, vertex(*tile, polygon, c)));
      }
      nodes_.push_back(node);
    }
  }

  const std::multimap<int, Edge> lacking = edgesKnownOneWay(tiles);
  int next = 0;
  for (const dtMeshTile* tile : tiles) {
    // The count runs through tiles and polygons in the same order as above, so it names the node
    // of each polygon.
    for (int i = 0; i < tile->header->polyCount; ++i, ++next) {
      const dtPoly& polygon = tile->polys[i];
      Node& node = nodes_[next];
      node.firstEdge = static_cast<int>(edges_.size());
      for (unsigned at = polygon.firstLink; at != DT_NULL_LINK; at = tile->links[at].next) {
        const auto [left, right] = opening(*tile, polygon, tile->links[at]);
        edges_.push_back({nodeOf(tile->links[at].ref), -1, left, right});
      }
      for (auto [edge, end] = lacking.equal_range(next); edge != end; ++edge) edges_.push_back(edge->second);
      for (std::size_t l = 0; l < links_.size(); ++l) {
        if (links_[l].toPolygon != node.polygon) continue;
        // A link is stored with the polygon where it ends, as other edges are. Both ends of its
        // opening are its start, which makes that the crossing point.
        edges_.push_back({nodeOf(links_[l].fromPolygon), static_cast<int>(l), links_[l].from, links_[l].from});
      }
      node.edgeCount = static_cast<int>(edges_.size()) - node.firstEdge;
    }
  }
}

// Detour gives an edge on a tile's border at most four neighbours. Those beyond know it, and it does not know them.
std::multimap<int, PathGraph::Edge> PathGraph::edgesKnownOneWay(const std::vector<const dtMeshTile*>& tiles) const {
  std::multimap<int, Edge> lacking;
  for (const dtMeshTile* tile : tiles) {
    for (int i = 0; i < tile->header->polyCount; ++i) {
      const dtPoly& polygon = tile->polys[i];
      const std::uint32_t own = mesh_->getPolyRefBase(tile) | static_cast<std::uint32_t>(i);
      for (unsigned at = polygon.firstLink; at != DT_NULL_LINK; at = tile->links[at].next) {
        const dtLink& border = tile->links[at];
        if (border.side == kInsideTile || knows(*mesh_, border.ref, own)) continue;
        const auto [left, right] = opening(*tile, polygon, border);
        // The opening was measured for someone coming into this polygon. The missing edge leads
        // the other way, so left and right change places.
        lacking.insert({nodeOf(border.ref), {nodeOf(own), -1, right, left}});
      }
    }
  }
  return lacking;
}

const std::vector<int>& PathGraph::islands(std::uint32_t areas) {
  for (const Islands& known : islands_) {
    if (known.areas == areas) return known.labels;
  }
  // A label is the number of the first node found on the island, and -1 marks ground that the mask
  // does not allow.
  std::vector<int> labels(nodes_.size(), -1);
  std::vector<int> open;
  for (int first = 0; first < static_cast<int>(nodes_.size()); ++first) {
    if (labels[first] >= 0 || !(nodes_[first].areaBit & areas)) continue;
    labels[first] = first;
    open.push_back(first);
    while (!open.empty()) {
      const Node& node = nodes_[open.back()];
      open.pop_back();
      for (int e = node.firstEdge; e < node.firstEdge + node.edgeCount; ++e) {
        int from = edges_[e].from;
        // Links are left out, since they may lead one way or be closed to some. Ground edges lead
        // both ways, so following them backwards still finds the whole island.
        if (edges_[e].link >= 0 || labels[from] >= 0 || !(nodes_[from].areaBit & areas)) continue;
        labels[from] = first;
        open.push_back(from);
      }
    }
  }
  return islands_.emplace_back(Islands{areas, std::move(labels)}).labels;
}

bool PathGraph::connected(int start, int goal, std::uint32_t areas) {
  const std::vector<int>& labels = islands(areas);
  if (labels[start] < 0 || labels[goal] < 0) return false;
  if (labels[start] == labels[goal]) return true;
  if (links_.empty()) return false;

  // Islands hang together by links only, and a link may lead one way.
  std::vector<int> reached{labels[start]};
  // The list grows while it is read. With one-way links from A to B and from B to C, a start on A
  // reaches B, then C; a start on C finds nothing.
  for (std::size_t i = 0; i < reached.size(); ++i) {
    for (const Link& link : links_) {
      if (!(link.walkers & areas)) continue;
      int from = labels[nodeOf(link.fromPolygon)];
      int to = labels[nodeOf(link.toPolygon)];
      if (from != reached[i] || to < 0 || std::ranges::find(reached, to) != reached.end()) continue;
      if (to == labels[goal]) return true;
      reached.push_back(to);
    }
  }
  return false;
}

void PathGraph::around(int start, Vector3 centre, float radius, std::uint32_t areas, std::vector<int>& found) const {
  // The list is both the queue and the record of what was seen. The start is in it whatever its
  // area or distance; others join through openings that touch the circle, seen from above.
  found.assign(1, start);
  for (std::size_t i = 0; i < found.size(); ++i) {
    const Node& node = nodes_[found[i]];
    for (const Edge& edge : std::span(edges_).subspan(node.firstEdge, node.edgeCount)) {
      if (edge.link >= 0 || !(nodes_[edge.from].areaBit & areas) || std::ranges::count(found, edge.from)) continue;
      if (distanceToStretch(centre, edge.left, edge.right) <= radius) found.push_back(edge.from);
    }
  }
}

void PathGraph::begin(Search& search, int goal, Vector3 target, std::uint32_t areas) {
  search.goal = goal;
  search.target = target;
  search.areas = areas;
  search.steps.assign(nodes_.size(), {kUnreached, -1, -1, false, {}});
  // The goal costs nothing and has no next step; its crossing is the target itself, from which the
  // first distances are measured.
  search.steps[goal] = {0, -1, -1, false, target};
  search.open.assign(1, {0, goal});
}

PathGraph::Search& PathGraph::searchFor(int goal, Vector3 target, std::uint32_t areas) {
  for (Search& search : searches_) {
    if (search.goal != goal || search.areas != areas) continue;
    search.lastUse = ++uses_;
    // The search keeps its first target, so small moves add up: a goal that creeps on by 0.3 at a
    // time starts it afresh with the fourth step, at 1.2. Until then the path still ends at the
    // goal's true place, as the last stretch is pulled to it.
    if (distance(search.target, target) > kGoalDrift) begin(search, goal, target, areas);
    return search;
  }
  // A goal that is asked for the first time gets one hasty search; the second time it is worth a lasting one.
  std::pair<int, std::uint32_t> wanted{goal, areas};
  if (std::ranges::find(recentGoals_, wanted) == recentGoals_.end()) {
    if (recentGoals_.size() == kRecentGoals) recentGoals_.erase(recentGoals_.begin());
    recentGoals_.push_back(wanted);
    // The hasty search is a single one for all goals, and the next new goal overwrites it.
    begin(single_, goal, target, areas);
    return single_;
  }
  if (searches_.size() < kKeptSearches) searches_.emplace_back();
  Search& oldest = *std::ranges::min_element(searches_, {}, &Search::lastUse);
  oldest.lastUse = ++uses_;
  begin(oldest, goal, target, areas);
  return oldest;
}

// Spreads from the goal until the start is settled. With `from` it hurries towards it and can't be continued
// afterwards.
bool PathGraph::reach(Search& search, int start, const Vector3* from) {
  std::vector<Step>& steps = search.steps;
  auto guess = [&](Vector3 point) { return from ? distance(point, *from) : 0; };
  // A lasting search goes on from where the last start left it, and a start that is settled
  // already costs nothing.
  while (!steps[start].settled) {
    if (search.open.empty()) return false;
    std::ranges::pop_heap(search.open, std::greater<>());
    int at = search.open.back().second;
    search.open.pop_back();
    // A cheaper way to a node adds a second entry and leaves the old one in the heap. The cheapest
    // comes out first, and the later ones are passed over here.
    if (steps[at].settled) continue;
    steps[at].settled = true;

    const Node& node = nodes_[at];
    for (int e = node.firstEdge; e < node.firstEdge + node.edgeCount; ++e) {
      const Edge& edge = edges_[e];
      Step& step = steps[edge.from];
      if (step.settled || !(nodes_[edge.from].areaBit & search.areas)) continue;
      if (edge.link >= 0 && !(links_[edge.link].walkers & search.areas)) continue;
      Vector3 crossing = crossingPoint(edge.left, edge.right, steps[at].crossing);
      float cost = steps[at].cost + distance(steps[at].crossing, edge.link < 0 ? crossing : links_[edge.link].to);
      // Costs count from the goal backwards: a target 4 beyond the end of a link that is 3 long
      // makes 7 at the link's start.
      if (edge.link >= 0) cost += distance(links_[edge.link].from, links_[edge.link].to);
      if (cost >= step.cost) continue;
      step = {cost, e, at, false, crossing};
      search.open.push_back({cost + guess(crossing), edge.from});
      std::ranges::push_heap(search.open, std::greater<>());
    }
  }
  return true;
}

// Whether the way on from a polygon leads through one that he has just left.
bool PathGraph::comesBack(const Search& search, int at, int left) {
  while (at != search.goal && at != left) at = search.steps[at].next;
  return at == left;
}

// The most promising way out of the polygon where he stands, but for one that was tried before. The search tells the
// best one out of its middle only.
PathGraph::Exit PathGraph::bestExit(const Search& search, int start, Vector3 from, int tried) const {
  const Step& first = search.steps[start];
  Exit best;
  if (first.next != tried) best = {first.cost + distance(first.crossing, from), first.edge, first.next};
  const Node& node = nodes_[start];
  for (const Edge& way : std::span(edges_).subspan(node.firstEdge, node.edgeCount)) {
    const int other = way.from;
    const Step& step = search.steps[other];
    // The first choice trusts settled costs only. A second way may start from a cost that could
    // still fall, because findPath() measures it by its real length afterwards.
    const bool isKnown = step.settled || (tried >= 0 && step.cost < kUnreached);
    if (way.link >= 0 || !isKnown || other == tried || comesBack(search, other, start)) continue;
    for (int e = nodes_[other].firstEdge; e < nodes_[other].firstEdge + nodes_[other].edgeCount; ++e) {
      // Edges are stored where they lead to, so the ways out of the start are found with the
      // neighbour.
      if (edges_[e].from != start || edges_[e].link >= 0) continue;
      // The search placed its crossing with a view to the goal; here it is placed near the one who
      // walks.
      const Vector3 crossing = crossingPoint(edges_[e].left, edges_[e].right, from);
      const float guess = step.cost + distance(step.crossing, crossing) + distance(crossing, from);
      if (guess < best.guess) best = {guess, e, other};
    }
  }
  return best;
}

void PathGraph::findPath(int start, Vector3 from, int goal, Vector3 to, std::uint32_t areas, NavigationPath& path,
                         std::vector<int>& cornerNodes) {
  path.corners.assign(1, from);
  path.jumps.clear();
  cornerNodes.assign(1, start);
  Search& search = searchFor(goal, to, areas);
  // Only the hasty search may hurry towards the start, as a lasting one must stay good for other
  // starts. If no way is found, the path keeps its first corner alone.
  if (!reach(search, start, &search == &single_ ? &from : nullptr)) return;
  if (start == goal) return follow(search, {}, start, to, path, cornerNodes);

  const Exit exit = bestExit(search, start, from, -1);
  follow(search, exit, start, to, path, cornerNodes);
  // Over large polygons the search misjudges lengths, and may lead round the wrong side of an obstacle.
  const Exit second = bestExit(search, start, from, exit.next);
  if (second.next < 0) return;
  tried_.corners.assign(1, from);
  tried_.jumps.clear();
  triedNodes_.assign(1, start);
  follow(search, second, start, to, tried_, triedNodes_);
  if (tried_.length() > path.length() * kClearlyShorter) return;
  // Corners, jumps and nodes refer to each other by place and must change together. The path's
  // status stays as the caller set it.
  std::swap(path.corners, tried_.corners);
  std::swap(path.jumps, tried_.jumps);
  std::swap(cornerNodes, triedNodes_);
}

void PathGraph::follow(const Search& search, const Exit& exit, int start, Vector3 to, NavigationPath& path,
                       std::vector<int>& cornerNodes) {
  portals_.clear();
  int stretchStart = start;
  for (int at = start; at != search.goal;) {
    // The first step is the chosen exit, not the one the search prefers. A way that came back to
    // the start would take it again and again, which is why bestExit() leaves such ways out.
    const Edge& edge = edges_[at == start ? exit.edge : search.steps[at].edge];
    const int next = at == start ? exit.next : search.steps[at].next;
    at = next;
    if (edge.link < 0) {
      portals_.push_back({edge.left, edge.right, next});
      continue;
    }
    // No string can be pulled across a link, so the stretch before it ends exactly at its start
    // and a new one begins at its end.
    pullString(portals_, path.corners.back(), stretchStart, links_[edge.link].from, path, cornerNodes);
    // With a start, one bend and then the link, the link's start is corner 2; that number is
    // noted, and its end becomes corner 3.
    path.jumps.push_back(static_cast<int>(path.corners.size()) - 1);
    path.corners.push_back(links_[edge.link].to);
    cornerNodes.push_back(next);
    portals_.clear();
    stretchStart = next;
  }
  pullString(portals_, path.corners.back(), stretchStart, to, path, cornerNodes);
}
