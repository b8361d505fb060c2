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

  void SetBuildingMode(bool isAutoBuild);        // at once, or in a glide
  void leaveBuildingMode() { gliding_.stop(); }  // the survivor's camera finds back to him by itself
  void MoveCameraToPosition(Vector3 pos);
  void SetCentralCell();  // puts what is in hand there, or as near as it fits
  void BuildingClick(Vector2 pointer);

  void SetCameraPosition(Vector3 vec);  // of the camera itself, within its bounds
  Vector3 FixCameraPosition(Vector3 vec) const;

  void onCreate() override;
  void onFrame() override;

  Vector3 buildingOffsetPos;                           // from the survivor's view to that of the builder
  Vector3 buildingOffsetRotation;                      // degrees
  float cameraMoverDeltaX = 0, cameraMoverDeltaZ = 0;  // from what it glides to, to the camera
  float minPosX = -20, maxPosX = 30, minPosZ = -30, maxPosZ = 20;

  FIELDS(buildingOffsetPos, buildingOffsetRotation, cameraMoverDeltaX, cameraMoverDeltaZ, minPosX, maxPosX, minPosZ,
         maxPosZ)

 private:
  struct View {
    Vector3 position;
    Rotation rotation;
  };

  void glideTo(const View& view, float seconds);
  Routine ChangeCameraView(float seconds);
  void MouseDown(Vector2 pointer);
  void DoSwipe(Vector2 pointer);
  Vector3 groundUnder(const Ray& ray, float height = 0) const;
  Vector3 pointOfGrid(const Ray& ray) const;
  void selectThingOn(const Ray& ray);

  Ref<Camera> camera_;
  Ref<Object> rig_;  // what carries the camera
  View goal_;
  RoutineHandle gliding_;

  bool isMouseDown = false;
  bool isDraging = false;
  bool isRest_ = false;  // of a series of taps
  Vector2 startTouch, lastTouch_;
};
