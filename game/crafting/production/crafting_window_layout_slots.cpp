#include <algorithm>

#include "game/crafting/production/crafting_window_layout.h"
#include "game/crafting/production/home_materials.h"
#include "game/crafting/production/production_rules.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/slots/slot_drag.h"

REGISTER(Corvane::Inventory::ItemCollectionContainerCraft)

// What taps and drags mean at a bench.

namespace Corvane::Inventory {

namespace {

bool showsMaterials(const ItemCollectionBase& collection) {
  return collection.collectionName == HomeMaterials::kName;
}

bool hasRoomFor(const InventoryItemBase* there, uint32_t id) {
  return !there || (there->ID() == id && there->currentStackSize < there->maxStackSize);
}

}  // namespace

// The piece that burns stays in the generator.
bool CraftingWindowLayout::KeepsLastOf(const Item& item) const {
  return generator && std::ranges::any_of(fuelItems, [&](const auto& fuel) { return fuel && fuel->ID() == item.ID(); });
}

// In exchange for something else it would come back unburnt.
bool CraftingWindowLayout::wouldOustBurning(const Item& coming, const Item* there) const {
  return there && there->ID() != coming.ID() && KeepsLastOf(*there);
}

// Nothing is put among the home's materials or what the bench has made, not even in exchange.
bool CraftingWindowLayout::AllowsDrag(const SlotDrag& drag) const {
  if (showsMaterials(drag.to()) || &drag.to() == storeRewardUIItemsInCollection) return false;
  if (&drag.to() == mainItemsCollection && wouldOustBurning(*drag.item, drag.endItem)) return false;
  const bool onlyGives = showsMaterials(drag.from()) || &drag.from() == storeRewardUIItemsInCollection;
  return !onlyGives || hasRoomFor(drag.endItem, drag.item->ID());
}

bool CraftingWindowLayout::CarryOutDrag(const SlotDrag& drag) {
  const bool goesBack = !drag.fromBag() && drag.toBag() && !showsMaterials(drag.from());
  if (!goesBack || !(generator || drag.endItem)) return false;
  drag.startSlot.SwapOrMergeSlot(&drag.from(), drag.start(), &drag.to(), drag.end(), true);
  return true;
}

bool CraftingWindowLayout::SendTapped(Item& item) {
  if (!item.itemCollection || !currentCategory || !mainItemsCollection) return false;
  if (!LiesInBag(item) && !showsMaterials(*item.itemCollection)) return takeBack(item);
  const auto place = placeFor(item);
  wasUseless_ = !place && mainItemsCollection->isEmpty();
  if (!place) return false;
  const Item* there = mainItemsCollection->itemAt(*place);
  if (wouldOustBurning(item, there)) return false;
  // Behind the list of recipes it would seem to be gone.
  CraftingTabClick();
  if (there && there->currentStackSize + item.currentStackSize > there->maxStackSize) {
    return item.itemCollection->UnstackSlot(item.index, mainItemsCollection, *place,
                                            there->maxStackSize - there->currentStackSize);
  }
  return item.itemCollection->SwapOrMerge(item.index, mainItemsCollection, *place, true);
}

bool CraftingWindowLayout::takeBack(Item& item) {
  if (!KeepsLastOf(item)) return InventoryManager::AddItemAndRemove(&item);
  auto* bag = InventoryManager::GetBestLootCollectionForItem(item);
  const int free = bag ? bag->FindFirstEmptySlot(&item) : -1;
  return free >= 0 &&
         item.itemCollection->UnstackSlot(item.index, bag, static_cast<uint32_t>(free), item.currentStackSize - 1);
}

// What the drawn recipe has no place for would keep the bench from ever starting.
void CraftingWindowLayout::clearWayForHint() {
  for (const auto& item : mainItemsCollection->AllItems()) {
    const auto isWanted = [&](const auto& pattern) {
      return std::ranges::any_of(needsOf(pattern), [&](const auto& need) {
        return need.slot == item->index && need.kind->ID() == item->ID();
      });
    };
    if (item && std::ranges::none_of(hinted_->blueprintLayouts, isWanted)) takeBack(*item);
  }
}

// Where a recipe wants it: best the one that is drawn into the grid, then one that goes with what lies there already.
std::optional<uint32_t> CraftingWindowLayout::placeFor(const Item& item) const {
  const auto lying = mainItemsCollection->AllItems();
  std::optional<uint32_t> best;
  // More of what lies there already must not stop the bench by taking the place that another recipe has for it.
  int bestRank = mainItemsCollection->GetItemCount(item.ID()) > 0 ? 0 : -1;
  for (const Blueprint* recipe : recipesAt(*currentCategory)) {
    for (const auto& pattern : recipe->blueprintLayouts) {
      const auto needs = needsOf(pattern);
      const bool goesWithGrid = std::ranges::all_of(lying, [&](const auto& there) {
        return std::ranges::any_of(
            needs, [&](const auto& need) { return need.slot == there->index && need.kind->ID() == there->ID(); });
      });
      const int rank = (recipe == hinted_ ? 2 : 0) + (goesWithGrid ? 1 : 0);
      for (const auto& need : needs) {
        if (rank <= bestRank || need.kind->ID() != item.ID() ||
            !hasRoomFor(mainItemsCollection->itemAt(need.slot), item.ID()))
          continue;
        best = need.slot;
        bestRank = rank;
      }
    }
  }
  return best;
}

}  // namespace Corvane::Inventory
