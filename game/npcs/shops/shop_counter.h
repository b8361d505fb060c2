#pragma once

#include <functional>
#include <optional>

#include "engine/core/component.h"
#include "game/core/names/short_names.h"
#include "game/inventory/slots/window_beside_bag.h"

class Button;

namespace Corvane::Inventory {

// What the windows of all shops have: a shelf, and a basket into which the survivor taps or drags what he wants. The
// things on both only show the stock, until they are paid for; they go when the window closes.
class ShopCounter : public Component, public WindowBesideBag {
 public:
  ShopCounter() : WindowBesideBag(*this, {.drag = 60, .tap = 60}) {}

  virtual void RepaintLayout() = 0;

  bool AllowsDrag(const SlotDrag& drag) const override;
  bool SendTapped(InventoryItemBase& item) override;
  bool LetsUse(const InventoryItemBase&) const override { return false; }

  void onStart() override;

  Ref<ItemCollectionBase> shopCollection;
  Ref<ItemCollectionBase> selectedItemsCollection;
  Ref<Object> basketHint;  // while the basket is empty
  Ref<Button> exchangeButton;

  FIELDS(shopCollection, selectedItemsCollection, basketHint, exchangeButton)

 protected:
  virtual void OnWindowShown() = 0;
  virtual void OnWindowHidden() { clearCounter(); }

  void clearCounter();
  // A new copy of that kind, to be made what the stock's cell says; none for an unknown one.
  InventoryItemBase* putOnShelf(int itemID, int cell);
  std::optional<int> cellOf(const InventoryItemBase& item) const;
  // Moves it from the basket into the bag, in as many stacks as it takes. False where there is no room for all of it.
  bool handOver(InventoryItemBase& item);
  // Repaints both, and writes that on each thing.
  void showPrices(const std::function<std::string(const InventoryItemBase&)>& priceText);

 private:
  struct Origin {
    Ref<InventoryItemBase> item;
    int cell = 0;
  };

  std::vector<Origin> origins_;
};

}  // namespace Corvane::Inventory
