#pragma once

#include "engine/core/component.h"

// The small drone that flies to the dead survivor, shines on him until he lives again, and flies away.
class DroneController : public Component {
 public:
  void onStart() override { start(rescue()); }

  Vector3 offset;  // where it hovers, seen from him
  float translationTime = 3;
  float reanimationTime = 1.2f;
  float translationOutTime = 3;
  Ref<Object> effect;  // its beam
  Vector3 offsetOut{10, 0, 10};

  FIELDS(offset, translationTime, reanimationTime, translationOutTime, effect, offsetOut)

 private:
  Routine rescue();
  Routine fly(Vector3 to, float flightSeconds);
};
