#include "game/inventory/windows/box_ui.h"

#include "game/core/event_manager.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/tutorials/hospital_tutorial_manager.h"
#include "game/tutorials/jewelery_arrow_controller.h"
#include "game/tutorials/level_starting_tutorial.h"
#include "game/tutorials/new_arrow_home_controller.h"
#include "game/tutorials/present.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/ui/windows/ui_window.h"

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
  return slot && !slot->item() && equippable->Equip(*slot);
}

void BoxUI::TakeAll() {
  for (const CurrencyDecorator& money : std::vector(currenciesGroup.all())) {
    if (money.amount > 0 && InventoryManager::AddCurrency(money)) SetCurrencyAmount(*money.currency, 0);
  }
  tell(&TutorialManager::ClickedTakeAllButton);
  for (const auto& item : AllItems()) {
    if (!item || item->itemCollection != this) continue;
    const uint32_t id = item->ID();
    if (PutOn(*item)) {
      tell(&LevelStartingTutorial::TakeAllBoxUI_ItemOnHero, id);
    } else if (InventoryManager::AddItemAndRemove(item)) {
      const InventoryItemBase* lying = item ? item.get() : InventoryManager::FindItemInventory(id);
      tell(&LevelStartingTutorial::TakeAllBoxUI_ItemInBag, id, lying ? lying->index : 0);
    }
  }
  tell(&HospitalTutorialManager::ClickedTakeAllButton);
  tell(&NewArrowHomeController::ClickedTakeAllButton);
  tell(&JeweleryArrowController::ClickedTakeAllButton);
  EndHintOfTheCar();
  if (isEmpty() && isLoot) {
    if (auto* window = Framework::General::UI::windowOf(*this)) window->Hide();
  }
}

// The first time, arrows point at the button.
void BoxUI::EndHintOfTheCar() {
  constexpr const char* kHintKey = "Inventory_HintBox_TakeAll";
  if (uniqueName != "box_car" || PlayerPrefsExtend::GetInt(kHintKey) != 0) return;
  PlayerPrefsExtend::SetInt(kHintKey, 1);
  EventManager::TriggerEvent("TakeAllFromCarEvent");
  for (Component* part : object().findAllBelow<Component>(Inactive::Include)) {
    if (part->object().name() == "ArrowTakeAll") part->object().setActive(false);
  }
}

bool BoxUI::SwapOrMerge(uint32_t slot1, ItemCollectionBase* handler2, uint32_t slot2, bool repaint) {
  return MergeAddSlots(slot1, handler2, slot2, repaint) ||
         ItemCollectionBase::SwapOrMerge(slot1, handler2, slot2, repaint);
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
        if (item && stack && stack->ID() == item->ID() && stack->currentStackSize < stack->maxStackSize) {
          bag->SwapOrMerge2(item->index, this, slot);
        }
      }
    }
  }
}

}  // namespace Framework::Inventory
