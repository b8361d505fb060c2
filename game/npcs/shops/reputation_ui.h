#pragma once

#include "engine/core/per_run.h"
#include "game/npcs/shops/shop_counter.h"
#include "game/npcs/window_trigger.h"

class Label;

namespace Corvane::Inventory {

// The raiders' shop, where things are bought for reputation.
class ReputationUI : public ShopCounter {
 public:
  static inline PerRun<Ref<ReputationUI>> Instance;

  void OnExchangeButtonClicked();
  void RepaintLayout() override;

  void onCreate() override { Instance = this; }

  Ref<Label> reputation;
  Ref<Label> sumItems;
  Ref<Label> reputationOst;  // what the basket would leave of it
  Colour itemsAvailableColor{0, 1, 0, 1};
  Colour itemsNotAvailableColor{1, 0, 0, 1};

  FIELDS(reputation, sumItems, reputationOst, itemsAvailableColor, itemsNotAvailableColor)
  OPERATIONS(OnExchangeButtonClicked)

 protected:
  void OnWindowShown() override;

 private:
  int total() const;
  bool canPay() const;
};

// Stands on whoever keeps that shop.
class ReputationTrigger : public WindowTrigger {
 public:
  void ShowWindow() override;
};

}  // namespace Corvane::Inventory
