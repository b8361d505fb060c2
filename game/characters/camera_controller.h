#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// The camera that follows the survivor.
class CameraController : public Component {
 public:
  static inline PerRun<Ref<CameraController>> Instance;

  // Moves to the distance that the player has chosen in the settings.
  virtual void SetCameraViewOffset() = 0;
};
