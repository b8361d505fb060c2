#pragma once

#include "engine/core/component.h"
#include "engine/core/layers.h"
#include "engine/maths/ray.h"
#include "engine/scenery/shown.h"
#include "engine/scenery/texture.h"

// An eye in the world, looking along its object's forward axis.
// Points on the screen are pixels from the lower left corner; in the view they run from 0 to 1. The z of both is the
// distance in front of the camera, negative behind it.
class Camera : public Component {
 public:
  bool isMain = true;      // further cameras show a layer of their own on top, or draw into a texture
  float fieldOfView = 60;  // from bottom to top, in degrees
  bool orthographic = false;
  float orthographicSize = 5;  // half the height that it sees
  float nearest = 0.1f;
  float farthest = 500;
  // One bit for each layer that it shows. What belongs to the interface is left to cameras of its own.
  int layers = ~(1 << static_cast<int>(Layer::UI));
  int order = 0;  // lower ones draw first
  bool clearsColour = true;
  Ref<Texture> target;  // none: the window
  // Surfaces whose shader has that tag take this shader instead. The game's own shaders have no tags: it is only kept.
  std::string replacedTag;
  std::string replacementShader;
  bool makesDepthTexture = false;  // kept as well

  // For whoever sets something for one camera alone, or works over its picture. Each running camera tells both in every
  // frame, also where there is no window; the player program draws after that.
  static inline PerRun<Event<Camera&>> beforeDrawing;
  static inline PerRun<Event<Camera&>> afterDrawing;

  Vector2 targetSize() const;  // in pixels

  Vector3 worldToView(Vector3 point) const;
  Vector3 worldToScreen(Vector3 point) const;
  Vector3 screenToWorld(Vector3 point) const;
  Ray rayThroughScreen(Vector2 point) const;
  Ray rayThroughView(Vector2 point) const;
  bool sees(int layer) const { return layers & (1 << layer); }

  void onEnable() override { Shown<Camera>::add(this); }
  void onDisable() override { Shown<Camera>::remove(this); }

  FIELDS(isMain, fieldOfView, orthographic, orthographicSize, nearest, farthest, layers, order, clearsColour, target)

 private:
  Vector2 halfViewSize() const;  // at a distance of 1; at any distance for an orthographic camera
};

// The camera that shows the world: the first running one that is a main camera, or none.
Camera* mainCamera();
