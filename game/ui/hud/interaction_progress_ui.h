#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// The bar over a thing on which the survivor works. The HUD has one, hidden while nobody needs it.
class InteractionProgressUI : public Component {
 public:
  static inline PerRun<Ref<Object>> Instance;

  // Shows it over that point of the world, filled from 0 to 1. Without a HUD these do nothing.
  static void show(Vector3 point, float progress);
  static void hide();

  void onCreate() override;
};
