#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

enum class SceneName : int;

// The notice board, and the work that is offered on it.
class CallboardController : public Component {
 public:
  static inline PerRun<Ref<CallboardController>> Instance;

  // Seconds until it has new ones; −1 when none are to come.
  virtual int NextTimeRefreshTasks() = 0;
  // Whether a running quest of the board keeps events out of that scene.
  virtual bool locksScene(SceneName sceneName) const = 0;
};
