/*
 * Converts points between world, view and screen, and tells the drawing events for each shown
 * camera. The conversions share `halfViewSize`, so `worldToScreen` and `screenToWorld` undo each
 * other at depths other than 0.
 */
#include "engine/scenery/camera.h"

#include "engine/core/run.h"
#include "engine/platform/window.h"

REGISTER(Camera)

namespace {

const FrameSystem drawing(Turn::Draw, [] {
  if (Camera::beforeDrawing.empty() && Camera::afterDrawing.empty()) return;
  Shown<Camera>::forEach([](Camera& camera) {
    // A handler of the first event may destroy the camera, so the reference is checked before the
    // second.
    const Ref<Camera> alive = &camera;
    Camera::beforeDrawing(camera);
    if (alive) Camera::afterDrawing(camera);
  });
});

}  // namespace

Vector2 Camera::targetSize() const {
  return target ? Vector2{static_cast<float>(target->width), static_cast<float>(target->height)} : windowSize();
}

Vector2 Camera::halfViewSize() const {
  const Vector2 pixels = targetSize();
  // A field of view of 60 degrees gives tan(30°), about 0.577; at 1280 × 720 the half width is
  // then about 1.026.
  const float height = orthographic ? orthographicSize : std::tan(toRadians(fieldOfView / 2));
  return {height * pixels.x / pixels.y, height};
}

Vector3 Camera::worldToView(Vector3 point) const {
  const Vector3 seen = object().rotation().inverse() * (point - object().position());
  // The half size counts for a distance of 1 and grows with depth in perspective. With half.x 1, a
  // point at x 1 and depth 2 lands at 0.5 + 1/4 = 0.75. A depth of 0 is replaced by 1 to avoid
  // dividing by it.
  const Vector2 half = halfViewSize();
  // Behind the camera the picture is mirrored, so that arrows to things out of sight still find their side.
  const float depth = orthographic || seen.z == 0 ? 1 : seen.z;
  return {0.5f + seen.x / (2 * half.x * depth), 0.5f + seen.y / (2 * half.y * depth), seen.z};
}

Vector3 Camera::worldToScreen(Vector3 point) const {
  const Vector3 view = worldToView(point);
  const Vector2 pixels = targetSize();
  return {view.x * pixels.x, view.y * pixels.y, view.z};
}

Vector3 Camera::screenToWorld(Vector3 point) const {
  const Vector2 pixels = targetSize();
  const Vector2 half = halfViewSize();
  const float depth = orthographic ? 1 : point.z;
  const Vector3 seen{(point.x / pixels.x * 2 - 1) * half.x * depth, (point.y / pixels.y * 2 - 1) * half.y * depth,
                     point.z};
  return object().position() + object().rotation() * seen;
}

Ray Camera::rayThroughScreen(Vector2 point) const {
  const Vector3 start = screenToWorld({point.x, point.y, nearest});
  // A second point one unit deeper gives the direction: rays spread in perspective and run
  // parallel in an orthographic camera.
  const Vector3 further = screenToWorld({point.x, point.y, nearest + 1});
  return {start, (further - start).normalised()};
}

Ray Camera::rayThroughView(Vector2 point) const {
  return rayThroughScreen(point * targetSize());
}

Camera* mainCamera() {
  const auto& cameras = Shown<Camera>::all();
  const auto main = std::find_if(cameras.begin(), cameras.end(), [](const Camera* camera) { return camera->isMain; });
  return main == cameras.end() ? nullptr : *main;
}
