#pragma once

#include "engine/scenery/visual.h"

// A flat picture that stands in the world: markers, blood on the ground, icons of a map.
class WorldSprite : public Visual {
 public:
  std::string sprite;  // by name, as widgets take it
  Colour colour;
  Vector2 size{1, 1};
  bool facesCamera = false;
  bool isInFront = false;  // nothing hides it

  Bounds localBounds() const override { return {{}, {size.x / 2, size.y / 2, 0}}; }

  FIELDS(sprite, colour, size, facesCamera, isInFront)
};
