/*
 * Implements a window whose slots are each bound to one item and amount, read from a blueprint's
 * layout into currentBlueprintItems. Dragging, tapping and the queries about a slot all go through
 * wantedIn, so they follow the same table. That table has to be read again whenever the blueprint
 * changes.
 */
#include "game/crafting/benches/hand_in_window.h"

#include "game/inventory/inventory_manager.h"
#include "game/inventory/slots/item_collection_slot_trader.h"
#include "game/inventory/slots/slot_drag.h"

namespace Corvane::Inventory {

void HandInWindow::readLayoutOf(const CraftingBlueprint* blueprint) {
  currentBlueprintItems.clear();
  if (!blueprint) return;
  const auto& layouts = blueprint->blueprintLayouts;
  // The first enabled layout counts; with none enabled the table stays empty and no slot wants
  // anything.
  const auto layout = std::ranges::find_if(layouts, [](const auto& one) { return one.enabled; });
  if (layout == layouts.end()) return;
  for (const auto& row : layout->rows) {
    for (const auto& cell : row.columns) {
      if (!cell.item || cell.amount <= 0) continue;
      // Empty cells get no number, so the slots run on without gaps: iron, nothing, wood gives
      // iron slot 0 and wood slot 1.
      const int slot = static_cast<int>(currentBlueprintItems.size());
      currentBlueprintItems[slot] = {cell.item->ID(), cell.amount, cell.item->icon()};
    }
  }
}

const CurrentBlueprintItems* HandInWindow::wantedIn(uint32_t slot) const {
  const CurrentBlueprintItems* wanted = currentBlueprintItems.find(static_cast<int>(slot));
  return wanted && wanted->ID != CurrentBlueprintItems::kNone ? wanted : nullptr;
}

bool HandInWindow::AllowsDrag(const SlotDrag& drag) const {
  if (drag.endsOn<ItemCollectionSlotTrader>()) {
    const CurrentBlueprintItems* wanted = wantedIn(drag.end());
    return wanted && wanted->ID == drag.item->ID();
  }
  // Taking something out onto an occupied place needs the same kind there, since a swap would put
  // a foreign item into the waiting slot.
  return !drag.startsOn<ItemCollectionSlotTrader>() || !drag.endItem || drag.endItem->ID() == drag.item->ID();
}

bool HandInWindow::SendTapped(Item& item) {
  if (!mainItemsCollection || !item.itemCollection) return false;
  // A tap on something already handed in sends it back.
  if (item.itemCollection == mainItemsCollection) return InventoryManager::AddItemAndRemove(&item);
  for (uint32_t slot = 0; slot < mainItemsCollection->collectionSize(); ++slot) {
    // Unbound slots (nullopt) and full or unsuitable ones (0) are passed over alike; the first
    // slot with room takes the item.
    if (StillWanted(*mainItemsCollection, slot, item).value_or(0) == 0) continue;
    return item.itemCollection->SwapOrMerge(item.index, mainItemsCollection, slot, true);
  }
  return false;
}

HandInWindow::Item* HandInWindow::AwaitedIn(const Collection& collection, uint32_t slot) const {
  const CurrentBlueprintItems* wanted = &collection == mainItemsCollection ? wantedIn(slot) : nullptr;
  return wanted ? ItemManager::database()->item(static_cast<int64_t>(wanted->ID)) : nullptr;
}

std::optional<uint32_t> HandInWindow::StillWanted(const Collection& collection, uint32_t slot, const Item& item) const {
  const CurrentBlueprintItems* wanted = &collection == mainItemsCollection ? wantedIn(slot) : nullptr;
  if (!wanted) return std::nullopt;
  const Item* there = collection.itemAt(slot);
  const uint32_t given = there ? there->currentStackSize : 0;
  const auto amount = static_cast<uint32_t>(std::max(wanted->amount, 0));
  // With 5 wanted and 3 there, 2 are missing. The comparison comes before the subtraction because
  // the unsigned difference would wrap around when more lies there than is wanted.
  return wanted->ID == item.ID() && amount > given ? amount - given : 0;
}

}  // namespace Corvane::Inventory
