#pragma once

#include "engine/scenery/camera.h"

// Puts a widget of the screen where the main camera sees that point.
inline void placeOver(Object& widget, Vector3 point) {
  const Camera* camera = mainCamera();
  if (!camera) return;
  const Vector3 seen = camera->worldToScreen(point);
  widget.setPosition({seen.x, seen.y, 0});
}
