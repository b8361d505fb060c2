#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/maths/vector2.h"

// What is drawn on this screen and this device, and how.

// Shows one of two canvases: one is laid out for the screens of old tablets, the other for all wider ones.
class CanvasSelector : public Component {
 public:
  void onEnable() override;

  Ref<Object> Canvas;
  Ref<Object> Canvas43;
  int height = 0;
  int width = 0;
  Vector2 aspectRatio;  // height to width, in whole numbers

  FIELDS(Canvas, Canvas43)
};

// Hides what a slow device had better not draw.
class DisableObjectOnLowSettings : public Component {
 public:
  void onEnable() override;
  void onDisable() override;
  void onStart() override;

  std::vector<Ref<Object>> effects;

  FIELDS(effects)

 private:
  void showFor(int quality);
};

// Makes the camera on its object keep how far away everything is, for shaders that ask.
class DepthTexture : public Component {
 public:
  void onStart() override;
};

// Makes the camera on its object see through walls.
class XRayReplacement : public Component {
 public:
  void onEnable() override;

  std::string XRayShader;

  FIELDS(XRayShader)
};
