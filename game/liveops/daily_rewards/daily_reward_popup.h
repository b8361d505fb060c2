#pragma once

#include "engine/core/per_run.h"
#include "engine/widgets/component_pool.h"
#include "game/ui/popups/popup.h"

class Label;
class PremiumOffer;
class RewardCard;
class Sound;

namespace DailyRewardSystem {

// One day of the calendar, with its two rewards.
class DailyRewardDay : public Component {
 public:
  Ref<Label> number;
  Ref<RewardCard> free, premium;

  FIELDS(number, free, premium)
};

// The calendar of this month, and the button that takes today's reward.
class DailyRewardPopup : public Popup {
 public:
  static inline PerRun<bool> Activate;  // while it is open

  void Take();

  void onCreate() override;
  void onDestroy() override;

  Ref<DailyRewardDay> dayTemplate;
  Ref<Object> days, comeBack;
  Ref<Button> takeButton;
  Ref<PremiumOffer> premiumOffer;
  Ref<Sound> takeSound;

  FIELDS(dayTemplate, days, comeBack, takeButton, premiumOffer, takeSound)
  OPERATIONS(Take)

 private:
  void onClosed() override { Activate = false; }
  void repaint();

  ComponentPool<DailyRewardDay> days_;
};

}  // namespace DailyRewardSystem
