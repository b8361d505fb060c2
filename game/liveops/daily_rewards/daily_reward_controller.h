#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/liveops/daily_rewards/daily_reward_model.h"

namespace DailyRewardSystem {

// Decides when the player is shown the calendar of daily rewards.
class DailyRewardController : public Component {
 public:
  static inline PerRun<Ref<DailyRewardController>> Instance;

  // Whether its popup comes: at once, or as soon as no cutscene plays.
  bool TryAutoShow();
  void Show();
  bool WasTakenRewardToday() const { return model.wasTakenToday(); }
  static bool IsOtherUiActive();

  void onCreate() override;
  void onStart() override;

  DailyRewardModel model;

 private:
  void OnStoreClosed();
  Routine showAfterCutscene();
};

}  // namespace DailyRewardSystem
