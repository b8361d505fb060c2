#pragma once

#include <memory>
#include <vector>

#include "player/effects.h"
#include "player/lamp_map.h"
#include "player/model_pictures.h"
#include "player/shadows.h"
#include "player/veil.h"
#include "player/water_mirror.h"

namespace Ogre {
class Camera;
class Texture;
class Viewport;
}  // namespace Ogre

class Camera;
struct DrawTexture;

// The world as the main camera sees it: follows the scene in every frame and draws it.
class WorldPicture {
 public:
  explicit WorldPicture(Graphics& graphics);
  ~WorldPicture();

  void update();

 private:
  // One that looks at a layer of its own: what it sees lies over the world and over all windows, or in a texture.
  struct FurtherView {
    Ogre::Camera* camera = nullptr;
    Ogre::Viewport* viewport = nullptr;
    std::shared_ptr<const DrawTexture> shown;  // on widgets; none for the window
    std::shared_ptr<Ogre::Texture> texture;
    bool isDue = false;  // in this picture
  };

  void followCamera(const Camera& camera, Ogre::Camera& drawing);
  std::vector<int> followFurtherCameras(const Camera& mainOne);
  void open(FurtherView& view, const Camera& camera, int number);
  void close(FurtherView& view);
  void followLight(const Camera& camera);

  Graphics& graphics_;
  ModelPictures models_;
  Effects effects_;
  // Both before the shadows, which set up the surfaces.
  WaterMirror waterMirror_;
  Veil veil_;
  LampMap lampMap_;
  std::unique_ptr<Shadows> shadows_;
  std::vector<FurtherView> furtherViews_;
  int quality_ = -1;
};
