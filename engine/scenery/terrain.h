#pragma once

#include "engine/content/asset.h"
#include "engine/maths/vector2.h"

// What grows on a piece of ground: layers of grass, each with a density for every cell of a square grid. Ground is
// drawn as its model looks, so this is only kept.
class TerrainData : public Asset {
 public:
  int detailResolution = 0;  // cells on each side
  std::vector<std::vector<int>> details;
  Vector2 size;                   // of the whole ground
  std::vector<Vector2> smallest;  // the least width and height of each layer's grass

  FIELDS(detailResolution, details, size, smallest)
};

class Terrain : public Component {
 public:
  Ref<TerrainData> data;

  FIELDS(data)
};
