/*
 * Moves and turns objects without physics, mostly by a small step each frame. Some add to where
 * the object is now, while others work from a place or direction noted at the start. Sinking and
 * fidgeting run as routines that wait between their steps.
 */
#include "game/scripts/motion.h"

#include "engine/animation/animator.h"
#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "engine/scenery/camera.h"

REGISTER(RotateObj)
REGISTER(Rotate)
REGISTER(ShakeTheObject)
REGISTER(UpDownMotion)
REGISTER(FallingObject)
REGISTER(JackController)
REGISTER(WorldCanvasLookAtMainCamera)
REGISTER(LookAtCamera)
REGISTER(FlyingDrone)

namespace {

constexpr float kSecondsBeforeSinking = 8;
constexpr float kSinkingDepth = 1.5f;
constexpr float kSinkingSpeed = 0.05f;
constexpr float kSecondsOfATurn = 2;

}  // namespace

void RotateObj::onFrame() {
  object().setLocalRotation(object().localRotation() * Rotation::about(Axis, RotationSpeed * time().delta()));
}

void Rotate::onFrame() {
  // An axis of zero has no direction and cannot be normalised.
  if (Axis == Vector3()) return;
  const Rotation step = Rotation::about(Axis.normalised(), RotationSpeed * time().delta());
  // Normalised each time, or rounding errors would add up over many frames.
  object().setLocalRotation((object().localRotation() * step).normalised());
}

void ShakeTheObject::onStart() {
  if (!objectToShake) objectToShake = &object();
  startPos = objectToShake->position();
  // The period is a divisor in onFrame(), so zero must not get through.
  if (period <= 0) period = 1;
}

void ShakeTheObject::onFrame() {
  const auto swing = static_cast<float>(std::sin(time().now() / period * 2 * kPi));
  // Set from startPos and not added to the last place, so it cannot drift. With a period of 2 it
  // is at full swing at 0.5 seconds and at the opposite end at 1.5.
  if (objectToShake) objectToShake->setPosition(startPos + shakeDirections * swing);
}

void UpDownMotion::onCreate() {
  startHigh = object().localPosition().y;
}

void UpDownMotion::onFrame() {
  const Camera* camera = mainCamera();
  if (camera && camera->object().rotation() != object().rotation()) object().setRotation(camera->object().rotation());

  const Vector3 place = object().localPosition();
  // The turn comes only after a limit has been passed, so it overshoots by up to one step.
  if (place.y - startHigh < minHigh) direction = 1;
  if (place.y - startHigh > maxHigh) direction = -1;
  const float step = clamp(speed * direction * time().realDelta(), minHigh, maxHigh);
  object().setLocalPosition(place.atHeight(place.y + step));
}

Routine FallingObject::sink() {
  co_await seconds(kSecondsBeforeSinking);
  // A depth of 1.5 at 0.05 a second takes 30 seconds after the wait of 8. It sinks along its own
  // up axis, so a tilted object slides at a slant.
  for (float left = kSinkingDepth; left > 0;) {
    const float step = time().delta() * kSinkingSpeed;
    left -= step;
    object().setPosition(object().position() - object().up() * step);
    co_await nextFrame();
  }
  destroy(&object());
}

Routine JackController::fidget() {
  for (bool moves = true;; moves = !moves) {
    co_await seconds(kSecondsOfATurn);
    auto* animator = object().find<Animator>();
    if (!animator) co_return;
    // Cleared at every turn, so an explosion set elsewhere lasts two seconds at most.
    animator->setFlag("explosion", false);
    animator->setFlag("move", moves);
  }
}

void WorldCanvasLookAtMainCamera::onStart() {
  if (const Camera* camera = mainCamera()) mainCameraBackward = -camera->object().forward();
}

void WorldCanvasLookAtMainCamera::onLateFrame() {
  // Done late in the frame, after others may have turned it. Without a camera at the start the
  // direction is zero and the panel is left alone.
  if (mainCameraBackward != Vector3()) object().setRotation(Rotation::looking(mainCameraBackward));
}

void LookAtCamera::onStart() {
  if (!lookAtCamera) lookAtCamera = mainCamera();
  // One look is taken here, since with lookOnlyOnAwake no frame follows.
  onFrame();
  if (lookOnlyOnAwake) setEnabled(false);
}

void LookAtCamera::onFrame() {
  if (lookAtCamera) object().lookAt(lookAtCamera->object().position());
}

void FlyingDrone::OnGetCargo() {
  if (takingObject && parentObject) takingObject->setParent(parentObject);
}
