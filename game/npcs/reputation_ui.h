#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

namespace Corvane::Inventory {

// The shop where things are bought for reputation.
class ReputationUI : public Component {
 public:
  static inline PerRun<Ref<ReputationUI>> Instance;
};

}  // namespace Corvane::Inventory
