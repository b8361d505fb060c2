#include <algorithm>

#include "game/crafting/production/crafting_window_layout.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/slots/slot_drag.h"
#include "game/crafting/production/home_materials.h"

REGISTER(Corvane::Inventory::CraftingWindowLayout)

// What taps and drags mean at a bench.

namespace Corvane::Inventory {

namespace {

bool showsMaterials(const Framework::Inventory::ItemCollectionBase& collection) {
  return collection.collectionName == HomeMaterials::kName;
}

bool hasRoomFor(const Framework::Inventory::InventoryItemBase* there, uint32_t id) {
  return !there || (there->ID() == id && there->currentStackSize < there->maxStackSize);
}

}  // namespace

// The piece that burns stays in the generator.
bool CraftingWindowLayout::KeepsLastOf(const Item& item) const {
  return generator && std::ranges::any_of(fuelItems, [&](const auto& fuel) { return fuel && fuel->ID() == item.ID(); });
}

// The home's materials never change places with anything: what came in exchange would be gone with the window.
bool CraftingWindowLayout::AllowsDrag(const SlotDrag& drag) const {
  if (showsMaterials(drag.to())) return false;
  return !showsMaterials(drag.from()) || hasRoomFor(drag.endItem, drag.item->ID());
}

bool CraftingWindowLayout::CarryOutDrag(const SlotDrag& drag) {
  const bool goesBack = !drag.fromBag() && drag.toBag() && !showsMaterials(drag.from());
  if (!goesBack || !(generator || drag.endItem)) return false;
  drag.startSlot.SwapOrMergeSlot(&drag.from(), drag.start(), &drag.to(), drag.end(), true);
  return true;
}

// Into the first place of the grid where a recipe wants it.
bool CraftingWindowLayout::SendTapped(Item& item) {
  if (!item.itemCollection) return false;
  if (!LiesInBag(item) && !showsMaterials(*item.itemCollection)) {
    return !KeepsLastOf(item) && Framework::Inventory::InventoryManager::AddItemAndRemove(&item);
  }
  if (!currentCategory || !mainItemsCollection) return false;
  for (const auto* blueprint : currentCategory->blueprints) {
    for (const auto& layout : blueprint->blueprintLayouts) {
      if (!layout.enabled) continue;
      uint32_t place = 0;
      for (const auto& row : layout.rows) {
        for (const auto& cell : row.columns) {
          const uint32_t at = place++;
          if (!cell.item || cell.amount <= 0 || cell.item->ID() != item.ID()) continue;
          if (!hasRoomFor(mainItemsCollection->itemAt(at), item.ID())) continue;
          return item.itemCollection->SwapOrMerge(item.index, mainItemsCollection, at, true);
        }
      }
    }
  }
  return false;
}

}  // namespace Corvane::Inventory
