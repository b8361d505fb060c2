/*
 * Splits, moves, swaps and merges stacks between two slots of one collection or of two.
 * SwapOrMerge chooses: it fills up the target stack if that is switched on, else merges the whole
 * stack, else swaps, and a swap becomes a move when just one side holds references. The operations
 * check first, mostly by the target's RoomAt, then change counts and slots, then tell listeners
 * and repaint. A stack that is used up leaves its slot early but is destroyed last, so that
 * listeners can still read it.
 */
#include <fmt/format.h>

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/framework_logger.h"
#include "game/inventory/slots/window_beside_bag.h"

// What happens between two slots.

namespace Framework::Inventory {

namespace {

// While the window of a generator is open, its last piece of fuel stays in it.
uint32_t fuelThatStays(const ItemCollectionBase& from, const InventoryItemBase& item, const ItemCollectionBase& to) {
  // Just a move into "Inventory" counts, and not one from "CraftFromBox" or from "Inventory"
  // itself. Any other move may take the last piece.
  const bool isTakenOut =
      from.collectionName != "CraftFromBox" && from.collectionName != "Inventory" && to.collectionName == "Inventory";
  return isTakenOut && WindowBesideBag::AnyKeepsLastOf(item) ? 1 : 0;
}

}  // namespace

bool ItemCollectionBase::UnstackSlot(uint32_t slot, uint32_t amount, bool repaint) {
  const InventoryItemBase* item = itemAt(slot);
  if (!item) return false;
  const int free = FindFirstEmptySlot(item);
  // The -1 for no free slot must be caught before the cast, which would turn it into a huge slot
  // number.
  return free >= 0 && UnstackSlot(slot, this, static_cast<uint32_t>(free), amount, repaint);
}

// Takes amount off a stack and lays it on one of the same ID or, as a copy, into an empty slot.
// Splitting 4 off 10 leaves 6. The whole stack may go as well; then the copy takes its place and
// the source is destroyed.
bool ItemCollectionBase::UnstackSlot(uint32_t slot, ItemCollectionBase* toCollection, uint32_t toSlot, uint32_t amount,
                                     bool repaint) {
  InventoryItemBase* source = itemAt(slot);
  if (useReferences || !canUnstackItemsInCollection || !source || !toCollection || !amount) return false;
  // More than the stack holds is refused here, so the subtraction further down cannot wrap around.
  if (source->currentStackSize < amount || (toCollection == this && toSlot == slot)) return false;
  if (toCollection->useReferences) return false;

  InventoryItemBase* target = toCollection->itemAt(toSlot);
  // RoomAt is 0 for a different item, so past this point the target is either empty or a stack of
  // the same ID.
  if (toCollection->RoomAt(toSlot, *source) < amount) {
    if (target && target->ID() == source->ID())
      logInfo("Trying to unstack into a filled slot, but stack amount would override max stack size.");
    return false;
  }
  if (target) {
    target->currentStackSize += amount;
  } else {
    InventoryItemBase& part = source->CreateCopy();
    // The count must be right before SetItem, which weighs the part by it.
    part.currentStackSize = amount;
    // The source has not been touched yet, so a refusal loses nothing.
    if (!toCollection->SetItem(toSlot, &part)) {
      destroyNow(&part.object());
      return false;
    }
  }

  source->currentStackSize -= amount;
  const bool isUsedUp = !source->currentStackSize;
  if (isUsedUp) SetItem(slot, nullptr);
  // Both are told: what lies in a chest is written down when its collection has changed.
  OnUnstackedItem(this, slot, toCollection, toSlot, amount);
  if (toCollection != this) toCollection->OnUnstackedItem(this, slot, toCollection, toSlot, amount);
  if (repaint) {
    Item(slot).Repaint();
    toCollection->Item(toSlot).Repaint();
  }
  if (isUsedUp) destroyNow(&source->object());
  return true;
}

bool ItemCollectionBase::MoveItem(InventoryItemBase* item, uint32_t fromSlot, ItemCollectionBase* toCollection,
                                  uint32_t toSlot, bool clearOld, bool doRepaint) {
  if (!toCollection || (toCollection == this && fromSlot == toSlot)) return false;
  if (!toCollection->CanSetItem(toSlot, item)) return false;

  bool moved = false;
  if (useReferences && !toCollection->useReferences) {
    // A reference that is dragged onto a real collection is just dropped. The item stays where it
    // really lies, and nothing is put into the target.
    moved = SetItem(fromSlot, nullptr);
  } else {
    // The old slot is emptied first: a worn thing is taken off before it lies elsewhere.
    const bool leaves = clearOld && !useReferences && !toCollection->useReferences;
    if (leaves) SetItem(fromSlot, nullptr);
    moved = toCollection->SetItem(toSlot, item);
    // SetItem asks the rules again after the old slot was emptied and may still refuse. Put asks
    // none and brings the item back.
    if (leaves && !moved) Put(fromSlot, item);
  }
  if (doRepaint) {
    Item(fromSlot).Repaint();
    toCollection->Item(toSlot).Repaint();
  }
  return moved;
}

// Whether both items could lie in each other's slots. It is tried out with the real slots, so that every collection's
// own rules count, and with nothing told to anybody.
bool ItemCollectionBase::canSwap(uint32_t fromSlot, ItemCollectionBase& toCollection, uint32_t toSlot) const {
  ICollectionItem& from = Item(fromSlot);
  ICollectionItem& to = toCollection.Item(toSlot);
  InventoryItemBase* const moved = from.item();
  InventoryItemBase* const back = to.item();
  // Both slots are emptied so that RoomAt judges them as free places and not as stacks to merge
  // with. The slots are written directly and not by Put, so the items keep their itemCollection
  // and index. There must be no way out before both are restored below.
  from.SetItem(nullptr);
  to.SetItem(nullptr);
  bool can = toCollection.RoomAt(toSlot, *moved) >= moved->currentStackSize;
  if (can && back) {
    // The way back is judged with the first item already in its new slot, because its weight and
    // cells may stand in the way there.
    to.SetItem(moved);
    can = RoomAt(fromSlot, *back) >= back->currentStackSize;
  }
  from.SetItem(moved);
  to.SetItem(back);
  return can;
}

// An empty target is fine and makes this a plain move.
bool ItemCollectionBase::SwapSlots(uint32_t fromSlot, ItemCollectionBase* toCollection, uint32_t toSlot, bool repaint,
                                   bool fireEvents) {
  const Ref<InventoryItemBase> moved = itemAt(fromSlot);
  if (!moved || !toCollection || toSlot >= toCollection->collectionSize()) return false;
  if (toCollection == this && fromSlot == toSlot) return false;
  if (useReferences != toCollection->useReferences)
    return MoveItem(moved, fromSlot, toCollection, toSlot, false, repaint);
  if (!canSwap(fromSlot, *toCollection, toSlot)) return false;

  const Ref<InventoryItemBase> back = toCollection->itemAt(toSlot);
  // Both slots are emptied before either is filled, for the same reason as in canSwap: neither
  // item may be refused because of the other.
  SetItem(fromSlot, nullptr);
  if (back) toCollection->SetItem(toSlot, nullptr);
  toCollection->SetItem(toSlot, moved);
  if (back) SetItem(fromSlot, back);

  // Within one collection nothing is added or removed, so OnSwappedItems alone tells of the
  // change.
  if (toCollection != this && !useReferences && fireEvents) {
    if (back) toCollection->NotifyItemRemoved(back, back->ID(), toSlot, back->currentStackSize);
    if (moved) toCollection->NotifyItemAdded(moved, moved->currentStackSize, true);
    if (moved) NotifyItemRemoved(moved, moved->ID(), fromSlot, moved->currentStackSize);
    if (back) NotifyItemAdded(back, back->currentStackSize, true);
  }
  if (repaint) {
    Item(fromSlot).Repaint();
    toCollection->Item(toSlot).Repaint();
  }
  OnSwappedItems(this, fromSlot, toCollection, toSlot);
  return true;
}

bool ItemCollectionBase::CanMergeSlots(uint32_t slot1, ItemCollectionBase* collection2, uint32_t slot2) const {
  const InventoryItemBase* moved = itemAt(slot1);
  const InventoryItemBase* target = collection2 ? collection2->itemAt(slot2) : nullptr;
  if (!moved || !target || moved == target || moved->ID() != target->ID()) return false;
  if (!canStackItemsInCollection || useReferences) return false;
  const uint32_t kept = fuelThatStays(*this, *moved, *collection2);
  // A single piece that has to stay leaves nothing to merge.
  if (kept && moved->currentStackSize <= kept) return false;
  // All that goes must fit. Of 5 pieces with 1 kept, 4 go, so a room of 4 is enough and a room of
  // 3 is not.
  return moved->currentStackSize - kept <= collection2->RoomAt(slot2, *moved);
}

bool ItemCollectionBase::MergeSlots(uint32_t slot1, ItemCollectionBase* collection2, uint32_t slot2, bool repaint,
                                    bool fireEvents) {
  if (!CanMergeSlots(slot1, collection2, slot2)) return false;
  const Ref<InventoryItemBase> moved = itemAt(slot1);
  const Ref<InventoryItemBase> target = collection2->itemAt(slot2);
  const uint32_t kept = fuelThatStays(*this, *moved, *collection2);
  const uint32_t amount = moved->currentStackSize - kept;
  target->currentStackSize += amount;
  moved->currentStackSize = kept;
  // A piece that is kept holds the slot and its object; otherwise the slot is emptied now and the
  // object destroyed at the end.
  if (!kept) SetItem(slot1, nullptr);

  if (collection2 != this && fireEvents) {
    collection2->NotifyItemAdded(target, amount, true);
    // The source may already stand at 0 here, so the moved amount is passed separately.
    NotifyItemRemoved(moved, moved->ID(), slot1, amount);
  }
  OnMergedSlots(this, slot1, collection2, slot2);
  if (repaint) {
    Item(slot1).Repaint();
    collection2->Item(slot2).Repaint();
  }
  if (moved && !kept) destroyNow(&moved->object());
  return true;
}

// The counterpart of CanMergeSlots, for a stack that fits just in part.
bool ItemCollectionBase::CanMergeAddSlots(uint32_t slot1, ItemCollectionBase* collection2, uint32_t slot2,
                                          uint32_t kept) const {
  const InventoryItemBase* moved = itemAt(slot1);
  const InventoryItemBase* target = collection2 ? collection2->itemAt(slot2) : nullptr;
  if (!moved || !target || moved == target || !moved->Equals(target, false)) return false;
  if (!canStackItemsInCollection || useReferences || moved->currentStackSize <= kept) return false;
  // Two full stacks, or a full one on a smaller one, change places.
  const uint32_t going = moved->currentStackSize - kept, room = collection2->RoomAt(slot2, *moved);
  // With a maximum of 10, 8 pieces onto a stack with room for 4 pass, and 4 stay behind. A full
  // stack of 10 fails the second test and a full target the third, which leaves both to a swap.
  return going > room && going != target->maxStackSize && room > 0;
}

bool ItemCollectionBase::MergeAddSlots(uint32_t slot1, ItemCollectionBase* collection2, uint32_t slot2, bool repaint,
                                       bool fireEvents) {
  if (!CanMergeAddSlots(slot1, collection2, slot2)) return false;
  fillUp(slot1, *collection2, slot2, repaint, fireEvents);
  return true;
}

// Both slots must hold items, and the room must be smaller than the source's count, as
// CanMergeAddSlots has made sure. The source therefore keeps at least one piece, and its slot need
// not be emptied.
void ItemCollectionBase::fillUp(uint32_t slot1, ItemCollectionBase& collection2, uint32_t slot2, bool repaint,
                                bool fireEvents) {
  InventoryItemBase& target = *collection2.itemAt(slot2);
  // Read before the target grows, since its room shrinks with it.
  const uint32_t amount = collection2.RoomAt(slot2, *itemAt(slot1));
  target.currentStackSize += amount;
  itemAt(slot1)->currentStackSize -= amount;
  tellOfMove(slot1, collection2, slot2, target, amount, repaint, fireEvents);
}

// To be called when the counts are already changed, as the log gives the new ones, and while the
// source still lies in slot1. fireEvents rules OnMergedSlots alone; a move between two collections
// is announced in any case.
void ItemCollectionBase::tellOfMove(uint32_t slot1, ItemCollectionBase& collection2, uint32_t slot2,
                                    InventoryItemBase& moved, uint32_t amount, bool repaint, bool fireEvents) {
  InventoryItemBase* source = itemAt(slot1);
  if (&collection2 != this) {
    collection2.NotifyItemAdded(&moved, amount, true);
    NotifyItemRemoved(source, source->ID(), slot1, amount);
    General::FrameworkLogger::LogVerbose(fmt::format(
        "Merged an item in another collection {} -> {}: {} of #{}, now {} and {}", collectionName,
        collection2.collectionName, amount, source->ID(), source->currentStackSize, moved.currentStackSize));
  }
  if (fireEvents) OnMergedSlots(this, slot1, &collection2, slot2);
  if (!repaint) return;
  Item(slot1).Repaint();
  collection2.Item(slot2).Repaint();
}

bool ItemCollectionBase::SwapOrMerge(uint32_t slot1, ItemCollectionBase* handler2, uint32_t slot2, bool repaint) {
  if (!handler2 || (handler2 == this && slot1 == slot2) || !handler2->canPutItemsInCollection) return false;
  if (fillsUpStacks && MergeAddSlots(slot1, handler2, slot2, repaint)) return true;
  // With a maximum of 10, 8 pieces onto 9 swap here, as just 1 would fit. With fillsUpStacks set,
  // the line above has already moved that 1 and left 7.
  return CanMergeSlots(slot1, handler2, slot2) ? MergeSlots(slot1, handler2, slot2, repaint)
                                               : SwapSlots(slot1, handler2, slot2, repaint);
}

bool ItemCollectionBase::SwapOrMerge2(uint32_t slot1, ItemCollectionBase* handler2, uint32_t slot2, bool repaint) {
  const InventoryItemBase* moved = itemAt(slot1);
  const InventoryItemBase* target = handler2 ? handler2->itemAt(slot2) : nullptr;
  if (!fillsUpStacks || !moved || !target) return false;
  const bool fits = CanMergeSlots(slot1, handler2, slot2) || CanMergeAddSlots(slot1, handler2, slot2);
  // If neither way of merging works, a swap is allowed just for the larger stack, so the target
  // slot can gain but not lose pieces.
  return (fits || moved->currentStackSize > target->currentStackSize) && SwapOrMerge(slot1, handler2, slot2, repaint);
}

void ItemCollectionBase::fillStacksWith(const Items& items) {
  for (const auto& item : items) {
    for (const auto& stack : item && item->itemCollection != this ? FindAllLike(*item) : Items()) {
      // Item and stack are asked for on each turn, because a merge destroys the stack it used up
      // and fills the other. A stack filled by an earlier item is passed over.
      if (item && stack && stack->roomLeft()) item->itemCollection->SwapOrMerge2(item->index, this, stack->index);
    }
  }
}

}  // namespace Framework::Inventory
