/*
 * Moves simple scenery frame by frame: sinking, facing the camera, turning and bobbing. The
 * components are independent of each other, and the last two registered only take calls from
 * clips.
 */
#include "game/characters/visuals/props.h"

#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "engine/scenery/camera.h"

REGISTER(FallingObject)
REGISTER(WorldCanvasLookAtMainCamera)
REGISTER(Rotate)
REGISTER(UpDownMotion)
REGISTER(GagEventsAnimation)
REGISTER(CallbackStub)

namespace {

constexpr float kSecondsBeforeSinking = 8;
constexpr float kSinkingDepth = 1.5f;
constexpr float kSinkingSpeed = 0.05f;

}  // namespace

Routine FallingObject::sink() {
  co_await seconds(kSecondsBeforeSinking);
  // 1.5 units at 0.05 a second take 30 seconds, so the object is destroyed about 38 seconds after
  // Activate.
  for (float left = kSinkingDepth; left > 0;) {
    const float step = time().delta() * kSinkingSpeed;
    left -= step;
    object().setPosition(object().position() - object().up() * step);
    co_await nextFrame();
  }
  destroy(&object());
}

void WorldCanvasLookAtMainCamera::onStart() {
  if (const Camera* camera = mainCamera()) mainCameraBackward = -camera->object().forward();
}

void WorldCanvasLookAtMainCamera::onLateFrame() {
  // A zero vector means there was no camera at the start; the panel then keeps its rotation.
  if (mainCameraBackward != Vector3()) object().setRotation(Rotation::looking(mainCameraBackward));
}

void Rotate::onFrame() {
  if (Axis == Vector3()) return;
  const Rotation step = Rotation::about(Axis.normalised(), RotationSpeed * time().delta());
  // Normalised each time, so that rounding errors don't pile up over many frames.
  object().setLocalRotation((object().localRotation() * step).normalised());
}

void UpDownMotion::onCreate() {
  startHigh = object().localPosition().y;
}

void UpDownMotion::onFrame() {
  const Camera* camera = mainCamera();
  if (camera && camera->object().rotation() != object().rotation()) object().setRotation(camera->object().rotation());

  const Vector3 place = object().localPosition();
  // It turns only after passing a limit, so it may overshoot by one step.
  if (place.y - startHigh < minHigh) direction = 1;
  if (place.y - startHigh > maxHigh) direction = -1;
  const float step = clamp(speed * direction * time().realDelta(), minHigh, maxHigh);
  object().setLocalPosition(place.atHeight(place.y + step));
}
