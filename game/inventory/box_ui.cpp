/*
 * Moves things in bulk between a box and the collections of the survivor. Money is taken first,
 * then each item is tried as equipment before it goes to the inventory manager. Giving runs the
 * other way in two passes over each bag, first whole stacks, then parts that top up stacks lying
 * in the box.
 */
#include "game/inventory/box_ui.h"

#include "game/inventory/equippable_inventory_item.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/object_saver_loader.h"
#include "game/inventory/player_collections.h"
#include "game/inventory/ui_window.h"

REGISTER(Framework::Inventory::BoxUI)

namespace Framework::Inventory {

void BoxUI::onCreate() {
  Instance = this;
  ItemCollectionBase::onCreate();
}

bool BoxUI::PutOn(InventoryItemBase& item) {
  auto* equippable = dynamic_cast<EquippableInventoryItem*>(&item);
  if (!equippable || item.MaxDurability() < 1) return false;
  CharacterUI* character = equippable->GetBestEquipToCollection();
  EquippableSlot* slot = character ? equippable->GetBestEquipSlot(*character) : nullptr;
  // Needs an empty slot, so taking all never exchanges what he wears.
  return slot && !slot->item() && equippable->Equip(*slot);
}

void BoxUI::TakeAll() {
  // Runs over a copy, since SetCurrencyAmount writes to the list that is being read.
  for (const CurrencyDecorator& money : std::vector(currenciesGroup.all())) {
    if (money.amount > 0 && InventoryManager::AddCurrency(money)) SetCurrencyAmount(*money.currency, 0);
  }
  for (const auto& item : AllItems()) {
    // An earlier step may have moved the item, hence the look at its collection.
    if (item && item->itemCollection == this && !PutOn(*item)) InventoryManager::AddItemAndRemove(item);
  }
  if (isEmpty() && isLoot) {
    if (auto* window = Framework::General::UI::windowOf(*this)) window->Hide();
  }
}

// Stacks that don't fit whole still fill up those that lie here.
void BoxUI::GiveAll() {
  for (ItemCollectionBase* bag : InventoryManager::GetLootToCollections()) {
    for (const auto& item : bag->AllItems()) {
      if (item && CanAddItem(*item)) AddItemAndRemove(item);
    }
    for (const auto& item : bag->AllItems()) {
      for (uint32_t slot = 0; slot < collectionSize(); ++slot) {
        const InventoryItemBase* stack = itemAt(slot);
        // `item` is tested for each slot, as a merge may have used it up.
        if (item && stack && stack->ID() == item->ID() && stack->currentStackSize < stack->maxStackSize) {
          bag->SwapOrMerge2(item->index, this, slot);
        }
      }
    }
  }
}

}  // namespace Framework::Inventory
