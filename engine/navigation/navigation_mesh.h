#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/navigation/navigation_path.h"
#include "engine/navigation/navigation_shape.h"

// A place on the mesh: the point and the polygon below it.
struct MeshPoint {
  Vector3 point;
  std::uint32_t polygon = 0;
};

// How far a straight walk along the mesh comes.
struct MeshTrace {
  bool interrupted = false;
  Vector3 point;
  float distance = 0;
};

// The ground that one kind of walker can stand on, cut into square tiles. Holes and links change it in play; only the
// tiles they touch are worked out again, and no later than the next question.
class NavigationMesh {
 public:
  struct Measures {
    float radius = 0.3f;
    float height = 1.8f;
    float climb = 0.4f;
    float slope = 45;
    float cell = 0.15f;
    float cellHeight = 0.05f;
  };

  explicit NavigationMesh(const Measures& measures);
  ~NavigationMesh();

  // Takes the place of all earlier shapes; tiles whose shapes are the same stay as they are.
  void build(std::vector<NavigationShape> shapes);

  int addHole(const NavigationHole& hole);
  void removeHole(int hole);
  // For all whose mask has one of the bits of `walkers`.
  int addLink(Vector3 from, Vector3 to, bool bothWays, int walkers = kAllAreas);
  void removeLink(int link);

  // Grows with every change of the mesh.
  unsigned version();
  const Measures& measures() const;

  std::optional<MeshPoint> nearest(Vector3 point, float radius, int areas = kAllAreas);
  // Says whether start and goal are both near the mesh.
  bool findPath(Vector3 from, Vector3 to, int areas, NavigationPath& path);
  bool findPath(const MeshPoint& from, Vector3 to, int areas, NavigationPath& path);
  bool findPath(const MeshPoint& from, const MeshPoint& to, int areas, NavigationPath& path);
  MeshTrace trace(const MeshPoint& from, Vector3 to, int areas = kAllAreas);
  // Slides along the edges of the mesh where the straight way leaves it.
  MeshPoint move(const MeshPoint& from, Vector3 to, int areas = kAllAreas);
  // False once the tile below has changed.
  bool holds(const MeshPoint& place);

 private:
  struct Inside;
  std::unique_ptr<Inside> inside_;
};
