#include "game/quest_scenes/stone_head_ui.h"

#include "game/inventory/inventory_manager.h"
#include "game/inventory/slots/slot_drag.h"

namespace Framework::Inventory {

bool StoneHeadUI::SendTapped(InventoryItemBase& item) {
  if (!Corvane::Inventory::LiesInBag(item)) return InventoryManager::AddItemAndRemove(&item);
  return collectionSize() && item.itemCollection->SwapOrMerge(item.index, this, 0, true);
}

void StoneHeadUI::UseChosen(InventoryItemBase& item) {
  if (Corvane::Inventory::LiesInBag(item)) SendTapped(item);
}

}  // namespace Framework::Inventory
