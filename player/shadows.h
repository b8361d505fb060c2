#pragma once

#include <OgreTexture.h>

#include "engine/maths/matrix.h"

namespace Ogre {
class Camera;
class RenderTarget;
}  // namespace Ogre

class Graphics;

// The shadows of the sun over the part of the world in sight. Standing things are drawn into their map only when the
// view has moved on, the sun has, or something was built; what moves has a map of its own, drawn for every second
// picture.
class Shadows {
 public:
  Shadows(Graphics& graphics, int pixels);
  ~Shadows();

  // Answers the way from the world into the maps.
  const Matrix& draw(Vector3 centre, float radius, Vector3 toSun, bool standingChanged, bool anythingMoves);

 private:
  struct Map {
    Ogre::TexturePtr texture;
    Ogre::RenderTarget* target = nullptr;
    Ogre::Camera* camera = nullptr;
  };

  Map makeMap(Graphics& graphics, const char* name, int pixels, std::uint32_t shown);
  void aim(Vector3 centre, float radius, Vector3 toSun);

  int pixels_;
  Map standing_, moving_;
  Matrix toMap_;
  Vector3 centre_;
  Vector3 toSun_;
  float radius_ = 0;
  bool movingIsEmpty_ = false;
  bool movingIsFresh_ = false;
};
