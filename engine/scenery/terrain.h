#pragma once

#include "engine/content/asset.h"

// What grows on a piece of ground: layers of grass, each with a density for every cell of a square grid. Ground is
// drawn as its model looks, so this is only kept.
class TerrainData : public Asset {
 public:
  int detailResolution = 0;  // cells on each side
  std::vector<std::vector<int>> details;

  FIELDS(detailResolution, details)
};

class Terrain : public Component {
 public:
  Ref<TerrainData> data;

  FIELDS(data)
};
