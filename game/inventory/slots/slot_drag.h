/*
 * Bundles both slots of a drag, its model and the items at either end, so that rules can ask where
 * it starts and ends, by collection or by kind of slot.
 */
#pragma once

#include "game/core/names/short_names.h"
#include "game/inventory/slots/item_collection_slot.h"

namespace Corvane::Inventory {

// The bag is recognised by this name alone.
constexpr const char* kBagCollection = "Inventory";

bool LiesInBag(const InventoryItemBase& item);

// The way of a dragged item from one slot to another.
struct SlotDrag {
  using Item = InventoryItemBase;
  using Collection = ItemCollectionBase;

  SlotDrag(ItemCollectionSlot& startSlot, const ItemCollectionSlotUI& endSlot);

  // Only references: the drag must not outlive its slots.
  ItemCollectionSlot& startSlot;
  const ItemCollectionSlotUI& endSlot;
  Framework::Inventory::UI::UIDragModel model;
  Ref<Item> item;     // that is dragged
  Ref<Item> endItem;  // that lies where it ends

  Collection& from() const { return *model.startItemCollection; }
  Collection& to() const { return *model.endItemCollection; }
  // Valid only for a drag that ends on a slot: an index of -1 would turn into 4294967295 here.
  uint32_t start() const { return static_cast<uint32_t>(model.startIndex); }
  uint32_t end() const { return static_cast<uint32_t>(model.endIndex); }
  bool fromBag() const { return from().collectionName == kBagCollection; }
  bool toBag() const { return to().collectionName == kBagCollection; }
  bool suitsMedicinePocket() const { return ItemCollectionSlot::SuitsMedicinePocket(model, item, endItem); }

  template <class Slot>
  bool startsOn() const {
    return dynamic_cast<const Slot*>(&startSlot);
  }
  template <class Slot>
  bool endsOn() const {
    return dynamic_cast<const Slot*>(&endSlot);
  }
};

}  // namespace Corvane::Inventory
