#include "game/crafting/benches/crafting_window_base.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/text/numbers.h"
#include "game/core/if_present.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/benches/item_views.h"
#include "game/inventory/collections/open_for_all.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/inventory_item_utility.h"
#include "game/inventory/slots/item_collection_slot_ui.h"
#include "game/inventory/survivor/player_manager.h"
#include "game/services/game_analitics_manager.h"

REGISTER(Framework::Inventory::CraftingWindowBase)

namespace Framework::Inventory {

using Framework::General::UI::windowOf;

namespace {

constexpr const char* kWorkbench = "CraftingStandard";

// The same rows for several pieces.
InventoryManager::Rows timesAmount(const std::vector<ItemAmountRow>& rows, int amount) {
  InventoryManager::Rows all = rows;
  for (ItemAmountRow& row : all) row.amount *= static_cast<uint32_t>(std::max(amount, 1));
  return all;
}

void reportRefusal(const CraftingBlueprint& blueprint, const std::string& reason) {
  const auto* made = blueprint.resultItems.empty() ? nullptr : blueprint.resultItems.front().item.get();
  if (made && GameAnaliticsManager::Instance)
    GameAnaliticsManager::Instance->CraftButtonTap(made->categoryName(), made->name(), reason);
}

}  // namespace

void CraftingWindowBase::onCreate() {
  const auto category = parseEnum<BlueprintCategory>(_startCraftingCategory);
  if (category) currentCategory = ItemManager::database()->craftingCategories[static_cast<std::size_t>(*category)];
  setProgressContainer(makeQueue());
  if (window()) {
    window()->OnShow.add(this, &CraftingWindowBase::OnWindowShown);
    window()->OnHide.add(this, &CraftingWindowBase::OnWindowHidden);
  }
  if (blueprintCraftButton) blueprintCraftButton->tapped.add(this, &CraftingWindowBase::OnCraftButtonClicked);
  PlayerManager::OnPlayerChanged().add(this, &CraftingWindowBase::InstanceOnPlayerChanged);
  if (PlayerManager::currentPlayer()) InstanceOnPlayerChanged(nullptr, PlayerManager::currentPlayer());
}

UIWindow* CraftingWindowBase::window() const {
  return windowOf(*this);
}

ItemCollectionBase* CraftingWindowBase::removeItemsFromCollection() const {
  return overrideRemoveItemsFromCollection ? overrideRemoveItemsFromCollection : mainItemsCollection;
}

ItemCollectionBase* CraftingWindowBase::storeRewardItemsInCollection() const {
  return overrideStoreRewardItemsInCollection ? overrideStoreRewardItemsInCollection : storeRewardUIItemsInCollection;
}

std::shared_ptr<CraftingProgressContainer> CraftingWindowBase::makeQueue() {
  auto* source = object().find<SoundSource>();
  if (!source) {
    source = &object().add<SoundSource>();
    source->playsAtOnce = false;
  }
  source->group = loadAsset<MixerGroup>("sounds/effects");
  static PerRun<int> lastID;
  return std::make_shared<CraftingProgressContainer>(*this, ++lastID, source);
}

void CraftingWindowBase::setProgressContainer(std::shared_ptr<CraftingProgressContainer> container) {
  if (_progressContainer) {
    _progressContainer->OnCraftStart.remove(this);
    _progressContainer->OnCraftSuccess.remove(this);
    _progressContainer->OnCraftFailed.remove(this);
    _progressContainer->OnCraftProgress.remove(this);
    _progressContainer->OnCraftCancelled.remove(this);
  }
  _progressContainer = std::move(container);
  if (!_progressContainer) return;
  _progressContainer->OnCraftStart.add(this, [this](CraftInfo& order) { OnCraftStart(order); });
  _progressContainer->OnCraftSuccess.add(this, [this](CraftInfo& order) { OnCraftSuccess(order); });
  _progressContainer->OnCraftFailed.add(this, [this](CraftInfo& order) { OnCraftFailed(order); });
  _progressContainer->OnCraftProgress.add(this, &CraftingWindowBase::showProgress);
  _progressContainer->OnCraftCancelled.add(this,
                                           [this](CraftInfo& order, float part) { OnCraftCancelled(order, part); });
}

void CraftingWindowBase::showProgress(CraftInfo& craftInfo, float progress) {
  blueprintCraftingProgress.Repaint(progress, 1);
  OnCraftProgress(craftInfo, progress);
}

void CraftingWindowBase::UseWithTrigger(CraftingCategory* category,
                                        std::shared_ptr<CraftingProgressContainer> container,
                                        ICraftingActionValidator* validator, ItemCollectionBase* removeItemsFrom,
                                        ItemCollectionBase* storeRewardItemsIn) {
  overrideRemoveItemsFromCollection = removeItemsFrom;
  overrideStoreRewardItemsInCollection = storeRewardItemsIn;
  if (_forceSingleInstance || !container) {
    setProgressContainer(makeQueue());
  } else {
    container->validator = validator;
    setProgressContainer(std::move(container));
  }
  SetCraftingCategory(category);
  if (window()) window()->Show();
}

void CraftingWindowBase::UnUseWithTrigger() {
  setProgressContainer(makeQueue());
  overrideRemoveItemsFromCollection = nullptr;
  overrideStoreRewardItemsInCollection = nullptr;
  if (window()) window()->Hide();
}

void CraftingWindowBase::InstanceOnPlayerChanged(Player*, Player*) {
  for (const auto& collection : subscribedToCollection) {
    if (collection) collection->OnCurrencyChanged.remove(this);
  }
  subscribedToCollection.clear();
  for (ItemCollectionBase* collection : InventoryManager::GetLootToCollections()) {
    subscribedToCollection.emplace_back(collection);
    collection->OnCurrencyChanged.add(this, [this](float, float) {
      if (currentBlueprint) SetCraftingBlueprint(currentBlueprint);
    });
  }
}

void CraftingWindowBase::OnWindowShown() {
  SetCraftingCategory(currentCategory);
}

void CraftingWindowBase::OnWindowHidden() {
  if (_cancelCraftingOnWindowClose && _progressContainer) _progressContainer->CancelActiveCraftAndClearQueue();
}

std::vector<CraftingBlueprint*> CraftingWindowBase::GetBlueprints(CraftingCategory*) {
  return currentCategory ? currentCategory->blueprints : std::vector<CraftingBlueprint*>();
}

void CraftingWindowBase::SetCraftingBlueprint(CraftingBlueprint* blueprint) {
  currentBlueprint = blueprint;
  showText(blueprintTitle, blueprint ? blueprint->nameLocalize() : "");
  showText(blueprintDescription, blueprint ? blueprint->description() : "");
  const bool costs = blueprint && blueprint->craftingCost.currency && blueprint->craftingCost.amount > 0;
  showText(blueprintCraftCost, costs ? toText(blueprint->craftingCost.amount) : "");
  blueprintCraftingProgress.Repaint(0, 1);
  SetBlueprintResults(blueprint);
}

void CraftingWindowBase::SetBlueprintResults(CraftingBlueprint* blueprint) {
  if (!blueprintItemResultContainer) return;
  clearChildren(*blueprintItemResultContainer);
  if (!blueprint) return;
  Object* const prefab = blueprint->isFinding ? findingBlueprintItemResultPrefab : blueprintItemResultPrefab;
  if (!prefab) return;
  for (const ItemAmountRow& row : blueprint->resultItems) {
    auto* slot = instantiate(*prefab, blueprintItemResultContainer).find<ItemCollectionSlotUI>();
    if (slot && row.item) Corvane::Inventory::showKind(*slot, *row.item, row.amount);
  }
}

void CraftingWindowBase::CraftCurrentlySelectedBlueprint(int amount) {
  if (_progressContainer->isCrafting()) return _progressContainer->CancelActiveCraftAndClearQueue();
  if (!currentBlueprint) return logWarning("No blueprint selected, can't craft.");
  _progressContainer->AddBlueprintToCraftingQueue(PlayerManager::inventoryPlayer(), currentCategory, *currentBlueprint,
                                                  amount, storeRewardItemsInCollection(), removeItemsFromCollection());
}

bool CraftingWindowBase::CanCraftBlueprint(CraftInfo& craftInfo) {
  return CanCraftBlueprint(PlayerManager::inventoryPlayer(), craftInfo);
}

bool CraftingWindowBase::CanCraftBlueprint(InventoryPlayer* player, CraftInfo& craftInfo) {
  const CraftingBlueprint& blueprint = *craftInfo.blueprint;
  LangDatabase& says = InventoryManager::langDatabase();
  if (player && player->characterUI) {
    for (const StatRequirement& requirement : blueprint.usageRequirement) {
      if (requirement.CanUse(player)) continue;
      const std::string stat = requirement.stat ? requirement.stat->statNameLocalize() : "";
      says.craftingCannotStatNotValid.Show({blueprint.nameLocalize(), blueprint.description(), stat});
      return false;
    }
  }
  if (!CanRemoveRequiredItems(craftInfo)) {
    const auto* first = blueprint.requiredItems.front().item.get();
    says.craftingDontHaveRequiredItems.Show({first->nameLocalize(), first->description(), blueprint.nameLocalize()});
    reportRefusal(blueprint, "No required items");
    return false;
  }
  if (!CanAddItemsRewardItems(craftInfo)) {
    tellThatFull(blueprint);
    reportRefusal(blueprint, "Reward collection is full");
    return false;
  }
  if (!InventoryManager::CanRemoveCurrency(blueprint.craftingCost, scansBank())) {
    const float cost = blueprint.craftingCost.amount * static_cast<float>(craftInfo.craftAmount);
    says.userNotEnoughGold.Show({blueprint.nameLocalize(), blueprint.description(), craftInfo.craftAmount, cost});
    return false;
  }
  return true;
}

void CraftingWindowBase::tellThatFull(const CraftingBlueprint& blueprint) const {
  const bool isWorkbench = window() && window()->windowName == kWorkbench;
  const std::string reason =
      isWorkbench ? localisation().textOr("Inventory/IsFull_Inventories", "Inventories is full")
                  : localisation().textOr("Inventory/IsFull_RewardСollection", "Reward collection is full");
  InventoryManager::langDatabase().collectionFull.Show({blueprint.nameLocalize(), blueprint.description(), reason});
}

uint32_t CraftingWindowBase::countOf(const InventoryItemBase& item) const {
  return InventoryManager::GetItemCountLike(item, scansBank());
}

bool CraftingWindowBase::CanRemoveRequiredItems(CraftInfo& craftInfo) {
  const auto* source = craftInfo.removeItemsFromCollection.get();
  const bool fromSource = source && !source->useReferences;
  for (const ItemAmountRow& row : timesAmount(craftInfo.blueprint->requiredItems, craftInfo.craftAmount)) {
    if (row.item && (fromSource ? source->GetItemCount(row.item->ID()) : countOf(*row.item)) < row.amount) return false;
  }
  return true;
}

bool CraftingWindowBase::CanAddItemsRewardItems(CraftInfo& craftInfo) {
  const auto& results = craftInfo.blueprint->resultItems;
  if (auto* rewards = craftInfo.storeItemsInCollection.get()) {
    const OpenForAll open(*rewards);
    return rewards->CanAddItems(InventoryItemUtility::EnforceMaxStackSize(timesAmount(results, craftInfo.craftAmount)));
  }
  if (InventoryManager::IsInventoryCollection(craftInfo.removeItemsFromCollection)) {
    const auto items = InventoryItemUtility::RowsToItems(results, true);
    const bool fits = InventoryManager::CanRemoveItemsThenAdd(items, craftInfo.blueprint->requiredItems);
    for (const auto& item : items) destroyNow(&item->object());
    return fits;
  }
  return InventoryManager::CanAddItems(results);
}

void CraftingWindowBase::RemoveRequiredCraftItemsAndCurrency(CraftInfo& craftInfo) {
  craftInfo.removedCraftItems = true;
  auto* source = craftInfo.removeItemsFromCollection.get();
  for (const ItemAmountRow& row : craftInfo.blueprint->requiredItems) {
    if (!row.item) continue;
    if (source && !source->useReferences) {
      source->RemoveItem(row.item->ID(), row.amount);
    } else {
      InventoryManager::RemoveItem(row.item->ID(), row.amount, scansBank());
    }
  }
  InventoryManager::RemoveCurrency(craftInfo.blueprint->craftingCost, scansBank());
}

void CraftingWindowBase::GiveCraftReward(CraftInfo& craftInfo) {
  const auto items = InventoryItemUtility::RowsToItems(craftInfo.blueprint->resultItems, true);
  auto* rewards = craftInfo.storeItemsInCollection.get();
  if (!rewards) {
    InventoryManager::AddItems(items);
    return;
  }
  const OpenForAll open(*rewards);
  rewards->AddItems(items);
}

}  // namespace Framework::Inventory
