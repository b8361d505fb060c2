#pragma once

#include <OgreTexture.h>

namespace Ogre {
class Camera;
class Viewport;
}  // namespace Ogre

class Camera;
class Graphics;

// What water mirrors: the things around it, seen from as far below it as the camera is above, in a small picture that
// lies upside down. It is drawn only while there is water in sight.
class WaterMirror {
 public:
  explicit WaterMirror(Graphics& graphics);
  ~WaterMirror();

  void update(const Camera& camera);
  int layers() const { return layers_; }  // whose things it shows

 private:
  void aim(const Camera& camera, float height, float offset);

  Graphics& graphics_;
  Ogre::TexturePtr texture_;
  Ogre::Camera* camera_ = nullptr;
  Ogre::Viewport* viewport_ = nullptr;
  bool isDue_ = false;  // in this picture
  int layers_ = -1;
};
