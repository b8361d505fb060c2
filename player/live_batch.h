#pragma once

#include <OgreSimpleRenderable.h>

#include <vector>

#include "engine/maths/colour.h"
#include "engine/maths/vector3.h"
#include "player/live_triangles.h"
#include "player/materials.h"

class Graphics;

// Triangles among the things of the world that are written anew in every frame, all at once.
class LiveBatch : public Ogre::SimpleRenderable {
 public:
  LiveBatch(Graphics& graphics, Materials::Effect effect);

  void begin();
  void finish();

  Ogre::Real getSquaredViewDepth(const Ogre::Camera*) const override { return 0; }
  Ogre::Real getBoundingRadius() const override { return 0; }

 protected:
  struct Corner {
    Vector3 place;
    float u, v;  // in the round spot, or in the texture
    std::uint8_t colour[4];
  };

  void addCorner(Vector3 place, Vector2 spot, Colour colour);

  std::vector<Corner> corners_;
  std::vector<std::uint32_t> indices_;

 private:
  LiveTriangles triangles_{3};
};
