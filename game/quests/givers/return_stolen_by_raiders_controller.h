#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

enum class SceneName : int;

// Leads the survivor to what raiders have taken from his home.
class ReturnStolenByRaidersController : public Component {
 public:
  static inline PerRun<Ref<ReturnStolenByRaidersController>> Instance;

  virtual bool CheckQuestState(SceneName sceneName) = 0;  // true: its next step takes this entry
};
