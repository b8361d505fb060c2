#pragma once

#include <memory>

#include "player/effects.h"
#include "player/model_pictures.h"
#include "player/shadows.h"

class Camera;

// The world as the main camera sees it: follows the scene in every frame and draws it.
class WorldPicture {
 public:
  explicit WorldPicture(Graphics& graphics);

  void update();

 private:
  void followCamera(const Camera& camera);
  void followLight(const Camera& camera);

  Graphics& graphics_;
  ModelPictures models_;
  Effects effects_;
  std::unique_ptr<Shadows> shadows_;
  int quality_ = -1;
};
