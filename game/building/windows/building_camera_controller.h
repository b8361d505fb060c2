#pragma once

#include <optional>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "engine/maths/ray.h"

class Camera;
class CellController;

// The view in building mode. It borrows the survivor's camera, looks down more steeply and sees more; a finger or the
// mouse pushes the ground about under it, and a tap chooses a cell or something that is built.
class BuildingCameraController : public Component {
 public:
  static inline PerRun<Ref<BuildingCameraController>> Instance;

  static constexpr float kGlideSeconds = 0.5f;  // there and back

  void SetBuildingMode(bool isAutoBuild);  // at once, or in a glide
  void leaveBuildingMode();
  void MoveCameraToPosition(Vector3 pos);
  void SetCentralCell();  // puts what is in hand there, or as near as it fits
  void BuildingClick(Vector2 pointer);

  // The point of the ground that it looks at.
  Vector3 focus() const { return view_.focus; }
  void SetCameraPosition(Vector3 vec);
  Vector3 FixCameraPosition(Vector3 vec) const;

  void onCreate() override;
  void onFrame() override;

  float pitch = 58;
  float viewHeight = 13;          // metres from the lower edge of the picture to the upper one
  float cameraMoverDelta = 2.4f;  // what it glides to stands so far right of the middle, clear of the cards
  float furtherCoef = 1.3f;
  float minPosX = -20, maxPosX = 30, minPosZ = -30, maxPosZ = 20;  // of the focus

  FIELDS(pitch, viewHeight, cameraMoverDelta, furtherCoef, minPosX, maxPosX, minPosZ, maxPosZ)

 private:
  struct View {
    Vector3 focus;
    float pitch = 0;
    float fieldOfView = 0;
  };

  void apply(const View& view);
  void glideTo(const View& view, float seconds);
  Routine ChangeCameraView(float seconds);
  Routine restoreFieldOfView(float seconds);
  void MouseDown(Vector2 pointer);
  void DoSwipe(Vector2 pointer);
  Vector3 groundUnder(const Ray& ray, float height = 0) const;
  Vector3 pointOfGrid(const Ray& ray) const;
  void selectThingOn(const Ray& ray);

  Ref<Camera> camera_;
  Ref<Object> rig_;  // what carries the camera
  float heading_ = 0, distance_ = 0, usualFieldOfView_ = 0;
  View view_, goal_;
  RoutineHandle gliding_;

  bool isMouseDown = false;
  bool isDraging = false;
  Vector2 startTouch, lastTouch_;
};
