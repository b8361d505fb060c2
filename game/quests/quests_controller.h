#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// Gives the player quests and answers for their states.
class QuestsController : public Component {
 public:
  static inline PerRun<Ref<QuestsController>> Instance;
  // The location quests end with the next entry to the global map.
  static inline PerRun<bool> clearLocationQuest;

  virtual void DeactiveteLocationQuests() = 0;
};
