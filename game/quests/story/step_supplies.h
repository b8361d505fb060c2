#pragma once

#include "engine/core/component.h"

namespace QuestRuntime {
class Quest;
}

// Beside a box of the story whose things a step can't do without. Whoever has taken them and lost some finds those
// again when he comes back, as supplies.h says.
class StepSupplies : public Component {
 public:
  void onCreate() override;

 private:
  QuestRuntime::Quest* quest() const;  // that has the step
  void countAsTaken();

  bool isTaken_ = false;
};
