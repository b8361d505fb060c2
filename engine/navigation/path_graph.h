#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "engine/maths/vector3.h"
#include "engine/navigation/navigation_path.h"

class dtNavMesh;
struct dtMeshTile;

// An opening between two polygons that a path goes through.
struct PathPortal {
  Vector3 left;
  Vector3 right;
  int node;  // the polygon behind the opening
};

// From a point to the nearest one of a straight stretch, seen from above.
float distanceToStretch(Vector3 point, Vector3 from, Vector3 to);

// The polygons of a navigation mesh as a plain graph. Searches run backwards from the goal and are kept: whoever hunts
// the same target next finds most of the work done.
class PathGraph {
 public:
  struct Link {
    std::uint32_t fromPolygon;
    std::uint32_t toPolygon;
    Vector3 from;
    Vector3 to;
    std::uint32_t walkers;  // whose mask has one of these bits
  };

  struct Node {
    std::uint32_t polygon;
    int firstEdge;
    int edgeCount;
    std::uint32_t areaBit;
    Vector3 centre;
    float reach;  // from the centre to the farthest corner
  };

  void rebuild(const dtNavMesh& mesh, const std::vector<const dtMeshTile*>& tiles, const std::vector<Link>& links);

  const std::vector<Node>& nodes() const { return nodes_; }
  int nodeOf(std::uint32_t polygon) const;

  // Whether any way leads from one polygon to the other over the given areas.
  bool connected(int start, int goal, std::uint32_t areas);

  // The polygons that one gets to from `start` without leaving a circle on the ground, `start` first.
  void around(int start, Vector3 centre, float radius, std::uint32_t areas, std::vector<int>& found) const;

  // Fills the corners and jumps of a path between two connected polygons; `cornerNodes` tells the polygon of each
  // corner.
  void findPath(int start, Vector3 from, int goal, Vector3 to, std::uint32_t areas, NavigationPath& path,
                std::vector<int>& cornerNodes);

 private:
  // A way into the polygon that owns it.
  struct Edge {
    int from;
    int link;  // −1 for a common border
    Vector3 left;
    Vector3 right;
  };

  struct Step {
    float cost;
    int edge;
    int next;
    bool settled;
    Vector3 crossing;
  };

  // One of the ways out of the polygon where a path begins.
  struct Exit {
    float guess = std::numeric_limits<float>::max();  // the length of the path by it
    int edge = -1;
    int next = -1;
  };

  struct Search {
    int goal = -1;
    Vector3 target;
    std::uint32_t areas = 0;
    unsigned lastUse = 0;
    std::vector<Step> steps;
    std::vector<std::pair<float, int>> open;
  };

  struct Islands {
    std::uint32_t areas;
    std::vector<int> labels;
  };

  std::multimap<int, Edge> edgesKnownOneWay(const std::vector<const dtMeshTile*>& tiles) const;
  Search& searchFor(int goal, Vector3 target, std::uint32_t areas);
  void begin(Search& search, int goal, Vector3 target, std::uint32_t areas);
  bool reach(Search& search, int start, const Vector3* from);
  Exit bestExit(const Search& search, int start, Vector3 from, int tried) const;
  static bool comesBack(const Search& search, int at, int left);
  void follow(const Search& search, const Exit& exit, int start, Vector3 to, NavigationPath& path,
              std::vector<int>& cornerNodes);
  const std::vector<int>& islands(std::uint32_t areas);

  std::vector<Node> nodes_;
  std::vector<Edge> edges_;
  std::vector<Link> links_;
  std::vector<int> firstNodeOfTile_;
  const dtNavMesh* mesh_ = nullptr;

  std::vector<Search> searches_;
  Search single_;
  std::vector<std::pair<int, std::uint32_t>> recentGoals_;
  unsigned uses_ = 0;
  std::vector<Islands> islands_;
  std::vector<PathPortal> portals_;
  NavigationPath tried_;
  std::vector<int> triedNodes_;
};
