// What a collection holds, and what would fit into it.

#include <algorithm>

#include "engine/core/scene.h"
#include "game/inventory/collections/item_collection_add_counter.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/slots/window_beside_bag.h"

namespace Framework::Inventory {

namespace {

// Stands in for the weight limit in CanAddItemCount, which then answers 99999 at the most.
constexpr float kNoLimit = 99999;

}  // namespace

// A slot out of range answers null just as an empty one does, so callers may pass an index that
// has become stale.
InventoryItemBase* ItemCollectionBase::itemAt(uint32_t slot) const {
  return slot < _items.size() && _items[slot] ? _items[slot]->item() : nullptr;
}

bool ItemCollectionBase::isEmpty() const {
  return std::none_of(_items.begin(), _items.end(), [](const auto& slot) { return slot && slot->item(); });
}

uint32_t ItemCollectionBase::colsCount() const {
  // Three slots with five columns set make three columns, so a row is never wider than what there
  // is.
  return std::min(_colsCount, collectionSize());
}

uint32_t ItemCollectionBase::rowsCount() const {
  // An empty collection has no columns; asking first avoids a division by zero and still answers
  // one row.
  return colsCount() ? std::max(collectionSize() / colsCount(), 1u) : 1;
}

ItemCollectionBase::Items ItemCollectionBase::AllItems() const {
  Items all;
  for (const auto& slot : _items) {
    if (slot && slot->item()) all.emplace_back(slot->item());
  }
  return all;
}

float ItemCollectionBase::GetWeight() const {
  float weight = 0;
  for (const auto& item : AllItems()) weight += item->weight * static_cast<float>(item->currentStackSize);
  return weight;
}

uint32_t ItemCollectionBase::GetItemCount(uint32_t id) const {
  uint32_t count = 0;
  for (const auto& slot : _items) {
    const InventoryItemBase* item = slot ? slot->item() : nullptr;
    if (item && item->ID() == id) count += item->currentStackSize;
  }
  return count;
}

uint32_t ItemCollectionBase::GetEmptySlotsCount() const {
  return ItemCollectionBaseAddCounter(*this).freeSlots();
}

InventoryItemBase* ItemCollectionBase::Find(uint32_t id) const {
  for (const auto& slot : _items) {
    InventoryItemBase* item = slot ? slot->item() : nullptr;
    if (item && item->ID() == id) return item;
  }
  return nullptr;
}

ItemCollectionBase::Items ItemCollectionBase::FindAll(uint32_t id) const {
  Items found = AllItems();
  std::erase_if(found, [&](const auto& item) { return item->ID() != id; });
  return found;
}

InventoryItemBase* ItemCollectionBase::FindByCategory(const ItemCategory& category) const {
  const Items found = FindAllByCategory(category);
  return found.empty() ? nullptr : found.front().get();
}

ItemCollectionBase::Items ItemCollectionBase::FindAllByCategory(const ItemCategory& category) const {
  Items found = AllItems();
  // Categories are compared by address, so an equal copy of a category finds nothing.
  std::erase_if(found, [&](const auto& item) { return item->category != &category; });
  return found;
}

ItemCollectionBase::Items ItemCollectionBase::GetStacksSmallestToLargest(uint32_t itemID) const {
  Items stacks = FindAll(itemID);
  // Stacks of equal size keep their slot order. The answer is a list of its own, which lets
  // RemoveItem empty slots while it walks through it.
  std::stable_sort(stacks.begin(), stacks.end(),
                   [](const auto& one, const auto& other) { return one->currentStackSize < other->currentStackSize; });
  return stacks;
}

// Looks through the collections in the scene on each call, inactive ones included. If two share
// the name, the first one found is answered.
ItemCollectionBase* ItemCollectionBase::FindByName(std::string_view collectionName) {
  for (ItemCollectionBase* collection : findEvery<ItemCollectionBase>(Inactive::Include)) {
    if (collection->collectionName == collectionName) return collection;
  }
  return nullptr;
}

bool ItemCollectionBase::VerifyFilters(const InventoryItemBase& item) const {
  return filters.IsItemAbidingFilters(item);
}

bool ItemCollectionBase::VerifyCustomConditionals(const InventoryItemBase& item) const {
  // One refusal is enough, and with no conditionals everything passes.
  return std::all_of(_canAddItemToCollectionConditionals.begin(), _canAddItemToCollectionConditionals.end(),
                     [&](const auto& allows) { return allows(item); });
}

// Says nothing about weight or free room. A collection of references accepts no item as its own,
// though CanSetItem may still allow a reference to be set.
bool ItemCollectionBase::Accepts(const InventoryItemBase& item) const {
  return canPutItemsInCollection && !useReferences && VerifyFilters(item) && VerifyCustomConditionals(item);
}

int ItemCollectionBase::FindFirstEmptySlot() const {
  return FindFirstEmptySlot(nullptr);
}

int ItemCollectionBase::FindFirstEmptySlot(const InventoryItemBase* item) const {
  for (uint32_t slot = 0; slot < collectionSize(); ++slot) {
    // With an item given, an empty slot must also be willing to take it. Without one, any empty
    // slot will do.
    if (!itemAt(slot) && (!item || RoomAt(slot, *item) > 0)) return static_cast<int>(slot);
  }
  return -1;
}

bool ItemCollectionBase::CanSetItem(uint32_t slot, const InventoryItemBase* item) const {
  if (slot >= collectionSize()) return false;
  // Emptying is allowed whatever the settings are, since removing an item goes through SetItem as
  // well.
  if (!item) return true;
  if (!canPutItemsInCollection || !VerifyFilters(*item) || !VerifyCustomConditionals(*item)) return false;
  if (isTooHeavy(*item)) return false;
  return ignoreItemLayoutSizes || ItemCollectionBaseAddCounter(*this).fits(slot, *item);
}

uint32_t ItemCollectionBase::RoomAt(uint32_t slot, const InventoryItemBase& item) const {
  const InventoryItemBase* there = itemAt(slot);
  uint32_t room = 0;
  if (!there) {
    // An empty slot takes a stack that is already over its maximum as it is: 25 pieces with a
    // maximum of 10 give a room of 25, not 10.
    room = CanSetItem(slot, &item) ? std::max(item.maxStackSize, item.currentStackSize) : 0;
  } else if (there != &item && there->ID() == item.ID() && Accepts(item)) {
    room = there->roomLeft();
  }
  // An open window may want less than would fit: room for 6 and a wish for 2 give 2. Without a
  // wish the room stands.
  return room > 0 ? std::min(room, WindowBesideBag::WantedIn(*this, slot, item).value_or(room)) : 0;
}

uint32_t ItemCollectionBase::CanAddItemCount(const InventoryItemBase& itemToAdd, uint32_t earlyBailAmount) const {
  if (!Accepts(itemToAdd)) return 0;
  float cap = kNoLimit;
  if (restrictByWeight && itemToAdd.weight > 0) {
    // With 41 held, a limit of 50 and pieces of 2, 4.5 is rounded down to 4. A collection that is
    // already over its limit would give a negative number, which must not reach the unsigned cast
    // below. Items without weight skip this and the division by zero.
    cap = std::max(std::floor((restrictMaxWeight - GetWeight()) / itemToAdd.weight), 0.0f);
  }
  const uint32_t count = ItemCollectionBaseAddCounter(*this).roomFor(itemToAdd, earlyBailAmount);
  return std::min(count, static_cast<uint32_t>(cap));
}

bool ItemCollectionBase::CanAddItem(const InventoryItemBase& item) const {
  // The wanted amount is also passed as the point where counting may stop, as more room than that
  // changes nothing.
  return CanAddItemCount(item, item.currentStackSize) >= item.currentStackSize;
}

bool ItemCollectionBase::CanAddItems(const Items& items) const {
  // One counter serves the whole list, so each item finds just what the earlier ones left. Items
  // that would fit one by one can therefore fail together.
  ItemCollectionBaseAddCounter cells(*this);
  return std::all_of(items.begin(), items.end(), [&](const auto& item) { return Accepts(*item) && cells.take(*item); });
}

bool ItemCollectionBase::CanAddItems(const Rows& rows) const {
  ItemCollectionBaseAddCounter cells(*this);
  return std::all_of(rows.begin(), rows.end(),
                     [&](const auto& row) { return Accepts(*row.item) && cells.take(*row.item, row.amount); });
}

bool ItemCollectionBase::CanRemoveItems(const Rows& rows) const {
  // The rows share one counter as well, so they are judged together and not each against the full
  // stock.
  ItemCollectionBaseAddCounter cells(*this);
  return std::all_of(rows.begin(), rows.end(), [&](const auto& row) { return cells.give(row.item->ID(), row.amount); });
}

}  // namespace Framework::Inventory
