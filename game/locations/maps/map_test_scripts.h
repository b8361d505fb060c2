#pragma once

#include <optional>
#include <string>

#include "engine/core/component.h"
#include "engine/core/scene.h"

class Button;
class Label;

// What developers put into a scene to try out a map and its fog. None of it takes part in normal play.

// A developer's button that draws the fog of war anew.
class FogWndController : public Component {
 public:
  Ref<Button> updateFogBtn;

  void onCreate() override;

  FIELDS(updateFogBtn)
};

// A button that switches the fog off and on, and says which.
class DebugFogController : public Component {
 public:
  Ref<Button> onOffFogBtn;
  Ref<Component> fogOfWarPE2D;
  Ref<Label> onOffFogBtnText;

  void onStart() override;

  FIELDS(onOffFogBtn, fogOfWarPE2D, onOffFogBtnText)

 private:
  void toggle();

  std::string onOffFogName;
};

// A developer's button that leads to the scene in which the fog is tried out.
class DebugLocationsContoller : public Component {
 public:
  Ref<Button> goToFogMapBtn;

  void onCreate() override;

  FIELDS(goToFogMapBtn)
};

// One finger drags a camera over a map.
class CameraMoverTest : public Component {
 public:
  Vector3 offset;
  int dragSpeed = 100;  // pixels for a metre

  void onStart() override { object().setPosition(object().position() + offset); }
  void onLateFrame() override;

  FIELDS(offset, dragSpeed)

 private:
  std::optional<Vector2> startTouch;
  Vector3 startCameraPosition;
  bool isDraging = false;
};

// Logs where a point comes to lie when it is turned.
class PointRotationTest : public Component {
 public:
  static Vector2 RotatePoint(Vector2 rPoint, Vector2 center, float rAngle);

  Vector2 Point, Pivot, nPoint;
  float Angle = 0;

  void onFrame() override;

  FIELDS(Point, Pivot, Angle)
};

// Logs how many objects there are. While it is on, each name ends in the number of objects below it.
class TestCount : public Component {
 public:
  void onCreate() override { keepAcrossScenes(object().root()); }
  void onEnable() override;
  void onDisable() override;
};
