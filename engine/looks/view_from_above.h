#pragma once

#include <memory>
#include <vector>

#include "engine/looks/mesh.h"

struct DrawTexture;

// A piece of the world as a map shows it: straight from above, x to the right and z upwards, lit from the upper left.
// It needs no graphics card. Where nothing stands, the picture is clear.
class ViewFromAbove {
 public:
  ViewFromAbove(Vector3 middle, Vector2 metres, float pixelsPerMetre);

  void add(const Mesh& mesh, const Matrix& placement);
  // Call it last: where the world ends, the picture does so gently, over that many metres.
  void fadeEdges(float metres);
  std::shared_ptr<DrawTexture> picture() const { return picture_; }

 private:
  void fill(const Vector3 (&corners)[3], const MeshVertex& paint, float light);

  Vector3 upperLeft_;
  float pixelsPerMetre_;
  std::shared_ptr<DrawTexture> picture_;
  std::vector<float> heights_;
};
