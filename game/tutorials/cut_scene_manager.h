#pragma once

#include "engine/animation/timeline.h"
#include "engine/core/per_run.h"

// Lets the player skip the cutscene that runs.
class CutSceneManager : public Component {
 public:
  static inline PerRun<Ref<TimelinePlayer>> playingScene;  // set by whoever starts one
};
