#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

namespace DailyRewardSystem {

// The calendar of daily rewards.
class DailyRewardController : public Component {
 public:
  static inline PerRun<Ref<DailyRewardController>> Instance;

  virtual bool TryAutoShow() = 0;  // whether its popup was shown
  virtual void Show() = 0;
  virtual bool WasTakenRewardToday() = 0;
  virtual void ActivatePremiumSubscription() = 0;  // this month's premium calendar has been paid for
};

// Shows the reward for coming back today.
class DailyRewardPopup : public Component {
 public:
  static inline PerRun<bool> Activate;  // while it is open
};

}  // namespace DailyRewardSystem
