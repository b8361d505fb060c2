#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/inventory/slots/window_beside_bag.h"
#include "game/npcs/exchanges/barter.h"

class Button;
class Image;
class Translation;

namespace Corvane::Inventory {

// Shows a barter: what the survivor gives on one side, what he gets on the other.
class TraderUI : public Component, public WindowBesideBag {
 public:
  static inline PerRun<Ref<TraderUI>> Instance;

  TraderUI() : WindowBesideBag(*this, {}) {}

  void Trade();
  void RepaintLayout();

  void onCreate() override { Instance = this; }
  void onStart() override;

  Barter barter;  // set before it opens

  Ref<Image> iconTrader;
  Ref<Translation> nameTrader;
  Ref<Translation> messageText;
  Ref<Object> container;
  Ref<Object> rewardItemsContainer;
  Ref<Object> rewardSide;  // not shown by those who only take
  Ref<Object> itemSlotPrefab;
  Ref<Button> tradeButton;

  FIELDS(iconTrader, nameTrader, messageText, container, rewardItemsContainer, rewardSide, itemSlotPrefab, tradeButton)
  OPERATIONS(Trade)

 private:
  void OnWindowShown();
  void OnWindowHidden();
  void showPartner();
};

}  // namespace Corvane::Inventory
