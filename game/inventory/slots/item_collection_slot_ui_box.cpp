#include "game/inventory/slots/item_collection_slot_ui_box.h"

#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/slots/item_collection_slot_loot.h"

REGISTER(Framework::Inventory::ItemCollectionSlotUIBox)

namespace Framework::Inventory {

void ItemCollectionSlotUIBox::TriggerUse() {
  if (!item() || !itemCollection()) return;
  if (itemCollection()->useReferences && !(item()->itemCollection && item()->itemCollection->canUseItemsFromReference))
    return;
  const auto* equippable = dynamic_cast<EquippableInventoryItem*>(item());
  const bool worn = equippable && Corvane::Inventory::PlaceToWear(*equippable, true) && item()->Use() >= 0;
  if (!worn) InventoryManager::AddItemAndRemove(item());
  Repaint();
}

void ItemCollectionSlotUIBox::PickupItem() {
  Corvane::Inventory::PickUpFrom(*this);
}

}  // namespace Framework::Inventory
