#include "game/crafting/benches/crafting_window_standard_ui.h"

#include <algorithm>

#include "engine/text/numbers.h"
#include "game/core/if_present.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/benches/item_views.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/player_deeds.h"
#include "game/inventory/slots/item_collection_slot_ui.h"

REGISTER(Framework::Inventory::InventoryCraftingCategoryUI)
REGISTER(Framework::Inventory::CraftingWindowStandardUI)

namespace Framework::Inventory {

void InventoryCraftingCategoryUI::Repaint(const CraftingCategory& category, const ItemCategory* itemCategory) {
  showTerm(title, "Inventory/CraftingCategory/" + category.name);
  if (icon && itemCategory) icon->setSprite(itemCategory->icon);
}

void CraftingWindowStandardUI::onCreate() {
  if (blueprintCategoryPrefab) categoryPool = {*blueprintCategoryPrefab, blueprintsContainer};
  if (blueprintButtonPrefab) blueprintPool = {*blueprintButtonPrefab, blueprintsContainer};
  if (findingBlueprintButtonPrefab) findingBlueprintPool = {*findingBlueprintButtonPrefab, blueprintsContainer};
  if (blueprintRequiredItemPrefab)
    blueprintRequiredItemsPool = {*blueprintRequiredItemPrefab, blueprintRequiredItemsContainer};
  CraftingWindowBase::onCreate();
}

void CraftingWindowStandardUI::InstanceOnPlayerChanged(Player* oldPlayer, Player* newPlayer) {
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
  PlayerDeeds::TappedCraft();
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
  if (categoryPool) categoryPool.giveBackAll();
  if (blueprintPool) blueprintPool.giveBackAll();
  if (findingBlueprintPool) findingBlueprintPool.giveBackAll();
  if (blueprintCraftAmountInput) blueprintCraftAmountInput->setText("1");
  showText(currentCategoryTitle, category ? category->nameLocalize() : "");
  showText(currentCategoryDescription, category ? category->description : "");
  if (noBlueprintSelectedPage) noBlueprintSelectedPage->Show();
  if (!category || !blueprintsContainer) return;

  // A new heading wherever another sort of things begins.
  const ItemCategory* sort = nullptr;
  Object* container = blueprintsContainer;
  for (CraftingBlueprint* blueprint : GetBlueprints(category)) {
    const auto* first = blueprint->resultItems.empty() ? nullptr : blueprint->resultItems.front().item.get();
    const ItemCategory* own = first ? first->category.get() : nullptr;
    if (categoryPool && (own != sort || container == blueprintsContainer)) {
      InventoryCraftingCategoryUI& heading = categoryPool.get();
      heading.Repaint(*category, own);
      if (heading.container) container = heading.container;
    }
    sort = own;
    addButton(*blueprint, *container);
  }
}

void CraftingWindowStandardUI::addButton(CraftingBlueprint& blueprint, Object& container) {
  auto& pool = blueprint.isFinding && findingBlueprintPool ? findingBlueprintPool : blueprintPool;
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
  showRequiredItems(blueprint);
}

void CraftingWindowStandardUI::showRequiredItems(const CraftingBlueprint* blueprint) {
  if (!blueprintRequiredItemsPool) return;
  blueprintRequiredItemsPool.giveBackAll();
  if (!blueprint) return;
  for (const ItemAmountRow& row : blueprint->requiredItems) {
    if (!row.item) continue;
    ItemCollectionSlotUI& slot = blueprintRequiredItemsPool.get();
    Corvane::Inventory::showKind(slot, *row.item, row.amount);
    if (slot.amountText)
      slot.amountText->setColour(countOf(*row.item) >= row.amount ? itemsAvailableColor : itemsNotAvailableColor);
  }
}

}  // namespace Framework::Inventory
