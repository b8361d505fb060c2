#pragma once

#include <optional>
#include <string>

#include "engine/core/component.h"

class Button;
class Label;

// What developers put into a scene to try out a map and its fog.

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
