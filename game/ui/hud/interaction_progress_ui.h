#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "engine/core/routine.h"
#include "engine/maths/vector3.h"

// The bar over a thing on which the survivor works. The HUD has one, hidden while nobody needs it.
class InteractionProgressUI : public Component {
 public:
  static inline PerRun<Ref<Object>> Instance;

  // Shows it over that point of the world, filled from 0 to 1. Without a HUD these do nothing.
  static void show(Vector3 point, float progress);
  static void hide();
  // For work that is done by strokes: the bar stays until none has come for a while.
  static void showStroke(Vector3 point, float progress);

  void onCreate() override;

 private:
  Routine waitForNextStroke(Vector3 point);

  RoutineHandle waiting_;
};
