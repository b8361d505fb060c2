#pragma once

#include "game/crafting/benches/hand_in_window.h"
#include "game/npcs/exchanges/barter.h"

class Image;
class Translation;

namespace Corvane::Inventory {

// The window in which the survivor lays out, slot by slot, what a trader asks for. Each trader pays with one thing.
class TraderUIC : public HandInWindow {
 public:
  static inline PerRun<Ref<TraderUIC>> Instance;

  TraderUIC() : HandInWindow({.drag = 10, .tap = 30}) {}

  // Before it opens. False where the recipe has no pattern that fits the grid.
  bool askFor(BarterPartner who, CraftingBlueprint& blueprint);

  bool CanTrade() const;
  void OnCraftButtonClicked() override;
  void QuestFinished();  // the same for a task, and the window stays open
  void RepaintLayout();

  bool LetsUse(const Item&) const override { return false; }

  void onCreate() override;
  void onStart() override;

  Ref<Image> iconTrader;
  Ref<Translation> nameTrader;
  Ref<Object> reward;  // the card of what he pays with
  Colour itemsAvailableColor{1, 1, 1, 1};
  Colour itemsNotAvailableColor{1, 0, 0, 1};

  FIELDS(iconTrader, nameTrader, reward, itemsAvailableColor, itemsNotAvailableColor)
  OPERATIONS(QuestFinished)

 protected:
  void OnWindowShown() override { RepaintLayout(); }

 private:
  Item& payment() const;
  bool trade();
  void repaintSlot(uint32_t slot);

  BarterPartner partner_ = BarterPartner::Trader;
};

}  // namespace Corvane::Inventory
