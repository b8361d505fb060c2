#pragma once

#include <memory>

#include "engine/maths/vector3.h"

class Graphics;
struct FrameLight;

// Wisps of fog that drift over the ground, or clouds between the camera and a high place: one thin layer with three
// pictures in it. It is drawn only while there is one.
class Veil {
 public:
  explicit Veil(Graphics& graphics);
  ~Veil();

  // Around the middle of the ground in sight. What it shows is taken from the fog that lies on all surfaces.
  void update(FrameLight& light, Vector3 centre);
  void hide();

 private:
  class Layer;

  std::unique_ptr<Layer> layer_;
};
