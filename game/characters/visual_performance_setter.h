#pragma once

#include "engine/core/event.h"
#include "engine/core/per_run.h"

// Fits the picture to the device and to the player's settings.
class VisualPerformanceSetter {
 public:
  static inline PerRun<Event<int>> OnQualityChanged;  // the new level
};
