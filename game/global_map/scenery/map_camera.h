#pragma once

#include <optional>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

class Camera;
struct Touch;

// On the map's camera: the ground follows the finger, as far as a rectangle lets the camera go.
class ViewDrag : public Component {
 public:
  static inline PerRun<Ref<ViewDrag>> Instance;

  // Both bring that point of the map into the middle of the screen, or as near to it as the rectangle allows.
  void standOver(Vector3 position);
  void MoveSmoothlyCameraToPosition(Vector3 position);
  void FixStartPositionCamera();

  void onCreate() override;
  void onFrame() override;
  void onPause(bool paused) override;

  bool isDragging = false;

  Ref<Object> farUpLeft;  // the corners of the rectangle
  Ref<Object> farDownRight;
  Vector3 cameraOffset{0, 0, 91};  // from the point that it looks at

  FIELDS(farUpLeft, farDownRight, cameraOffset)

 private:
  Vector3 inside(Vector3 position) const;
  Vector3 standpointFor(Vector3 position) const;
  std::optional<Vector3> groundAt(Vector2 pixel) const;

  std::optional<Vector2> pressedAt_;
  std::optional<Vector3> held_;  // the point of the ground under the finger
  RoutineHandle glide_;
};

namespace GlobalMap {

// Circles in which the controller's camera may stand. With a box it stands still, and leaves the map to `ViewDrag`.
class GlobalMapCameraBoundsController : public Component {
 public:
  MEMBER_ENUM(BoundsType, Circle, Box)
  struct MapCameraBoundsData {
    Ref<Object> BoundCircleCenter;
    float BoundRadius = 0;

    FIELDS(BoundCircleCenter, BoundRadius)
  };

  static inline PerRun<Ref<GlobalMapCameraBoundsController>> Instance;

  bool IsPositionInBounds(Vector3 position) const;

  void onCreate() override;

  std::vector<MapCameraBoundsData> _cameraBoundsData;
  BoundsType Type = BoundsType::Circle;

  FIELDS(_cameraBoundsData, Type)
};

// On the map's camera: a tap on a place opens its preview, and within round bounds one finger pans.
class GlobalMapCameraController : public Component {
 public:
  Camera& MapCamera() const;
  void MoveSmoothlyCameraToPosition(Vector3 position);

  void onFrame() override;
  void onLateFrame() override;

  Vector3 cameraOffset{0, 0, 91};
  float MinFOV = 60;
  float MaxFOV = 60;

  FIELDS(cameraOffset, MinFOV, MaxFOV)

 private:
  void pan(const Touch& touch);
  void choosePlaceAt(Vector2 pixel) const;

  std::optional<Vector2> pressedAt_;
  bool isTap_ = false;
  RoutineHandle glide_;
};

}  // namespace GlobalMap
