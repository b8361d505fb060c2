#include "game/inventory/items/gift_inventory_item.h"

#include "game/inventory/collections/item_collection_base.h"
#include "game/store/store.h"

REGISTER(Framework::Inventory::GiftInventoryItem)

namespace Framework::Inventory {

// The shop keeps one of each pack at a time.
void GiftInventoryItem::unwrap() {
  if (Store::Instance && Store::Instance->ActivateGift(pack)) itemCollection->RemoveItem(ID(), 1);
}

}  // namespace Framework::Inventory
