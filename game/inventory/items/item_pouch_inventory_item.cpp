/*
 * Opens a pouch: one unit of it is exchanged for its rows of items. Use() settles the rows, either
 * the fixed contents or a draw by GenerateItems(), and hands them to Replace(), which picks the
 * way of exchange by where the pouch lies. Only after a successful exchange are the usage time,
 * the collection's event, the sound and the analytics dealt with; a failed one shows the
 * "collection full" message and refuses.
 */
#include "game/inventory/items/item_pouch_inventory_item.h"

#include <algorithm>

#include "engine/audio/sound.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "game/inventory/collections/open_for_all.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/inventory_item_utility.h"
#include "game/inventory/windows/lang_database.h"
#include "game/services/game_analitics_manager.h"

REGISTER(Framework::Inventory::ItemPouchInventoryItem)

namespace Framework::Inventory {

// Whoever meets a full bag finds the same things when he tries again.
int ItemPouchInventoryItem::Use() {
  const int answer = InventoryItemBase::Use();
  if (answer < 0) return answer;
  // isDrawn_ is kept apart from drawn_ because a draw may come out empty, and that result has to
  // be remembered too.
  if (generateItems && !isDrawn_) {
    drawn_ = GenerateItems();
    isDrawn_ = true;
  }
  const auto rows = generateItems ? drawn_ : contents;
  if (rows.empty()) return kRefused;

  // Taken before Replace(), since the exchange removes the pouch from its collection and these
  // members may no longer tell where it lay.
  const Ref<ItemCollectionBase> collection = itemCollection;
  const uint32_t slot = index;
  const Ref<Sound> sound = audioClipWhenUsed;
  if (!Replace(rows)) {
    std::string names;
    for (const ItemAmountRow& row : rows) names += (names.empty() ? "" : ", ") + row.item->nameLocalize();
    InventoryManager::langDatabase().collectionFull.Show(
        {names, "", localisation().textOr("Inventory/IsFull_Inventories", "Inventory")});
    return kRefused;
  }
  SetLastUsageTime(static_cast<float>(time().now()));
  if (collection) collection->OnUsedItem(this, ID(), slot, 1);
  InventoryManager::PlaySound(sound);
  if (auto* analytics = GameAnaliticsManager::Instance.get()) {
    std::string names;
    for (const ItemAmountRow& row : rows) names += row.item->name() + ", ";
    analytics->OpenDealBox(names);
  }
  return 1;
}

// A lone pouch with a single row swaps places with its content and so needs no free slot.
// Otherwise one unit of the pouch is removed and the rows are added in one call, so that the room
// it frees can count.
bool ItemPouchInventoryItem::Replace(const std::vector<ItemAmountRow>& rows) {
  if (rows.size() == 1 && itemCollection && currentStackSize == 1) return becomeSingleItem(rows.front());
  const std::vector<ItemAmountRow> own{{ItemManager::database()->item(static_cast<int64_t>(ID())), 1}};
  if (!itemCollection || InventoryManager::IsInventoryCollection(itemCollection)) {
    return InventoryManager::RemoveItemsThenAdd(rows, itemCollection ? own : std::vector<ItemAmountRow>());
  }
  const auto items = InventoryItemUtility::RowsToItems(rows, true);
  if (itemCollection->RemoveItemsThenAdd(items, own)) return true;
  // The collection took none of the new items, so they would be left without an owner.
  for (const auto& item : items) destroyNow(&item->object());
  return false;
}

bool ItemPouchInventoryItem::becomeSingleItem(const ItemAmountRow& row) {
  ItemCollectionBase& collection = *itemCollection;
  const uint32_t slot = index;
  // The pouch leaves first to free its slot, but is destroyed only once the new item lies there;
  // on failure it goes back into the same slot.
  collection.RemoveItem(this);
  InventoryItemBase& item = row.item->CreateCopy();
  item.currentStackSize = row.amount;
  // It takes the place of its box wherever that lies.
  const OpenForAll open(collection);
  if (collection.SetItem(slot, &item, true)) {
    collection.NotifyItemAdded(&item, item.currentStackSize, true);
    destroy(&object());
    return true;
  }
  destroyNow(&item.object());
  collection.SetItem(slot, this, true);
  return false;
}

std::vector<ItemAmountRow> ItemPouchInventoryItem::GenerateItems() const {
  std::vector<ItemAmountRow> rows;
  // A ceiling over all groups, served in their order: with a total of 3 and two groups that draw 2
  // each, the second gives only 1.
  const int total = dice().whole(minAmountTotal, maxAmountTotal);
  for (const ItemGeneratorFilterGroup& group : filterGroups) {
    std::vector<InventoryItemBase*> possible;
    for (InventoryItemBase* item : ItemManager::database()->items) {
      // The pouch's own kind is left out, so a draw can't yield another of the same box.
      if (item && item->ID() != ID() && group.filters.IsItemAbidingFilters(*item)) possible.push_back(item);
    }
    const int amount = dice().whole(group.minAmount, group.maxAmount);
    for (int drawn = 0; drawn < amount && !possible.empty() && static_cast<int>(rows.size()) < total; ++drawn) {
      const int chosen = dice().index(possible.size());
      InventoryItemBase* item = possible[static_cast<size_t>(chosen)];
      const auto stack = static_cast<uint32_t>(
          dice().whole(static_cast<int>(group.minStackSize), static_cast<int>(group.maxStackSize)));
      // Keeps the stack between 1 and what the item allows: 0 becomes 1, and 50 of an item that
      // stacks to 20 becomes 20.
      rows.push_back({item, std::clamp(stack, 1u, item->maxStackSize)});
      // Within a group no item comes twice; a later group may still draw it again.
      possible.erase(possible.begin() + chosen);
    }
  }
  return rows;
}

}  // namespace Framework::Inventory
