#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

namespace SubscriptionSystem {

// Hands out what a subscription brings each day.
class SubscriptionController : public Component {
 public:
  static inline PerRun<Ref<SubscriptionController>> Instance;

  virtual bool IncludesNoAds() const { return false; }  // one that runs spares the player all adverts
  virtual bool TryAutoShowOnMapEntry() = 0;             // whether its window was shown
};

}  // namespace SubscriptionSystem
