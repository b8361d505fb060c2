#pragma once

#include <optional>
#include <string_view>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/records/performance_setting_data.h"
#include "game/core/saving/shared_values.h"
#include "quest_runtime/messages.h"

class Camera;

// The camera that follows the survivor from above. It zooms, shakes, comes close for a talk and makes short trips to
// what the player should see.
class CameraController : public Component, public QuestRuntime::MessageListener {
 public:
  using CameraDistance = _Game::Scripts::PerformanceScripts::CameraDistance;
  static constexpr StoredValue<bool> CAMERA_FURTHER_SETTING = Stored::kCameraFurther;
  static inline PerRun<Ref<CameraController>> Instance;

  // Moves to the distance that the player has chosen in the settings.
  void SetCameraViewOffset();
  void SetCameraFurther();
  void SetCameraCloser();

  // Glides by so much and stays there, until it is told to go back to the survivor.
  void SetDialogueMode(Vector3 dOffset, Vector3 dOffsetRotation, float time);
  void SetDialogueMode(float time) { SetDialogueMode(dialogueOffset, dialogueOffsetRotation, time); }
  void SetNormalMode(float time);
  void MoveCameraToPointAndBackToHero(Vector3 pos, float speed);
  void MoveCameraToPosition(Vector3 pos);
  void ZoomCamera(bool zoom) { zoomed = zoom ? 1 : -1; }
  void DoShake();
  void DoShakeForTutorial();
  void LarsonShopOffset();
  // A jolt that leaves nothing behind: the recoil of a gun, a heavy blow.
  void kick(Vector3 by) { kick_ += by; }

  void OnMessage(const QuestRuntime::Message& message) override;
  static std::optional<Vector3> StringToVector3(std::string_view sVector);

  void onCreate() override;
  void onStart() override;
  void onEnable() override;
  void onDisable() override;
  void onFrame() override;
  void onLateFrame() override;

  Ref<Camera> mainCamera;
  Ref<Camera> XRayCamera;  // shares the field of view
  Ref<Object> target;      // left out: the survivor
  Vector3 offset{-8, 20, -8};
  Vector3 Rotation{60, 315, 0};
  float FOV = 16;
  bool isFollowTarget = true;
  std::optional<Vector3> watched;  // what a cutscene looks at; else it is the survivor

  float offsetY_zoomIn = 8, rotationX_zoomIn = 30;
  float offsetY_zoomOut = 20, rotationX_zoomOut = 60;
  Vector3 dialogueOffset{-2, -10, -2};
  Vector3 dialogueOffsetRotation{-15, 0, 0};
  Vector3 offsetFurtherCoef{1, 0.7f, 1};
  float RotationFurther_x = 50;
  float FOVFurther = 25;
  bool Shaking = false;

  FIELDS(XRayCamera, target, offset, Rotation, FOV, isFollowTarget, offsetY_zoomIn, rotationX_zoomIn, offsetY_zoomOut,
         rotationX_zoomOut, dialogueOffset, dialogueOffsetRotation, offsetFurtherCoef, RotationFurther_x, FOVFurther)
  OPERATIONS(DoShake, DoShakeForTutorial, ZoomCamera, SetNormalMode, SetCameraFurther, SetCameraCloser,
             LarsonShopOffset)

 private:
  void shake(float intensity);
  void zoom();
  Vector3 above(Vector3 place) const;
  Routine ChangeCameraView(::Rotation targetRotation, Vector3 targetPosition, bool isFollowT, float seconds);
  Routine CameraMover(Vector3 targetPosition, float seconds);
  Routine MoveCameraToPointAndBackToHeroRoutine(Vector3 targetPos, float speed);
  Routine approach(Vector3 place, float speed);

  int zoomed = 0;  // 1 in, −1 out
  float ShakeIntensity = 0;
  Vector3 OriginalOffset;
  Vector3 kick_;

  // The closer view, as the scene gave it.
  Vector3 offsetSav, RotationSav;
  float FOVSav = 0, fogStartDistanceSav = 0;
  CameraDistance _cameraDistance = CameraDistance::None;
};
