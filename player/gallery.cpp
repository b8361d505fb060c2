#include "player/gallery.h"

#include "engine/core/scene.h"
#include "engine/looks/model.h"
#include "engine/scenery/air.h"
#include "engine/scenery/camera.h"
#include "engine/scenery/light.h"

namespace {

constexpr float kLargestShown = 12;  // metres; grounds and the like stay out
constexpr float kRowLength = 26;

}  // namespace

void openGallery() {
  Object& eye = createObject("Camera");
  eye.setPosition({0, 20, -16});
  eye.lookAt({0, 0, 2});
  eye.add<Camera>().fieldOfView = 40;
  Object& sun = createObject("Sun");
  sun.lookAt({-0.6f, -0.9f, 0.45f});
  auto& light = sun.add<Light>();
  light.kind = LightKind::Sun;
  light.colour = {1, 0.9f, 0.76f, 1};
  light.shadowStrength = 0.9f;
  createObject("Ground").add<Model>().look = "ground";

  // In rows from the left, each as deep as its deepest look.
  float x = -kRowLength / 2, z = -6, depth = 0;
  for (const auto& name : LookBook::shared().names()) {
    const Vector3 size = LookBook::shared().find(name)->bounds.size();
    if (std::max(size.x, size.z) > kLargestShown) continue;
    if (x + size.x > kRowLength / 2) {
      x = -kRowLength / 2;
      z += depth + 0.8f;
      depth = 0;
    }
    Object& thing = createObject(name);
    thing.setPosition({x + size.x / 2, 0, z + size.z / 2});
    thing.setRotation(Rotation::fromEuler({0, 160, 0}));
    thing.add<Model>().look = name;
    x += size.x + 0.8f;
    depth = std::max(depth, size.z);
  }
}
