#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// The supplies that the alchemist and the medic ask for.
class AlchimistQuestController : public Component {
 public:
  static inline PerRun<Ref<AlchimistQuestController>> Instance;

  virtual void UpdateData() = 0;
};
