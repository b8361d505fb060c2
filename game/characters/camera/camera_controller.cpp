/*
 * Keeps the camera at an offset from its target and takes it away for dialogues and trips.
 * `onFrame` works shaking, zoom and kick into the offset, and `onLateFrame` places the camera from
 * it, but only while `isFollowTarget` holds. The routines clear that flag to have the position to
 * themselves, and whoever clears it must see that it is set again. The near and the far view are
 * both reckoned from values saved at the start. A quest message can send the camera to a point and
 * back.
 */
#include "game/characters/camera/camera_controller.h"

#include <algorithm>
#include <utility>

#include "engine/core/run.h"
#include "engine/scenery/air.h"
#include "engine/scenery/camera.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/services/check_camera_setting.h"

REGISTER(CameraController)

namespace {

constexpr const char* kTripMessage = "MoveCameraToPointAndBackToHero";
constexpr float kTripSpeed = 4;
constexpr float kTripReach = 0.1f;
constexpr float kTripPause = 0.5f;
constexpr float kMoveSeconds = 0.2f;

constexpr float kShake = 0.3f;
constexpr float kEarthquake = 3;
// Counted in frames, not seconds: a shake of 0.3 lasts about 15 frames, the earthquake of 3 about
// 150.
constexpr float ShakeDecay = 0.02f;  // in each frame
constexpr float kMetresPerShake = 0.2f;
constexpr float kKickFading = 14;  // per second

constexpr float kZoomMetres = 20;  // per second
constexpr float kZoomDegrees = 50;

}  // namespace

void CameraController::onCreate() {
  // A place is loaded beside the one that is left, so its camera takes over from the old one.
  if (!Instance || Instance->object().scene() != object().scene()) Instance = this;
  mainCamera = object().find<Camera>();
  // Without a camera on its own object it steers the main one.
  if (!mainCamera) mainCamera = ::mainCamera();
  offsetSav = OriginalOffset = offset;
  RotationSav = Rotation;
  FOVSav = FOV;
}

void CameraController::onStart() {
  if (!target && PlayerMainCharacterController::Instance) target = &PlayerMainCharacterController::Instance->object();
  // Saved before `SetCameraViewOffset`, which reckons both views from these values.
  offsetSav = offset;
  RotationSav = Rotation;
  FOVSav = FOV;
  fogStartDistanceSav = air().fogStart;
  SetCameraViewOffset();
}

void CameraController::onEnable() {
  QuestRuntime::listen(this, kTripMessage);
}

void CameraController::onDisable() {
  QuestRuntime::unlisten(this);
}

void CameraController::onFrame() {
  Shaking = ShakeIntensity > 0;
  if (Shaking) {
    const auto jitter = [this] { return kMetresPerShake * dice().between(-ShakeIntensity, ShakeIntensity); };
    // Each jolt starts from the offset before the shaking, so they don't add up and carry the
    // camera away. An intensity of 0.3 gives at most 0.06 m on each axis.
    offset = OriginalOffset + Vector3{jitter(), jitter(), jitter()};
    ShakeIntensity -= ShakeDecay;
  }
  if (zoomed != 0) zoom();
  // The kick fades by real time, whatever the pace of the game's own clock.
  kick_ = lerp(kick_, {}, kKickFading * time().realDelta());
}

void CameraController::onLateFrame() {
  if (!target || !isFollowTarget) return;
  object().setPosition(target->position() + offset + kick_);
  object().setRotation(::Rotation::fromEuler(Rotation));
  if (mainCamera) mainCamera->fieldOfView = FOV;
  // Both cameras need the same angle, or their pictures wouldn't cover each other.
  if (XRayCamera) XRayCamera->fieldOfView = FOV;
}

// The sign of `zoomed` is the direction: above zero goes in, below zero out. Height and tilt run
// at their own pace, 0.4 m and 1 degree in 0.02 s, and each waits at its limit for the other. Once
// both are there, the next call sets `zoomed` to zero.
void CameraController::zoom() {
  const float metres = kZoomMetres * time().delta();
  const float degrees = kZoomDegrees * time().delta();
  if (zoomed > 0 && (offset.y > offsetY_zoomIn || Rotation.x > rotationX_zoomIn)) {
    offset.y = std::max(offsetY_zoomIn, offset.y - metres);
    Rotation.x = std::max(rotationX_zoomIn, Rotation.x - degrees);
  } else if (zoomed < 0 && (offset.y < offsetY_zoomOut || Rotation.x < rotationX_zoomOut)) {
    offset.y = std::min(offsetY_zoomOut, offset.y + metres);
    Rotation.x = std::min(rotationX_zoomOut, Rotation.x + degrees);
  } else {
    zoomed = 0;
  }
}

void CameraController::DoShake() {
  shake(kShake);
}

void CameraController::DoShakeForTutorial() {
  shake(kEarthquake);
}

void CameraController::shake(float intensity) {
  // One explosion sets off the next, and he stays in the middle of the picture.
  if (!std::exchange(Shaking, true)) OriginalOffset = offset;
  // The latest shake replaces the one before, even a stronger one; they aren't summed.
  ShakeIntensity = intensity;
}

void CameraController::SetCameraViewOffset() {
  const CameraDistance chosen = _Game::Scripts::PerformanceScripts::PerformanceSettingData::SavedData().CameraDistance;
  // Without a change, nothing is set, so an offset altered elsewhere stays.
  if (chosen == _cameraDistance) return;
  if (chosen == CameraDistance::Further) {
    SetCameraFurther();
  } else {
    SetCameraCloser();
  }
  if (CheckCameraSetting::Instance) CheckCameraSetting::Instance->Refresh();
}

