#pragma once

#include <optional>
#include <string>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/scene_name.h"

// On the map: brings the place of the task that the tracker shows into the middle of the picture, when the map opens
// and whenever the player turns to another task.
class TaskOnMap : public Component {
 public:
  static inline PerRun<Ref<TaskOnMap>> Instance;

  // Where a task goes on; of several places the nearest, and none while the map shows none of them.
  static Object* spotOf(const std::string& quest);

  // For whoever speaks of a place: the task that the tracker shows stays.
  void lookAtPlaceOf(const std::string& quest);

  void onCreate() override;
  void onEnable() override { start(followTracker()); }

 private:
  Routine followTracker();

  std::pair<std::string, std::optional<SceneName>> seen_;  // the task, and where it went on
};
