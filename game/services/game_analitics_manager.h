#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// Tells the analytics what the player does. Absent where analytics may not run; every caller tests for that.
class GameAnaliticsManager : public Component {
 public:
  static inline PerRun<Ref<GameAnaliticsManager>> Instance;

  virtual void LevelUp(int level) = 0;
};
