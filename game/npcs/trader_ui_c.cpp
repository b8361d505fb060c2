#include "game/npcs/trader_ui_c.h"

#include "game/inventory/slots/item_collection_slot_trader.h"
#include "game/inventory/slots/slot_drag.h"

REGISTER(Corvane::Inventory::TraderUIC)

namespace Corvane::Inventory {

bool TraderUIC::AllowsDrag(const SlotDrag& drag) const {
  if (drag.endsOn<ItemCollectionSlotTrader>()) {
    const CurrentBlueprintItems* wanted = wantedIn(drag.end());
    return wanted && wanted->ID == drag.item->ID();
  }
  return !drag.startsOn<ItemCollectionSlotTrader>() || !drag.endItem || drag.endItem->ID() == drag.item->ID();
}

// A trader's slot holds as much as he wants; elsewhere stacks are as big as ever.
void TraderUIC::AfterDrag(const SlotDrag& drag) {
  if (!drag.startsOn<ItemCollectionSlotTrader>() || drag.endsOn<ItemCollectionSlotTrader>()) return;
  if (Item* moved = drag.to().itemAt(drag.end())) {
    moved->maxStackSize = ItemManager::database()->item(static_cast<int64_t>(moved->ID()))->maxStackSize;
  }
}

// Every other empty slot tells of what he gives.
TraderUIC::Item* TraderUIC::AwaitedIn(const Collection& collection, uint32_t slot) const {
  if (&collection == mainItemsCollection && currentBlueprintItems.contains(static_cast<int>(slot))) {
    return HandInWindow::AwaitedIn(collection, slot);
  }
  return ItemManager::database()->item(uniqueName == "Quest" ? ItemName::Food_CookedMeat
                                                             : ItemName::Clothes_AssaultPants);
}

}  // namespace Corvane::Inventory
