#pragma once

#include "game/core/names/short_names.h"
#include "game/inventory/collections/item_collection_base.h"

namespace Corvane::Inventory {

// Shows beside a bench what the boxes of the home hold for it. Its items are only copies: whatever leaves it, in
// whichever way, is taken out of those boxes.
class HomeMaterials : public ItemCollectionBase {
 public:
  static constexpr const char* kName = "CraftFromBox";

  HomeMaterials() { collectionName = kName; }

  Ref<Object> panel;  // is only seen while there is something

  // What some recipe of the open bench can use.
  void GetItemsFromBoxes();

  bool OverrideUseMethod(InventoryItemBase*) override { return true; }
  bool SwapOrMerge(uint32_t slot1, ItemCollectionBase* handler2, uint32_t slot2, bool repaint = true) override;
  bool SwapSlots(uint32_t fromSlot, ItemCollectionBase* toCollection, uint32_t toSlot, bool repaint = true,
                 bool fireEvents = true) override;
  bool MergeSlots(uint32_t slot1, ItemCollectionBase* collection2, uint32_t slot2, bool repaint = true,
                  bool fireEvents = true) override;
  bool MergeAddSlots(uint32_t slot1, ItemCollectionBase* collection2, uint32_t slot2, bool repaint = true,
                     bool fireEvents = true) override;
  using ItemCollectionBase::UnstackSlot;
  bool UnstackSlot(uint32_t slot, ItemCollectionBase* toCollection, uint32_t toSlot, uint32_t amount,
                   bool repaint = true) override;

  void onCreate() override;

  FIELDS(panel)

 private:
  bool handOut(uint32_t slot, const std::function<bool()>& move);
};

}  // namespace Corvane::Inventory
