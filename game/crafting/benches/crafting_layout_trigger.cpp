/*
 * Joins a bench to the window that shows its contents. The bench has its own two collections, for
 * ingredients and for rewards. On use they are copied into the window's, and from then on each
 * change there is copied back until the bench is left. The bench also owns the progress container
 * and answers its questions by asking the window, while the crafting routines run on the bench
 * itself and so go on after closing.
 */
#include "game/crafting/benches/crafting_layout_trigger.h"

#include <algorithm>

#include "engine/core/log.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/production/crafting_window_layout.h"
#include "game/crafting/production/production_rules.h"

REGISTER(Framework::Inventory::CraftingLayoutTrigger)

namespace Framework::Inventory {

namespace {

constexpr uint32_t kPlainGrid = 9;

}  // namespace

void CraftingLayoutTrigger::onCreate() {
  progressContainer_ = std::make_shared<CraftingProgressContainer>(*this, 0, object().find<SoundSource>());
  if (!trigger) trigger = object().find<TriggerBase>();
}

CraftingCategory* CraftingLayoutTrigger::craftingCategory() const {
  // A text that names no BlueprintCategory gives null, and the callers must expect that.
  const auto category = parseEnum<BlueprintCategory>(_craftingCategory);
  return category ? ItemManager::database()->craftingCategories[static_cast<size_t>(*category)] : nullptr;
}

// Each layout counts by itself and recipes not yet learned are passed over. Learned layouts with 3
// and 5 needs give 5; with no category, or nothing learned, it is kPlainGrid.
uint32_t CraftingLayoutTrigger::ingredientSlots() const {
  uint32_t most = 0;
  const CraftingCategory* category = craftingCategory();
  for (const CraftingBlueprint* blueprint : category ? category->blueprints : std::vector<CraftingBlueprint*>()) {
    if (!blueprint->playerLearnedBlueprint) continue;
    for (const CraftingBlueprintLayout& layout : blueprint->blueprintLayouts) {
      most = std::max(most, static_cast<uint32_t>(Corvane::Inventory::needsOf(layout).size()));
    }
  }
  return most ? most : kPlainGrid;
}

// The windows are made after the first scene, so the window is sought when it is needed.
void CraftingLayoutTrigger::SetWindow() {
  craftingWindow = CraftingWindowLayout::Instance.get();
  if (!craftingWindow) logWarning("Crafting trigger in scene, but no crafting window found");
}

void CraftingLayoutTrigger::OnTriggerUsed(Player*) {
  if (!craftingWindow) SetWindow();
  if (!craftingWindow || isOpen_) return;
  // The window is filled before the bench listens to it, so this first copy is not taken for a
  // change by the player.
  CopyItemsFromDataCollectionToUI();
  isOpen_ = true;
  Follow(craftingWindow->mainItemsCollection);
  Follow(craftingWindow->storeRewardUIItemsInCollection);
  craftingWindow->UseWithTrigger(craftingCategory(), progressContainer(), this, craftingItemsCollection,
                                 craftingRewardItemsCollection);
  if (auto* frame = craftingWindow->window()) frame->OnHide.add(this, &CraftingLayoutTrigger::windowClosed);
}

void CraftingLayoutTrigger::OnTriggerUnUsed(Player*) {
  if (!isOpen_ || !craftingWindow) return;
  // Cleared first, for two reasons: the copy below then hands the items back to the bench instead
  // of only referring to them, and a second call ends at the check above.
  isOpen_ = false;
  // Must come before Leave, which empties the window's collections.
  CopyItemsFromUIToDataCollection();
  // Removed before UnUseWithTrigger, so that a hide caused there doesn't lead back to
  // windowClosed.
  if (auto* frame = craftingWindow->window()) frame->OnHide.remove(this);
  Leave(craftingWindow->mainItemsCollection);
  Leave(craftingWindow->storeRewardUIItemsInCollection);
  craftingWindow->UnUseWithTrigger();
}

// Who closes the window leaves the bench.
void CraftingLayoutTrigger::windowClosed() {
  // UnUse may already call OnTriggerUnUsed; the call after it serves a bench without a trigger and
  // otherwise finds isOpen_ false.
  if (trigger) trigger->UnUse();
  OnTriggerUnUsed(nullptr);
}

void CraftingLayoutTrigger::Follow(const Collection& shown) {
  if (!shown) return;
  const auto changed = [this](auto...) { CopyItemsFromUIToDataCollection(); };
  shown->OnSetItem.add(this, changed);
  shown->OnSorted.add(this, changed);
}

void CraftingLayoutTrigger::Leave(const Collection& shown) {
  if (!shown) return;
  // The listeners go before Clear, or the emptied window could be copied over the bench.
  shown->OnSetItem.remove(this);
  shown->OnSorted.remove(this);
  shown->Clear(false);
}

// The same items in two collections. They belong to the window as long as it is open, since the player moves them
// there.
void CraftingLayoutTrigger::Show(const Collection& from, const Collection& to, bool takesThem) {
  if (!from || !to || isCopying_) return;
  // Setting items can raise the very events that Follow listens to. The flag stops such a call
  // from copying back in the middle of a copy.
  isCopying_ = true;
  to->Resize(from->collectionSize(), true);
  ItemCollectionBase::Items items;
  for (uint32_t slot = 0; slot < from->collectionSize(); ++slot) items.emplace_back(from->itemAt(slot));
  // Switched for this one SetItems and then put back: references where the other side keeps the
  // items, none where `to` takes them over.
  const bool before = std::exchange(to->useReferences, !takesThem);
  to->SetItems(items, false);
  to->useReferences = before;
  isCopying_ = false;
}

void CraftingLayoutTrigger::CopyItemsFromDataCollectionToUI() {
  if (!craftingWindow) return;
  Show(craftingItemsCollection, craftingWindow->mainItemsCollection, true);
  Show(craftingRewardItemsCollection, craftingWindow->storeRewardUIItemsInCollection, true);
}

void CraftingLayoutTrigger::CopyItemsFromUIToDataCollection() {
  if (!craftingWindow) return;
  // While the window is open the bench only refers to the items; once isOpen_ is false it takes
  // them.
  Show(craftingWindow->mainItemsCollection, craftingItemsCollection, !isOpen_);
  Show(craftingWindow->storeRewardUIItemsInCollection, craftingRewardItemsCollection, !isOpen_);
}

// The window knows the rules; the bench has the things.

bool CraftingLayoutTrigger::CanCraftBlueprint(InventoryPlayer* player, CraftInfo& craftInfo) {
  // Without a window the answer is no, so the progress container refuses the order.
  return craftingWindow && craftingWindow->CanCraftBlueprint(player, craftInfo);
}

void CraftingLayoutTrigger::RemoveRequiredCraftItemsAndCurrency(CraftInfo& craftInfo) {
  craftingWindow->RemoveRequiredCraftItemsAndCurrency(craftInfo);
  // The opposite way to the player's changes: here the open window is refreshed from the bench's
  // collections.
  if (isOpen_) CopyItemsFromDataCollectionToUI();
}

void CraftingLayoutTrigger::GiveCraftReward(CraftInfo& craftInfo) {
  craftingWindow->GiveCraftReward(craftInfo);
  if (isOpen_) CopyItemsFromDataCollectionToUI();
}

}  // namespace Framework::Inventory
