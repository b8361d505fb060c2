#pragma once

#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/slots/window_beside_bag.h"

class Button;
class Translation;

namespace Corvane::Inventory {

// The window in which the survivor lays out the raiders' share of his loot, and hears what they think of it. Until he
// hands it over it is his: `Trays` gives it back.
class ShareWindow : public ItemCollectionBase, public WindowBesideBag {
 public:
  static constexpr int kMostLevel = 5;

  ShareWindow() : WindowBesideBag(*this, {.drag = 85, .tap = 85}) {}

  // How pleased they are with loot of that worth: not at all below 4 coins, and one level more for every 4.
  static int levelOf(float coins);
  static float worthOf(const InventoryItemBase& stack);  // by its price, wear and size

  virtual void RepaintLayout() = 0;

  bool AllowsDrag(const SlotDrag& drag) const override;
  bool SendTapped(InventoryItemBase& item) override;
  bool LetsUse(const InventoryItemBase&) const override { return false; }

  void onCreate() override;
  void onStart() override;

  Ref<Translation> description;
  Ref<Button> shareButton;

  FIELDS(description, shareButton)

 protected:
  void RemoveItemsFromCollection();  // the raiders have them
  void close();
};

}  // namespace Corvane::Inventory
