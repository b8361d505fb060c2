#pragma once

#include "engine/scenery/visual.h"

// A ribbon through points that always faces the camera: laser beams, ropes, routes on a map.
class Line : public Visual {
 public:
  std::vector<Vector3> points;
  bool inWorld = false;  // the points are places in the world; else they move with the object
  bool closed = false;
  float startWidth = 0.1f;
  float endWidth = 0.1f;
  Colour startColour;
  Colour endColour;
  float dash = 0;  // above 0 it is dashed: the length of a dash and its gap. The texture's x offset moves them
  Vector2 textureOffset;
  Vector2 textureScale{1, 1};

  // Grows the line where the place lies beyond its end.
  void setPoint(int place, Vector3 point);
  Bounds localBounds() const override;

  FIELDS(points, inWorld, closed, startWidth, endWidth, startColour, endColour, dash, textureOffset, textureScale)
};
