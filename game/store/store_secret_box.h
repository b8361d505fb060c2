#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// The box that the store gives away from time to time.
class StoreSecretBox : public Component {
 public:
  static inline PerRun<Ref<StoreSecretBox>> Instance;

  virtual int GetTimeToReadyReward() const = 0;  // seconds; below 0 when it can be taken
};
