/*
 * Wears the tapped item if a free place takes it, and otherwise passes it to the inventory
 * manager.
 */
#include "game/inventory/slots/item_collection_slot_ui_box.h"

#include "game/inventory/inventory_manager.h"
#include "game/inventory/slots/item_collection_slot_loot.h"

REGISTER(Framework::Inventory::ItemCollectionSlotUIBox)

namespace Framework::Inventory {

void ItemCollectionSlotUIBox::TriggerUse() {
  if (!item() || !itemCollection()) return;
  // A reference is governed by the collection that really holds the item; if there is none, the
  // tap does nothing.
  if (itemCollection()->useReferences && !(item()->itemCollection && item()->itemCollection->canUseItemsFromReference))
    return;
  if (!Corvane::Inventory::PutOnByItself(*item())) InventoryManager::AddItemAndRemove(item());
  Repaint();
}

void ItemCollectionSlotUIBox::PickupItem() {
  Corvane::Inventory::PickUpFrom(*this);
}

}  // namespace Framework::Inventory
