#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

namespace Noise {

// The noise meter of a place that is being raided.
class NoiseController : public Component {
 public:
  static inline PerRun<Ref<NoiseController>> Instance;

  virtual void ActivateHuntEnemies() = 0;
};

}  // namespace Noise