void CameraController::SetCameraFurther() {
  // Reckoned from the saved offset, so repeated calls don't take the camera further and further:
  // 10 times 1.5 is 15 each time.
  offset = offsetSav * offsetFurtherCoef;
  Rotation = {RotationFurther_x, RotationSav.y, RotationSav.z};
  FOV = FOVFurther;
  // The fog is pushed back by the factor of the height; otherwise the picture would sink into it
  // from further away.
  if (air().fog) air().fogStart = fogStartDistanceSav * offsetFurtherCoef.y;
  _cameraDistance = CameraDistance::Further;
  QuestRuntime::send(this, "CameraFurther");
}

void CameraController::SetCameraCloser() {
  offset = offsetSav;
  Rotation = RotationSav;
  FOV = FOVSav;
  if (air().fog) air().fogStart = fogStartDistanceSav;
  _cameraDistance = CameraDistance::Closer;
  QuestRuntime::send(this, "CameraCloser");
}

void CameraController::LarsonShopOffset() {
  if (scenes().active().name() != "LarsonShop") return;
  // The saved values stay as they are, so a later change of the view's distance replaces this one.
  offset = {11, 20, 0};
  Rotation = {60, 270, 0};
}

void CameraController::SetDialogueMode(Vector3 dOffset, Vector3 dOffsetRotation, float time) {
  // Following stays off after the ride, until `SetNormalMode` ends. The place is relative to where
  // the camera is now, the turn to `Rotation`.
  isFollowTarget = false;
  start(
      ChangeCameraView(::Rotation::fromEuler(Rotation + dOffsetRotation), object().position() + dOffset, false, time));
}

void CameraController::SetNormalMode(float time) {
  if (!target) return;
  isFollowTarget = false;
  // The goal is where the target stands now. If he walks on during the ride, `onLateFrame` closes
  // the gap as soon as following is back.
  start(ChangeCameraView(::Rotation::fromEuler(Rotation), target->position() + offset, true, time));
}

Routine CameraController::ChangeCameraView(::Rotation targetRotation, Vector3 targetPosition, bool isFollowT,
                                           float seconds) {
  const Vector3 from = object().position();
  co_await nextFrame();
  const ::Rotation turnedFrom = object().rotation();
  for (float elapsed = 0; elapsed < seconds; elapsed += time().delta()) {
    object().setPosition(lerp(from, targetPosition, elapsed / seconds));
    object().setRotation(lerp(turnedFrom, targetRotation, elapsed / seconds));
    co_await nextFrame();
  }
  // The loop stops short of the goal: with 1 s and frames of 0.3 s, its last step is at 0.9. A
  // time of zero skips the loop and lands here at once.
  object().setPosition(targetPosition);
  object().setRotation(targetRotation);
  isFollowTarget = isFollowT;
}

Vector3 CameraController::above(Vector3 place) const {
  // The offset puts the place where the target usually is in the picture, while the camera keeps
  // its present height.
  return (place + offset).atHeight(object().position().y);
}

void CameraController::MoveCameraToPosition(Vector3 pos) {
  // The flag isn't touched: while the camera follows, `onLateFrame` overrides this ride, so
  // following must be off before.
  start(CameraMover(above(pos), kMoveSeconds));
}

Routine CameraController::CameraMover(Vector3 targetPosition, float seconds) {
  const Vector3 from = object().position();
  co_await nextFrame();
  for (float elapsed = 0; elapsed < seconds; elapsed += time().delta()) {
    object().setPosition(lerp(from, targetPosition, elapsed / seconds));
    co_await nextFrame();
  }
  object().setPosition(targetPosition);
}

void CameraController::MoveCameraToPointAndBackToHero(Vector3 pos, float speed) {
  isFollowTarget = false;
  start(MoveCameraToPointAndBackToHeroRoutine(above(pos), speed));
}

Routine CameraController::MoveCameraToPointAndBackToHeroRoutine(Vector3 targetPos, float speed) {
  // The way back leads to where the camera set out, and only then does it follow again, wherever
  // the target is by now.
  const Vector3 from = object().position();
  co_await approach(targetPos, speed);
  co_await seconds(kTripPause);
  co_await approach(from, speed);
  isFollowTarget = true;
}

// It ends as well when the camera follows again, since it could never arrive then.
Routine CameraController::approach(Vector3 place, float speed) {
  while (!isFollowTarget && distance(object().position(), place) > kTripReach) {
    // Each frame covers a share of what is left, 0.08 at speed 4 and 0.02 s, so the camera slows
    // down and never quite arrives. `kTripReach` ends it: from 10 m that takes about 56 frames.
    object().setPosition(lerp(object().position(), place, time().delta() * speed));
    co_await nextFrame();
  }
}

void CameraController::OnMessage(const QuestRuntime::Message& message) {
  if (message.text != kTripMessage) return;
  // A parameter that can't be read as a point starts no trip.
  if (const auto point = StringToVector3(message.parameter)) MoveCameraToPointAndBackToHero(*point, kTripSpeed);
}

std::optional<Vector3> CameraController::StringToVector3(std::string_view sVector) {
  // Brackets are optional but come off only as a pair: "(1,2,3)" and "1,2,3" give the same point.
  // Parts after the third are ignored, and fewer than three, or one that isn't a number, give
  // nothing.
  if (sVector.starts_with('(') && sVector.ends_with(')')) sVector = sVector.substr(1, sVector.size() - 2);
  const auto parts = split(sVector, ",");
  if (parts.size() < 3) return std::nullopt;
  const auto x = fromText<float>(parts[0]), y = fromText<float>(parts[1]), z = fromText<float>(parts[2]);
  if (!x || !y || !z) return std::nullopt;
  return Vector3{*x, *y, *z};
}
