/*
 * Reads the stacks out of a box or bench and cuts a share from one of them. Both jobs ask
 * standingStore first: an object in the scene is handled through its live items, and without one
 * ObjectSaverLoader works on the saved contents. Between the two jobs a stack is kept as a record
 * and not as a pointer, so cutFromStanding has to find the item again by its values. takeShareOf
 * relies on the container name and size that stacksIn put into the record.
 */
#include "game/events/theft/home_stores.h"

#include <algorithm>

#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/maths/rounding.h"
#include "game/building/building_assistant.h"
#include "game/building/stock.h"
#include "game/crafting/benches/crafting_layout_trigger.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/world/boxes/box_trigger.h"

namespace HomeStores {
namespace {

using Corvane::Inventory::ItemsLooting;

// Percentages, which takeShareOf divides by 100. A share of 0.3 from a stack of 7 is 2.1 and takes
// 3 pieces.
constexpr float kLeastPercent = 20, kMostPercent = 51;

// Null sends the callers to the saved contents. The home box is looked up in the stock only after
// the built objects, and without a BuildingAssistant not even that box counts as standing.
Object* standingStore(const std::string& uniqueName) {
  const BuildingAssistant* base = BuildingAssistant::Instance;
  if (!base) return nullptr;
  for (const auto& built : base->buildedItemsGO) {
    if (built->buildingItem->uniqueName == uniqueName) return built->buildingItemGO;
  }
  if (uniqueName != Stock::kHomeBox) return nullptr;
  for (const auto& box : Stock::forBuilding().boxes()) {
    if (box->uniqueName() == uniqueName) return &box->object();
  }
  return nullptr;
}

std::vector<ItemCollectionBase*> gridsOf(const Object& bench) {
  std::vector<ItemCollectionBase*> grids;
  if (const auto* layout = bench.find<CraftingLayoutTrigger>())
    grids = {layout->craftingItemsCollection, layout->craftingRewardItemsCollection};
  // A bench may lack either grid, so itemsIn can walk the rest without a check.
  std::erase(grids, nullptr);
  return grids;
}

std::vector<InventoryItemBase*> itemsIn(const Object& store) {
  std::vector<InventoryItemBase*> items;
  if (const auto* container = store.find<IInventoryItemContainer>())
    items.assign(container->items().begin(), container->items().end());
  for (const ItemCollectionBase* grid : gridsOf(store)) {
    for (InventoryItemBase* item : grid->AllItems()) items.push_back(item);
  }
  std::erase(items, nullptr);
  return items;
}

// Fills the fields that isRecordOf compares later, so a field added to that comparison must be
// recorded here too.
ItemsLooting recordOf(const InventoryItemBase& item, const std::string& store, bool isBox) {
  return {.ID = static_cast<int>(item.ID()),
          .name = item.name(),
          .amount = item.currentStackSize,
          .durability = item.durability(),
          .repair = item.repair,
          .coins = item.Coins(),
          .weaponModsList = item.InstalledWeaponModifications(),
          .nameCointainer = store,
          .isBox = isBox};
}

// Equal stacks can't be told apart here, and cutting either one leaves the same contents. An item
// whose size or wear has changed since the record was made no longer matches.
bool isRecordOf(const ItemsLooting& stack, const InventoryItemBase& item) {
  return std::cmp_equal(item.ID(), stack.ID) && item.currentStackSize == stack.amount &&
         item.durability() == stack.durability && item.repair == stack.repair &&
         item.InstalledWeaponModifications() == stack.weaponModsList;
}

bool cutFromStanding(Object& store, const ItemsLooting& stack, uint32_t count) {
  const auto items = itemsIn(store);
  const auto found = std::ranges::find_if(items, [&](const auto* item) { return isRecordOf(stack, *item); });
  if (found == items.end()) return false;

  InventoryItemBase& item = **found;
  if (auto* container = store.find<IInventoryItemContainer>()) {
    // The match proves that the item still has the recorded size, and count is a share of that
    // size, so the subtraction can't pass below zero.
    item.currentStackSize -= count;
    if (item.currentStackSize == 0) destroyNow(&item.object());
    container->OnLoaded();
  } else {
    item.itemCollection->RemoveUnits(item, count);
  }
  if (auto* box = store.find<BoxTrigger>()) box->ChangedBoxCollection();
  // Saving comes last, so that the stored contents already lack what was cut.
  if (auto* saver = store.find<ObjectSaverLoader>()) saver->Save(true);
  return true;
}

}  // namespace

Stacks stacksIn(const std::string& uniqueName, bool isBox) {
  Stacks stacks;
  if (const Object* store = standingStore(uniqueName)) {
    for (const InventoryItemBase* item : itemsIn(*store)) stacks.push_back(recordOf(*item, uniqueName, isBox));
  } else {
    stacks = ObjectSaverLoader::GetSaved(uniqueName, isBox);
  }
  std::erase_if(stacks, [](const ItemsLooting& stack) {
    return ItemManager::database()->item(int64_t{stack.ID})->isUniqueQuestItem;
  });
  return stacks;
}

bool takeShareOf(ItemsLooting& stack) {
  if (stack.nameCointainer.empty()) return false;
  const float share = dice().between(kLeastPercent, kMostPercent) / 100;
  const auto count = static_cast<uint32_t>(roundedUp(share * static_cast<float>(stack.amount)));
  Object* store = standingStore(stack.nameCointainer);
  const bool isCut =
      store ? cutFromStanding(*store, stack, count)
            : ObjectSaverLoader::CutItemFromSaved(stack.nameCointainer, stack.ID, stack.amount, count, stack.isBox);
  // The record changes only after a successful cut, because the cut looks for the stack by its old
  // amount. The cleared name then makes a second call on the same record return false.
  if (!isCut) return false;
  stack.amount = count;
  stack.nameCointainer.clear();
  return true;
}

}  // namespace HomeStores
