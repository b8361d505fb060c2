#pragma once

#include <memory>
#include <vector>

#include "player/effects.h"
#include "player/model_pictures.h"
#include "player/shadows.h"

namespace Ogre {
class Camera;
class Viewport;
}  // namespace Ogre

class Camera;

// The world as the main camera sees it: follows the scene in every frame and draws it.
class WorldPicture {
 public:
  explicit WorldPicture(Graphics& graphics);
  ~WorldPicture();

  void update();

 private:
  // One that looks at a layer of its own: what it sees lies over the world and over all windows.
  struct FurtherView {
    Ogre::Camera* camera;
    Ogre::Viewport* viewport;
  };

  void followCamera(const Camera& camera, Ogre::Camera& drawing);
  std::vector<int> followFurtherCameras(const Camera& mainOne);
  void followLight(const Camera& camera);

  Graphics& graphics_;
  ModelPictures models_;
  Effects effects_;
  std::unique_ptr<Shadows> shadows_;
  std::vector<FurtherView> furtherViews_;
  int quality_ = -1;
};
