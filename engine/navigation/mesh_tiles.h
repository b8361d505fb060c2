#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "engine/navigation/tile_builder.h"

class dtNavMesh;
struct dtMeshTile;

// The tiles of a navigation mesh. Each is worked out from the shapes around it, with the holes cut out, and again once
// one of them has changed.
class MeshTiles {
 public:
  explicit MeshTiles(const NavigationMesh::Measures& measures);
  ~MeshTiles();

  // Tiles whose shapes are the same as before stay as they are.
  void build(std::vector<NavigationShape> shapes);
  int addHole(const NavigationHole& hole);
  void removeHole(int hole);

  // Works out what has changed; answers whether anything had.
  bool refresh();
  const dtNavMesh& mesh() const { return *mesh_; }
  std::vector<const dtMeshTile*> all() const;

  // Polygons are flat; the cells they were made from know every step and slope.
  void toGround(MeshPoint& place) const;

 private:
  using Place = std::pair<int, int>;
  struct Tile {
    std::uint64_t shapes = 0;  // a digest of what it was built from
    std::vector<TileLayer> layers;
    std::vector<unsigned> built;  // a tile of the mesh for each layer that has any ground
    bool stale = false;
  };

  template <class Visit>
  void visit(const Bounds& bounds, Visit visit) const;
  Bounds reachOf(const NavigationHole& hole) const;
  void touch(const NavigationHole& hole);
  void rebuild(Place place, Tile& tile);

  NavigationMesh::Measures measures_;
  float size_;  // of a tile, in metres
  std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> mesh_;
  std::vector<NavigationShape> shapes_;
  std::map<Place, Tile> tiles_;
  std::vector<const TileLayer*> layerOfTile_;  // by the number of the mesh's tile
  std::map<int, NavigationHole> holes_;
  int nextHole_ = 1;
  bool stale_ = false;
};
