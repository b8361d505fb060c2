#pragma once

#include <vector>

#include "engine/navigation/navigation_mesh.h"

// One walkable storey of a tile, before obstacles are cut out: a height and a kind of ground for each cell.
struct TileLayer {
  float low[3];
  float high[3];
  int lowestHeight = 0;
  int highestHeight = 0;
  int width = 0;
  int depth = 0;
  int firstX = 0, lastX = 0, firstZ = 0, lastZ = 0;
  std::vector<unsigned char> heights;
  std::vector<unsigned char> areas;
  std::vector<unsigned char> connections;

  // In steps of the cell height above `low`; −1 where there is no ground. Places beyond the edge count as on it.
  int heightAt(int x, int z) const {
    constexpr unsigned char kNothing = 0xff;
    unsigned char height = heights[clamp(x, 0, width - 1) + clamp(z, 0, depth - 1) * width];
    return height == kNothing ? -1 : height;
  }
};

constexpr int kTileCells = 64;

// Finds the walkable storeys of the tile at (x, z) of the tile grid.
std::vector<TileLayer> buildLayers(const NavigationMesh::Measures& measures, int x, int z,
                                   const std::vector<const NavigationShape*>& shapes);

// The data of a mesh tile with the holes cut out, for dtNavMesh::addTile; empty when nothing is left to stand on.
struct TileData {
  unsigned char* data = nullptr;
  int size = 0;
};
TileData buildTile(const NavigationMesh::Measures& measures, int x, int z, int layerNumber, const TileLayer& layer,
                   const std::vector<const NavigationHole*>& holes);
