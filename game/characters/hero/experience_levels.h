#pragma once

#include "engine/core/event.h"
#include "engine/core/per_run.h"

// How experience turns into levels. A level heals the survivor and brings him a skill point.
class ExperienceLevels {
 public:
  static inline PerRun<Event<>> LevelGained;

  // The experience that leads from this level to the next.
  static float need(int level);
  // An enemy brings what is written down for him, and from level 20 on as large a part of each level as of that one.
  static int forBeating(int written);
  // Gives him all the levels that his experience is enough for.
  static void settle();
};
