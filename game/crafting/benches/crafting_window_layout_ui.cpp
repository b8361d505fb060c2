#include "game/crafting/benches/crafting_window_layout_ui.h"

#include <algorithm>

#include "engine/core/log.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/inventory_manager.h"

REGISTER(Framework::Inventory::CraftingWindowLayoutUI)

namespace Framework::Inventory {

void CraftingWindowLayoutUI::onStart() {
  if (!mainItemsCollection) return;
  mainItemsCollection->OnSetItem.add(this, [this](uint32_t, InventoryItemBase*) { RepaintLayout(currentCategory); });
}

void CraftingWindowLayoutUI::OnWindowShown() {
  SetCraftingCategory(currentCategory);
  SetBlueprintResults(nullptr);
  ValidateReferences(currentCategory);
  RepaintLayout(currentCategory);
}

void CraftingWindowLayoutUI::SetCraftingCategory(CraftingCategory* category) {
  currentCategory = category;
  ItemCollectionBase* grid = removeItemsFromCollection();
  if (!category || !grid) return;
  const uint32_t wanted = category->rows * category->cols, slots = grid->collectionSize();
  if (slots < wanted) {
    logInfo("Increasing crafting layout UI slot count");
    grid->AddSlots(wanted - slots);
  } else if (slots > wanted) {
    logInfo("Decreasing crafting layout UI slot count");
    grid->RemoveSlots(slots - wanted);
  }
}

void CraftingWindowLayoutUI::RepaintLayout(CraftingCategory* category) {
  if (!window() || !window()->isVisible() || !mainItemsCollection) return;
  SetCraftingBlueprint(GetBlueprintFromCurrentLayout(mainItemsCollection, category));
  for (const auto& slot : mainItemsCollection->items()) slot->Repaint();
}

void CraftingWindowLayoutUI::ValidateReferences(CraftingCategory*) {
  if (!mainItemsCollection || !mainItemsCollection->useReferences) return;
  for (uint32_t slot = 0; slot < mainItemsCollection->collectionSize(); ++slot) {
    const InventoryItemBase* item = mainItemsCollection->itemAt(slot);
    if (item && !countOf(*item)) mainItemsCollection->SetItem(slot, nullptr, true);
  }
}

bool CraftingWindowLayoutUI::CanCraftBlueprint(InventoryPlayer* player, CraftInfo& craftInfo) {
  if (!CraftingWindowBase::CanCraftBlueprint(player, craftInfo)) return false;
  ItemCollectionBase* grid =
      craftInfo.removeItemsFromCollection ? craftInfo.removeItemsFromCollection : mainItemsCollection;
  return GetBlueprintFromCurrentLayout(grid, craftInfo.category);
}

CraftingBlueprint* CraftingWindowLayoutUI::GetBlueprintFromCurrentLayout(ItemCollectionBase* collection,
                                                                         CraftingCategory* category) {
  if (!collection || !category) return nullptr;
  if (category->rows * category->cols != collection->collectionSize()) {
    logWarning("Updating blueprint but blueprint layout cols/rows don't match the collection");
  }
  for (CraftingBlueprint* blueprint : GetBlueprints(category)) {
    for (const CraftingBlueprintLayout& layout : blueprint->blueprintLayouts) {
      if (layout.enabled && matches(layout, *collection)) return blueprint;
    }
  }
  return nullptr;
}

// Each thing lies where the pattern wants it, there is enough of it, and nothing else lies there.
bool CraftingWindowLayoutUI::matches(const CraftingBlueprintLayout& layout, const ItemCollectionBase& collection) {
  currentBlueprintItemsDict.clear();
  uint32_t slot = 0, matched = 0;
  for (const auto& row : layout.rows) {
    for (const auto& cell : row.columns) {
      const InventoryItemBase* there = collection.itemAt(slot++);
      if (!cell.item || cell.amount < 1) continue;
      if (!there || there->ID() != cell.item->ID()) return false;
      currentBlueprintItemsDict[there->ID()] += static_cast<uint32_t>(cell.amount);
      ++matched;
    }
  }
  if (!matched || matched != collection.collectionSize() - collection.GetEmptySlotsCount()) return false;
  return std::all_of(currentBlueprintItemsDict.begin(), currentBlueprintItemsDict.end(), [&](const auto& needed) {
    const auto& [id, amount] = needed;
    return (collection.useReferences ? InventoryManager::GetItemCount(static_cast<int64_t>(id), scansBank())
                                     : collection.GetItemCount(id)) >= amount;
  });
}

}  // namespace Framework::Inventory
