#pragma once

#include "engine/core/component.h"
#include "game/liveops/subscriptions/subscription_config.h"
#include "game/liveops/subscriptions/subscription_saver.h"

class Button;
class Label;
class ScrollView;
class Translation;

namespace SubscriptionSystem {

class CategoryView;
class SubscriptionOnceItemSlotUI;

// One day of the calendar: its number and its stacks.
class SubscriptionDayCellView : public Component {
 public:
  void Bind(int dayNumber, const SUB_DayReward& day, const std::vector<SubscriptionItemCategory>& columns);
  void showState(bool canBeClaimed, bool isClaimed, bool isToday);
  void PlayClaimAnimation() const;

  Ref<Label> dayLabel;
  Ref<Object> itemsContainer, glow;
  Ref<SubscriptionOnceItemSlotUI> slotTemplate;

  FIELDS(dayLabel, itemsContainer, glow, slotTemplate)

 private:
  std::vector<Ref<SubscriptionOnceItemSlotUI>> slots_;
};

// A subscription's calendar, over the shop. The days of the one that runs are claimed here; any other shows what a
// purchase would bring.
class SubscriptionPopupView : public Component {
 public:
  static SubscriptionPopupView& Find();  // the store's

  void Show(const std::string& productId);
  void OnDayClicked(int dayIndex);
  void OnClaimAllClicked();

  Ref<Translation> packName, hint;
  Ref<ScrollView> days;
  Ref<Object> categoryHeaders, claimAllButton;
  Ref<SubscriptionDayCellView> dayTemplate;
  Ref<CategoryView> categoryTemplate;

  FIELDS(packName, hint, days, categoryHeaders, claimAllButton, dayTemplate, categoryTemplate)
  OPERATIONS(OnClaimAllClicked)

 private:
  void makeRows(const SubscriptionConfig& config, const Cycle& cycle);
  void showStates();
  void ScrollToCurrentDay(int currentDay);
  void TryClaim(int dayIndex);

  std::string shownProductId_;
  std::vector<Ref<SubscriptionDayCellView>> rows_;
};

}  // namespace SubscriptionSystem
