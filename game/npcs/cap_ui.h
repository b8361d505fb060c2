#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

namespace Corvane::Inventory {

// The shop where things are bought for caps.
class CapUI : public Component {
 public:
  static inline PerRun<Ref<CapUI>> Instance;
};

}  // namespace Corvane::Inventory
