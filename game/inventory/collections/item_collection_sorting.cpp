#include <algorithm>

#include "engine/core/scene.h"
#include "game/inventory/collections/item_collection_add_counter.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/items/equippable_inventory_item.h"

// The sorting of a whole collection: stacks are filled up, and like lies beside like.

namespace Framework::Inventory {

namespace {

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
