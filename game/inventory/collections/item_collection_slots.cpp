#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "game/inventory/collections/item_collection_add_counter.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/slots/window_beside_bag.h"

// What happens between two slots, and the sorting of all of them.

namespace Framework::Inventory {

bool ItemCollectionBase::UnstackSlot(uint32_t slot, uint32_t amount, bool repaint) {
  const InventoryItemBase* item = itemAt(slot);
  if (!item) return false;
  const int free = FindFirstEmptySlot(item);
  return free >= 0 && UnstackSlot(slot, this, static_cast<uint32_t>(free), amount, repaint);
}

bool ItemCollectionBase::UnstackSlot(uint32_t slot, ItemCollectionBase* toCollection, uint32_t toSlot, uint32_t amount,
                                     bool repaint) {
  InventoryItemBase* source = itemAt(slot);
  if (useReferences || !canUnstackItemsInCollection || !source || !toCollection || !amount) return false;
  if (source->currentStackSize < amount || (toCollection == this && toSlot == slot)) return false;

  if (InventoryItemBase* target = toCollection->itemAt(toSlot)) {
    if (toCollection->useReferences || target->ID() != source->ID()) return false;
    if (target->maxStackSize < target->currentStackSize + amount) {
      logInfo("Trying to unstack into a filled slot, but stack amount would override max stack size.");
      return false;
    }
    target->currentStackSize += amount;
  } else {
    if (toCollection->useReferences) return false;
    InventoryItemBase& part = source->CreateCopy();
    part.currentStackSize = amount;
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
    moved = SetItem(fromSlot, nullptr);
  } else {
    // The old slot is emptied first: a worn thing is taken off before it lies elsewhere.
    const bool leaves = clearOld && !useReferences && !toCollection->useReferences;
    if (leaves) SetItem(fromSlot, nullptr);
    moved = toCollection->SetItem(toSlot, item);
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
  from.SetItem(nullptr);
  to.SetItem(nullptr);
  bool can = toCollection.CanSetItem(toSlot, moved);
  if (can && back) {
    to.SetItem(moved);
    can = CanSetItem(fromSlot, back);
  }
  from.SetItem(moved);
  to.SetItem(back);
  return can;
}

bool ItemCollectionBase::SwapSlots(uint32_t fromSlot, ItemCollectionBase* toCollection, uint32_t toSlot, bool repaint,
                                   bool fireEvents) {
  const Ref<InventoryItemBase> moved = itemAt(fromSlot);
  if (!moved || !toCollection || toSlot >= toCollection->collectionSize()) return false;
  if (toCollection == this && fromSlot == toSlot) return false;
  if (useReferences != toCollection->useReferences)
    return MoveItem(moved, fromSlot, toCollection, toSlot, false, repaint);
  if (!canSwap(fromSlot, *toCollection, toSlot)) return false;

  const Ref<InventoryItemBase> back = toCollection->itemAt(toSlot);
  SetItem(fromSlot, nullptr);
  if (back) toCollection->SetItem(toSlot, nullptr);
  toCollection->SetItem(toSlot, moved);
  if (back) SetItem(fromSlot, back);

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

namespace {

// While the window of a generator is open, its last piece of fuel stays in it.
uint32_t fuelThatStays(const ItemCollectionBase& from, const InventoryItemBase& item, const ItemCollectionBase& to) {
  const bool isTakenOut =
      from.collectionName != "CraftFromBox" && from.collectionName != "Inventory" && to.collectionName == "Inventory";
  return isTakenOut && WindowBesideBag::AnyKeepsLastOf(item) ? 1 : 0;
}

using Items = ItemCollectionBase::Items;

// A stack as it will be after the sorting. The most worn items keep their wear.
struct Stack {
  InventoryItemBase* item;
  uint32_t amount;
};

// Full stacks and one with the rest, on the items that are there; an item that gets nothing is no longer needed.
void restack(Items group, std::vector<Stack>& sorted) {
  std::stable_sort(group.begin(), group.end(),
                   [](const auto& one, const auto& other) { return one->durability() > other->durability(); });
  uint32_t total = 0;
  for (const auto& item : group) total += item->currentStackSize;
  for (const auto& item : group) {
    // A stack that was bigger than it may be leaves too much for the others: the last one keeps it.
    const bool isLast = item == group.back();
    const uint32_t amount = isLast ? total : std::min(total, item->maxStackSize);
    total -= amount;
    sorted.push_back({item, amount});
  }
}

std::tuple<bool, std::string_view> kind(const InventoryItemBase& item) {
  return {item.classInfo().type() != typeid(EquippableInventoryItem), item.classInfo().shortName()};
}

bool standsBefore(const Stack& one, const Stack& other) {
  const InventoryItemBase& left = *one.item;
  const InventoryItemBase& right = *other.item;
  if (kind(left) != kind(right)) return kind(left) < kind(right);
  if (left.layoutSize() != right.layoutSize()) return left.layoutSize() > right.layoutSize();
  const uint32_t category = left.category ? left.category->ID : 0;
  const uint32_t otherCategory = right.category ? right.category->ID : 0;
  if (category != otherCategory) return category < otherCategory;
  if (left.ID() != right.ID()) {
    const int names = left.nameLocalize().compare(right.nameLocalize());
    return names ? names < 0 : left.ID() < right.ID();
  }
  return one.amount > other.amount;
}

std::vector<Stack> sortedStacks(Items items) {
  std::stable_sort(items.begin(), items.end(),
                   [](const auto& one, const auto& other) { return one->layoutSize() > other->layoutSize(); });
  std::vector<Stack> sorted;
  while (!items.empty()) {
    const uint32_t id = items.front()->ID();
    Items group;
    std::copy_if(items.begin(), items.end(), std::back_inserter(group),
                 [&](const auto& item) { return item->ID() == id; });
    std::erase_if(items, [&](const auto& item) { return item->ID() == id; });
    restack(std::move(group), sorted);
  }
  std::stable_sort(sorted.begin(), sorted.end(), standsBefore);
  return sorted;
}

}  // namespace

bool ItemCollectionBase::CanMergeSlots(uint32_t slot1, ItemCollectionBase* collection2, uint32_t slot2) const {
  const InventoryItemBase* moved = itemAt(slot1);
  const InventoryItemBase* target = collection2 ? collection2->itemAt(slot2) : nullptr;
  if (!moved || !target || moved == target || moved->ID() != target->ID()) return false;
  if (!canStackItemsInCollection || !collection2->canPutItemsInCollection) return false;
  if (useReferences || collection2->useReferences) return false;
  const uint32_t kept = fuelThatStays(*this, *moved, *collection2);
  if (kept && moved->currentStackSize <= kept) return false;
  return moved->currentStackSize - kept + target->currentStackSize <= target->maxStackSize;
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
  if (!kept) SetItem(slot1, nullptr);

  if (collection2 != this && fireEvents) {
    collection2->NotifyItemAdded(target, amount, true);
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

bool ItemCollectionBase::CanMergeAddSlots(uint32_t slot1, ItemCollectionBase* collection2, uint32_t slot2) const {
  const InventoryItemBase* moved = itemAt(slot1);
  const InventoryItemBase* target = collection2 ? collection2->itemAt(slot2) : nullptr;
  if (!moved || !target || moved == target || !moved->Equals(target, false)) return false;
  if (!canStackItemsInCollection || !collection2->canPutItemsInCollection) return false;
  if (useReferences || collection2->useReferences) return false;
  // Two full stacks, or a full one on a smaller one, change places.
  const uint32_t most = target->maxStackSize;
  return moved->currentStackSize + target->currentStackSize > most && moved->currentStackSize != most &&
         target->currentStackSize < most;
}

bool ItemCollectionBase::MergeAddSlots(uint32_t slot1, ItemCollectionBase* collection2, uint32_t slot2, bool repaint,
                                       bool fireEvents) {
  if (!CanMergeAddSlots(slot1, collection2, slot2)) return false;
  InventoryItemBase* moved = itemAt(slot1);
  InventoryItemBase* target = collection2->itemAt(slot2);
  const uint32_t amount = target->maxStackSize - target->currentStackSize;
  target->currentStackSize += amount;
  moved->currentStackSize -= amount;
  if (collection2 != this) {
    collection2->NotifyItemAdded(target, amount, true);
    NotifyItemRemoved(moved, moved->ID(), slot1, amount);
  }
  if (fireEvents) OnMergedSlots(this, slot1, collection2, slot2);
  if (repaint) {
    Item(slot1).Repaint();
    collection2->Item(slot2).Repaint();
  }
  return true;
}

bool ItemCollectionBase::SwapOrMerge(uint32_t slot1, ItemCollectionBase* handler2, uint32_t slot2, bool repaint) {
  if (!handler2 || (handler2 == this && slot1 == slot2) || !handler2->canPutItemsInCollection) return false;
  return CanMergeSlots(slot1, handler2, slot2) ? MergeSlots(slot1, handler2, slot2, repaint)
                                               : SwapSlots(slot1, handler2, slot2, repaint);
}

bool ItemCollectionBase::SwapOrMerge2(uint32_t, ItemCollectionBase*, uint32_t, bool) {
  return false;
}

bool ItemCollectionBase::SortCollection() {
  if (useReferences) return false;
  const std::vector<Stack> sorted = sortedStacks(AllItems());

  // Big items can lie so that not all find room again: then everything stays where it is.
  std::vector<int> places;
  ItemCollectionBaseAddCounter cells(*this, collectionSize(), ItemCollectionBaseAddCounter::Start::Empty);
  for (const Stack& stack : sorted) {
    const int place = stack.amount ? cells.slotFor(*stack.item) : -1;
    if (stack.amount && place < 0) return false;
    if (stack.amount) cells.put(static_cast<uint32_t>(place), *stack.item, stack.amount);
    places.push_back(place);
  }

  for (uint32_t slot = 0; slot < collectionSize(); ++slot) Put(slot, nullptr);
  for (size_t place = 0; place < sorted.size(); ++place) {
    const auto& [item, amount] = sorted[place];
    item->currentStackSize = amount;
    if (amount) {
      Put(static_cast<uint32_t>(places[place]), item);
    } else {
      destroyNow(&item->object());
    }
  }
  for (const auto& slot : _items) slot->Repaint();
  OnSorted();
  return true;
}

}  // namespace Framework::Inventory
