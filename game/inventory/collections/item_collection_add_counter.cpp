/*
 * Plays through adding and removing on a list of cells copied from a collection, so that a
 * question about room can be answered before anything moves. Each cell knows the item that starts
 * there, its amount, and whether a bigger item reaches over it. Placing an item marks the cells it
 * covers, and later searches pass over these. The cells point to the real items, which must
 * outlive the trial.
 */
#include "game/inventory/collections/item_collection_add_counter.h"

#include <algorithm>

namespace Framework::Inventory {

ItemCollectionBaseAddCounter::ItemCollectionBaseAddCounter(const ItemCollectionBase& collection, uint32_t size,
                                                           Start start)
    : cells_(size),
      columns_(std::max(collection.colsCount(), 1u)),
      stacks_(collection.canStackItemsInCollection),
      ignoresSizes_(collection.ignoreItemLayoutSizes) {
  if (start == Start::Empty) return;
  for (uint32_t slot = 0; slot < size; ++slot) {
    if (const InventoryItemBase* item = collection.itemAt(slot)) put(slot, *item, item->currentStackSize);
  }
}

// Asks nothing: callers that need a legal place check `fits` or `slotFor` first.
void ItemCollectionBaseAddCounter::put(uint32_t slot, const InventoryItemBase& item, uint32_t amount) {
  cells_[slot].kind = &item;
  cells_[slot].amount = amount;
  if (covers(item)) cover(slot, item, true);
}

// With 6 columns, a 2 by 2 item in slot 2 covers 3, 8 and 9. Its own slot is not marked, since
// `kind` already shows that it is taken.
void ItemCollectionBaseAddCounter::cover(uint32_t slot, const InventoryItemBase& item, bool covered) {
  for (uint32_t row = 0; row < item.layoutSizeRows; ++row) {
    for (uint32_t column = 0; column < item.layoutSizeCols; ++column) {
      const uint32_t cell = slot + row * columns_ + column;
      if (cell != slot && cell < cells_.size()) cells_[cell].covered = covered;
    }
  }
}

bool ItemCollectionBaseAddCounter::fits(uint32_t slot, const InventoryItemBase& item) const {
  if (slot >= cells_.size() || cells_[slot].covered) return false;
  if (!covers(item)) return true;
  // A big item must not run on into the next row: in 6 columns, one 2 wide can't start in slot 5,
  // as 5 + 2 is more than 6.
  if (slot % columns_ + item.layoutSizeCols > columns_) return false;
  for (uint32_t row = 0; row < item.layoutSizeRows; ++row) {
    for (uint32_t column = 0; column < item.layoutSizeCols; ++column) {
      const uint32_t cell = slot + row * columns_ + column;
      if (cell == slot) continue;
      if (cell >= cells_.size() || cells_[cell].kind || cells_[cell].covered) return false;
    }
  }
  return true;
}

int ItemCollectionBaseAddCounter::slotFor(const InventoryItemBase& item) const {
  for (uint32_t slot = 0; slot < cells_.size(); ++slot) {
    if (!cells_[slot].kind && fits(slot, item)) return static_cast<int>(slot);
  }
  return -1;
}

uint32_t ItemCollectionBaseAddCounter::freeSlots() const {
  return static_cast<uint32_t>(
      std::count_if(cells_.begin(), cells_.end(), [](const Cell& cell) { return !cell.kind && !cell.covered; }));
}

// Fills a copy stack by stack, because each big item laid down takes cells from the next. It stops
// after the slot that reaches `enough` and so may return more: with stacks of 10 and 25 wanted, it
// says 30.
uint32_t ItemCollectionBaseAddCounter::roomFor(const InventoryItemBase& item, uint32_t enough) const {
  ItemCollectionBaseAddCounter filled = *this;
  uint32_t room = 0;
  for (uint32_t slot = 0; slot < cells_.size() && room < enough; ++slot) {
    const Cell& cell = filled.cells_[slot];
    if (cell.kind) {
      if (stacks_ && cell.kind->ID() == item.ID()) room += cell.room();
    } else if (filled.fits(slot, item)) {
      room += item.maxStackSize;
      filled.put(slot, item, item.maxStackSize);
    }
  }
  return room;
}

// Prefers one stack that takes the whole amount, then a free slot, and only then spreads it over
// several stacks. Without a free slot, 3 units go into stacks of 8 and 9 out of 10 as 2 and 1.
// When it returns false, no cell has changed.
bool ItemCollectionBaseAddCounter::take(const InventoryItemBase& item, uint32_t amount) {
  std::vector<Cell*> stacks;
  uint32_t room = 0;
  if (stacks_) {
    for (Cell& cell : cells_) {
      if (!cell.kind || cell.kind->ID() != item.ID()) continue;
      if (cell.room() >= amount) {
        cell.amount += amount;
        return true;
      }
      stacks.push_back(&cell);
      room += cell.room();
    }
  }
  if (const int slot = slotFor(item); slot >= 0) {
    put(slot, item, amount);
    return true;
  }
  if (room < amount) return false;
  for (Cell* cell : stacks) {
    const uint32_t moved = std::min(cell->room(), amount);
    cell->amount += moved;
    amount -= moved;
  }
  return true;
}

// Takes from the smallest stack first: 4 units out of stacks of 2 and 5 empty the first and leave
// 3 in the second. When it returns false, the units found so far are already gone from the cells.
bool ItemCollectionBaseAddCounter::give(uint32_t itemID, uint32_t amount) {
  while (amount) {
    Cell* smallest = nullptr;
    for (Cell& cell : cells_) {
      if (cell.kind && cell.kind->ID() == itemID && (!smallest || cell.amount < smallest->amount)) smallest = &cell;
    }
    if (!smallest) return false;
    const uint32_t taken = std::min(smallest->amount, amount);
    smallest->amount -= taken;
    amount -= taken;
    if (smallest->amount) continue;
    // Uncovers before `kind` is cleared, since the size of the item is read from it.
    if (covers(*smallest->kind)) cover(static_cast<uint32_t>(smallest - cells_.data()), *smallest->kind, false);
    smallest->kind = nullptr;
  }
  return true;
}

}  // namespace Framework::Inventory
