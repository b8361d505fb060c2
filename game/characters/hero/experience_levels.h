#pragma once

#include "engine/core/event.h"
#include "engine/core/per_run.h"

// How experience turns into levels. A level heals the survivor and brings him a skill point.
class ExperienceLevels {
 public:
  static inline PerRun<Event<>> LevelGained;

  // The experience that leads from this level to the next.
  static float need(int level);
  // Gives him all the levels that his experience is enough for.
  static void settle();
};
