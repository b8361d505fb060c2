#include <algorithm>

#include "engine/core/log.h"
#include "engine/text/numbers.h"
#include "game/crafting/benches/crafting_window_base.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/slots/item_collection_slot_ui.h"
#include "game/tutorials/level_starting_tutorial.h"
#include "game/tutorials/present.h"
#include "game/tutorials/tutorial_arrow_controller.h"
#include "game/ui/windows/ui_window.h"

REGISTER(Framework::Inventory::CraftingWindowLayoutUI)
REGISTER(Framework::Inventory::InventoryCraftingCategoryUI)
REGISTER(Framework::Inventory::CraftingWindowStandardUI)

// The two ways to choose what is made: by a pattern in a grid, and from a list.

namespace Framework::Inventory {

// By a pattern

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
    if (item && !CountOf(*item)) mainItemsCollection->SetItem(slot, nullptr, true);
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
      if (layout.enabled && Matches(layout, *collection)) return blueprint;
    }
  }
  return nullptr;
}

// Each thing lies where the pattern wants it, there is enough of it, and nothing else lies there.
bool CraftingWindowLayoutUI::Matches(const CraftingBlueprintLayout& layout, const ItemCollectionBase& collection) {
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

// From a list

void InventoryCraftingCategoryUI::Repaint(const CraftingCategory& category, const ItemCategory* itemCategory) {
  if (title) title->setTerm("Inventory/CraftingCategory/" + category.name);
  if (icon && itemCategory) icon->setSprite(itemCategory->icon);
}

void CraftingWindowStandardUI::onCreate() {
  if (blueprintCategoryPrefab) categories_ = {*blueprintCategoryPrefab, blueprintsContainer, 16};
  if (blueprintButtonPrefab) buttons_ = {*blueprintButtonPrefab, blueprintsContainer};
  if (findingBlueprintButtonPrefab) findingButtons_ = {*findingBlueprintButtonPrefab, blueprintsContainer};
  if (blueprintRequiredItemPrefab) requiredItems_ = {*blueprintRequiredItemPrefab, blueprintRequiredItemsContainer, 8};
  CraftingWindowBase::onCreate();
}

void CraftingWindowStandardUI::InstanceOnPlayerChanged(Framework::General::Player* oldPlayer,
                                                       Framework::General::Player* newPlayer) {
  CraftingWindowBase::InstanceOnPlayerChanged(oldPlayer, newPlayer);
  for (const auto& collection : subscribedToCollectionCurrency) {
    if (!collection) continue;
    collection->OnAddedItem.remove(this);
    collection->OnRemovedItem.remove(this);
  }
  subscribedToCollectionCurrency.clear();
  for (ItemCollectionBase* collection : InventoryManager::GetLootToCollections()) {
    subscribedToCollectionCurrency.emplace_back(collection);
    collection->OnAddedItem.add(this, [this](auto&&...) { Refresh(); });
    collection->OnRemovedItem.add(this, [this](auto&&...) { Refresh(); });
  }
}

void CraftingWindowStandardUI::Refresh() {
  if (currentBlueprint) SetCraftingBlueprint(currentBlueprint);
}

void CraftingWindowStandardUI::OnCraftButtonClicked() {
  CraftCurrentlySelectedBlueprint(GetCraftInputFieldAmount());
  tell(&LevelStartingTutorial::OnCraftButtonClicked);
  tell(&TutorialArrowController::OnCraftButtonClicked);
}

int CraftingWindowStandardUI::GetCraftInputFieldAmount() const {
  return blueprintCraftAmountInput ? fromText<int>(blueprintCraftAmountInput->text()).value_or(1) : 1;
}

void CraftingWindowStandardUI::ValidateCraftInputFieldAmount() {
  if (blueprintCraftAmountInput) {
    blueprintCraftAmountInput->setText(std::to_string(clamp(GetCraftInputFieldAmount(), 1, kMostAtOnce)));
  }
}

std::vector<CraftingBlueprint*> CraftingWindowStandardUI::GetBlueprints(CraftingCategory* category) {
  std::vector<CraftingBlueprint*> known;
  if (!category) return known;
  std::copy_if(category->blueprints.begin(), category->blueprints.end(), std::back_inserter(known),
               [](const CraftingBlueprint* blueprint) { return blueprint->playerLearnedBlueprint; });
  return known;
}

void CraftingWindowStandardUI::SetCraftingCategory(CraftingCategory* category) {
  currentCategory = category;
  if (categories_) categories_.giveBackAll();
  if (buttons_) buttons_.giveBackAll();
  if (findingButtons_) findingButtons_.giveBackAll();
  if (blueprintCraftAmountInput) blueprintCraftAmountInput->setText("1");
  if (currentCategoryTitle) currentCategoryTitle->setText(category ? category->nameLocalize() : "");
  if (currentCategoryDescription) currentCategoryDescription->setText(category ? category->description : "");
  if (noBlueprintSelectedPage) noBlueprintSelectedPage->Show();
  if (!category || !blueprintsContainer) return;

  // A new heading wherever another sort of things begins.
  const ItemCategory* sort = nullptr;
  Object* container = blueprintsContainer;
  for (CraftingBlueprint* blueprint : GetBlueprints(category)) {
    const auto* first = blueprint->resultItems.empty() ? nullptr : blueprint->resultItems.front().item.get();
    const ItemCategory* own = first ? first->category.get() : nullptr;
    if (categories_ && (own != sort || container == blueprintsContainer)) {
      InventoryCraftingCategoryUI& heading = categories_.get();
      heading.Repaint(*category, own);
      if (heading.container) container = heading.container;
    }
    sort = own;
    AddButton(*blueprint, *container);
  }
}

void CraftingWindowStandardUI::AddButton(CraftingBlueprint& blueprint, Object& container) {
  auto& pool = blueprint.isFinding && findingButtons_ ? findingButtons_ : buttons_;
  if (!pool) return;
  Button& button = pool.get();
  button.object().setParent(&container, Keep::Local);
  if (auto* text = button.object().findBelow<Label>()) text->setText(blueprint.nameLocalize());
  button.tapped.clear();
  button.tapped.add(this, [this, chosen = &blueprint] { SetCraftingBlueprint(chosen); });
}

void CraftingWindowStandardUI::SetCraftingBlueprint(CraftingBlueprint* blueprint) {
  CraftingWindowBase::SetCraftingBlueprint(blueprint);
  if (!window() || !window()->isVisible()) return;
  if (blueprint && blueprintCraftPage) blueprintCraftPage->Show();
  ShowRequiredItems(blueprint);
}

void CraftingWindowStandardUI::ShowRequiredItems(const CraftingBlueprint* blueprint) {
  if (!requiredItems_) return;
  requiredItems_.giveBackAll();
  if (!blueprint) return;
  for (const ItemAmountRow& row : blueprint->requiredItems) {
    if (!row.item) continue;
    ItemCollectionSlotUI& slot = requiredItems_.get();
    const uint32_t before = std::exchange(row.item->currentStackSize, row.amount);
    slot.SetItem(row.item);
    slot.Repaint();
    row.item->currentStackSize = before;
    if (slot.amountText)
      slot.amountText->setColour(CountOf(*row.item) >= row.amount ? itemsAvailableColor : itemsNotAvailableColor);
  }
}

}  // namespace Framework::Inventory
