/*
 * Runs a shop's shelf and basket as two collections between which things move by tap. Beside them
 * it keeps a record of which stock cell each thing came from, because its place in a collection
 * changes while the stock cell doesn't. Putting a thing on the shelf starts the record, splitting
 * a stack extends it to the new part, and clearing the counter drops it. A change in either
 * collection repaints the layout while the window is visible.
 */
#include "game/npcs/shops/shop_counter.h"

#include "engine/widgets/label.h"
#include "game/core/if_present.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/benches/item_views.h"
#include "game/inventory/collections/collection_watch.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/item_database.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/inventory/slots/slot_drag.h"

REGISTER(Corvane::Inventory::ShopCounter)

namespace Corvane::Inventory {

void ShopCounter::onStart() {
  // Without both collections nothing is hooked up, so the window's events don't reach this shop.
  if (!shopCollection || !selectedItemsCollection) return;
  UIWindow& window = *Framework::General::UI::windowOf(*this);
  window.OnShow.add(this, &ShopCounter::OnWindowShown);
  window.OnHide.add(this, &ShopCounter::OnWindowHidden);

  for (ItemCollectionBase* things : {shopCollection, selectedItemsCollection}) {
    changesOf(*things).add(this, [this] {
      if (Framework::General::UI::windowOf(*this)->isVisible()) RepaintLayout();
    });
    // A part of a stack comes from the cell of the whole.
    things->OnUnstackedItem.add(
        this, [this](ItemCollectionBase* from, uint32_t slot, ItemCollectionBase* to, uint32_t toSlot, uint32_t) {
          const auto cell = from->itemAt(slot) ? cellOf(*from->itemAt(slot)) : std::nullopt;
          // Both parts now lead to the same stock cell.
          if (cell) origins_.push_back({to->itemAt(toSlot), *cell});
        });
  }
}

// Nothing crosses between what is his and what is for sale.
bool ShopCounter::AllowsDrag(const SlotDrag& drag) const {
  // A drag may stay within the bag or within the counter.
  return drag.fromBag() == drag.toBag();
}

bool ShopCounter::SendTapped(InventoryItemBase& item) {
  ItemCollectionBase* const from = item.itemCollection;
  if (!from || (from != shopCollection && from != selectedItemsCollection)) return false;
  ItemCollectionBase* const to = from == shopCollection ? selectedItemsCollection : shopCollection;

  // On the shelf it has its own place, where that is still free.
  const auto home = static_cast<uint32_t>(cellOf(item).value_or(0));
  // A thing without a record is treated as if it came from cell 0. If its home is taken, the first
  // empty slot will do.
  const bool goesHome = to == shopCollection && home < to->collectionSize() && !to->itemAt(home);
  const int slot = goesHome ? static_cast<int>(home) : to->FindFirstEmptySlot();
  if (slot < 0 || !from->SwapSlots(item.index, to, static_cast<uint32_t>(slot))) return false;
  playSound("sounds/pickup");
  return true;
}

void ShopCounter::clearCounter() {
  for (ItemCollectionBase* things : {shopCollection, selectedItemsCollection}) {
    for (const auto& item : things->AllItems()) things->RemoveUnits(*item, item->currentStackSize);
  }
  // Records must go with the things, or they would keep pointing at stock that is no longer shown.
  origins_.clear();
}

InventoryItemBase* ShopCounter::putOnShelf(int itemID, int cell) {
  InventoryItemBase* kind = ItemManager::database()->item(int64_t{itemID});
  // A negative cell becomes a huge number here and fails the size check, so the thing goes to the
  // first empty slot.
  const auto home = static_cast<uint32_t>(cell);
  const bool isFree = home < shopCollection->collectionSize() && !shopCollection->itemAt(home);
  const int slot = isFree ? cell : shopCollection->FindFirstEmptySlot();
  // Checked before the copy is made, so an unknown kind or a full shelf leaves no stray copy
  // behind.
  if (!kind || slot < 0) return nullptr;

  InventoryItemBase& item = kind->CreateCopy();
  shopCollection->SetItem(static_cast<uint32_t>(slot), &item);
  // Records the stock's cell even if the thing had to go into another slot.
  origins_.push_back({&item, cell});
  return &item;
}

std::optional<int> ShopCounter::cellOf(const InventoryItemBase& item) const {
  for (const Origin& origin : origins_) {
    if (origin.item == &item) return origin.cell;
  }
  return std::nullopt;
}

bool ShopCounter::handOver(InventoryItemBase& item) {
  // Noted before the removal, so that a thing the bag refuses can return to the same slot.
  const uint32_t slot = item.index;
  selectedItemsCollection->RemoveItem(&item);
  if (InventoryManager::AddItem(&item)) return true;
  selectedItemsCollection->SetItem(slot, &item, true);
  return false;
}

void ShopCounter::showPrices(const std::function<std::string(const InventoryItemBase&)>& priceText) {
  for (const ItemCollectionBase* things : {shopCollection, selectedItemsCollection}) {
    for (const auto& place : things->items()) {
      place->Repaint();
      const auto* slot = dynamic_cast<const ItemCollectionSlot*>(place.get());
      // Written after the repaint. An empty slot gets an empty text, which wipes the price of the
      // thing that lay there.
      if (slot) showText(slot->description, slot->item() ? priceText(*slot->item()) : "");
    }
  }
  setShown(basketHint, selectedItemsCollection->isEmpty());
}

}  // namespace Corvane::Inventory
