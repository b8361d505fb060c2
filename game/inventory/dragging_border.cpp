/*
 * Lights a border around a slot while something is dragged that this slot could take. It listens
 * to the start and end of each drag; the start compares the dragged item with the slot, and the
 * end puts the border out whatever happened.
 */
#include "game/inventory/dragging_border.h"

#include "game/inventory/equippable_inventory_item.h"
#include "game/inventory/item_collection_slot_ui.h"
#include "game/inventory/player_collections.h"

REGISTER(Corvane::Inventory::DraggingBorder)

namespace Corvane::Inventory {

using Framework::Inventory::EquippableInventoryItem;
using Framework::Inventory::EquippableSlot;
using Framework::Inventory::UI::InventoryUIDragUtility;

void DraggingBorder::onStart() {
  RemoveBorderValues();
  slot = object().find<Slot>();
  equippableSlot = object().find<EquippableSlot>();
  InventoryUIDragUtility::OnStartDragging().add(this, &DraggingBorder::OnStartDragging);
  InventoryUIDragUtility::OnEndDragging().add(this, &DraggingBorder::OnEndDragging);
}

void DraggingBorder::OnStartDragging(const Model&, Slot* dragging, const PointerEvent&) {
  const auto* item = dragging ? dragging->item() : nullptr;
  if (!item || !slot) return;
  // A slot for equipment goes by the type of the item alone; any other slot goes by the filters of
  // its collection. Neither asks whether the slot is free or whether something worn blocks the
  // item.
  if (equippableSlot) {
    const auto* equippable = dynamic_cast<const EquippableInventoryItem*>(item);
    if (equippable && equippableSlot->Takes(equippable->equipmentType)) SetBorderValues();
  } else if (slot->itemCollection() && slot->itemCollection()->VerifyFilters(*item)) {
    SetBorderValues();
  }
}

void DraggingBorder::OnEndDragging(const Model&, Slot*, const PointerEvent&) {
  RemoveBorderValues();
}

void DraggingBorder::SetBorderValues() {
  // A slot without a border is allowed and simply shows nothing.
  if (border) border->setEnabled(true);
}

void DraggingBorder::RemoveBorderValues() {
  if (border) border->setEnabled(false);
}

}  // namespace Corvane::Inventory
