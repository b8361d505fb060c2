#pragma once

#include <span>
#include <vector>

#include "engine/core/event.h"
#include "game/liveops/paid_days.h"
#include "game/liveops/reward_widgets.h"
#include "game/store/catalogue/pack_data.h"

namespace DailyRewardSystem {

// What one day of the calendar brings.
struct CalendarDay {
  StoreItem free;
  std::optional<StoreItem> premium;

  FIELDS(free, premium)
};

// What is saved of the calendar. How far a month has come follows from its paid days.
struct DR_SavedData {
  PaidDays paid;
  int lastDay = 0;  // nothing can be taken until a later one
  std::vector<int> premiumMonths;

  FIELDS(paid, lastDay, premiumMonths)
};

// Holds that record while the game runs.
class DailyRewardSaver {
 public:
  static DailyRewardSaver& Create();
  static void Clear();

  void Save() const;

  DR_SavedData data;
};

// The calendar of this month, from `content/daily/rewards.json`. Each day the next reward can be taken, so whoever
// misses days only misses the last ones.
class DailyRewardModel {
 public:
  std::span<const CalendarDay> calendar() const;  // as long as this month
  int taken() const;
  bool isPremium() const;
  RewardState stateOf(int place, bool onPremiumLine) const;

  bool wasTakenToday() const;
  bool canTake() const;
  bool take();
  // The premium rewards of the days that he has taken come at once.
  void ActivatePremiumSubscription();

  // A last day that lies in the future counts as today.
  void followClock();

  Event<> Changed;

 private:
  void save();
};

}  // namespace DailyRewardSystem
