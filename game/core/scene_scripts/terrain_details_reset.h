#pragma once

#include <vector>

#include "engine/core/component.h"

class Terrain;

// For whoever makes a scene: turns the grass that grows on a terrain into things of its own.
class TerrainDetailsReset : public Component {
 public:
  void ResetGrass();

  Ref<Terrain> FromTerrain;
  Ref<Object> ToObject;
  std::vector<Ref<Object>> GrassArray;  // a template for each layer
  Vector3 GrassRotation;                // degrees

  FIELDS(FromTerrain, ToObject, GrassArray, GrassRotation)
  OPERATIONS(ResetGrass)

 private:
  void plant(std::size_t layer);
};
