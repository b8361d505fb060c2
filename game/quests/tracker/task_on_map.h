#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// On the map: brings the place of the task that the tracker shows into the middle of the picture, when the map opens
// and whenever the player turns to another task.
class TaskOnMap : public Component {
 public:
  static inline PerRun<Ref<TaskOnMap>> Instance;

  // For whoever speaks of a place: the task that the tracker shows stays.
  void lookAtPlaceOf(const std::string& quest);

  void onCreate() override;
  void onEnable() override { start(followTracker()); }

 private:
  Routine followTracker();

  std::string lastTask_;
  Ref<Object> lastGoal_;  // of its arrow
};
