#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// The notice board and its tasks.
class CallboardController : public Component {
 public:
  static inline PerRun<Ref<CallboardController>> Instance;

  // Seconds until it has new ones; −1 when none are to come.
  virtual int NextTimeRefreshTasks() = 0;
};
