#pragma once

#include "engine/core/per_run.h"
#include "game/inventory/slots/window_beside_bag.h"
#include "game/npcs/exchanges/scavenger.h"
#include "game/npcs/window_trigger.h"

class Button;
class Image;
class Label;
class Slider;
class Translation;

namespace Corvane::Inventory {

// One of the three lines in a scavenger's window: slots and a price while it is open, else a lock or a clock.
class ScavengerLine : public Component {
 public:
  void LineRepaint(const Scavenger& scavenger, int line);

  Ref<ItemCollectionBase> itemsCollection;
  Ref<Object> whileOpen;
  Ref<Image> PreviewIcon;
  Ref<Label> rewardText;
  Ref<Slider> sliderCalculateCap;  // how far it is to the next whole coin
  Ref<Button> exchangeButton;
  Ref<Button> dealButton;
  Ref<Label> costOpen;
  Ref<Object> timerContainer;
  Ref<Label> timer;

  FIELDS(itemsCollection, whileOpen, PreviewIcon, rewardText, sliderCalculateCap, exchangeButton, dealButton, costOpen,
         timerContainer, timer)
};

// The window in which the survivor sells to a scavenger.
class ScavengerUI : public Component, public WindowBesideBag {
 public:
  static inline PerRun<Ref<ScavengerUI>> Instance;

  ScavengerUI() : WindowBesideBag(*this, {.drag = 50, .tap = 50}) {}

  void Click(int numLine);
  void OnDealButtonClicked(int numLine);
  void OnCapButtonClicked();
  void RepaintLayout();

  bool AllowsDrag(const SlotDrag& drag) const override;
  bool SendTapped(InventoryItemBase& item) override;
  bool LetsUse(const InventoryItemBase&) const override { return false; }

  void onCreate() override { Instance = this; }
  void onStart() override;
  void onFrame() override;

  Scavenger scavenger;  // set before it opens

  std::vector<Ref<ScavengerLine>> lines{Scavenger::kLines};
  Ref<Translation> traderName;
  Ref<Image> IconTrader;
  Ref<Image> capIcon;
  Ref<Label> cap;  // the rest of his allowance

  FIELDS(lines, traderName, IconTrader, capIcon, cap)
  OPERATIONS(Click, OnDealButtonClicked, OnCapButtonClicked)

 private:
  ScavengerLine& line(int number) const { return *lines.at(static_cast<std::size_t>(number - 1)); }
  bool isLine(const ItemCollectionBase* things) const;
  void OnWindowShown();
  void Exchange(int numLine);
};

// Stands on a scavenger. The one whose `uniqueName` is "Scavenger" pays caps, any other credits.
class ScavengerTrigger : public PointedOutTrigger {
 public:
  void ShowWindow() override;

 protected:
  const char* hintKey() const override { return isCapCoins() ? "ScavengerHint" : "CreditScavengerHint"; }
  bool isIntroduced() const override;

 private:
  bool isCapCoins() const { return uniqueName == "Scavenger"; }
};

}  // namespace Corvane::Inventory
