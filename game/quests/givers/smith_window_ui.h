#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// The window in which the smith takes orders.
class SmithWindowUI : public Component {
 public:
  static inline PerRun<Ref<SmithWindowUI>> Instance;
};
