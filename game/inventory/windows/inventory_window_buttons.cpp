/*
 * Carries out the taps on the bag's buttons and decides which of them can be tapped. `wireButtons`
 * ties each button to its operation, and the operations for an item ask `ChosenSlot` afresh at
 * every tap, so no choice is stored here. They check the item again themselves and then pass the
 * work on to the slot, the collections or the building assistant. Closing and buying go through
 * the game manager.
 */
#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "game/building/building_assistant.h"
#include "game/core/game_manager.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/consumable_inventory_item.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/items/gift_inventory_item.h"
#include "game/inventory/items/item_pouch_inventory_item.h"
#include "game/inventory/player_deeds.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/inventory/slots/window_beside_bag.h"
#include "game/inventory/windows/inventory_dialogs.h"
#include "game/inventory/windows/inventory_window.h"
#include "game/ui/helpers/tap_sounds.h"

// What the buttons of the bag do.

namespace Corvane::Inventory {

using Framework::General::UI::windowOf;
using Framework::Inventory::ConfirmationDialog;
using Framework::Inventory::InventorySettingsManager;

namespace {

constexpr uint32_t kLargeBag = 9;  // slots; a larger one is never thrown away by a button

}  // namespace

void InventoryWindow::wireButtons() {
  const auto wire = [this](Button* button, void (InventoryWindow::*operation)()) {
    // A layout may lack some of the buttons; those are passed over.
    if (button) button->tapped.add(this, operation);
  };
  wire(chooseButton, &InventoryWindow::ChooseButton);
  wire(buildButton, &InventoryWindow::BuildButton);
  wire(separateButton, &InventoryWindow::SeparateButton);
  wire(sortButton, &InventoryWindow::SortButton);
  wire(dropButton, &InventoryWindow::DropButton);
  wire(closeButton, &InventoryWindow::CloseButton);
  wire(goldButton, &InventoryWindow::BuyGold);
  wire(capButton, &InventoryWindow::buyCurrency);
  wire(creditButton, &InventoryWindow::buyCurrency);
}

// The choice is whichever toggle is on in the group of this object. Null means no group, nothing
// switched on or a toggle that isn't on a slot. The slot returned can still be empty, so callers
// check its item as well.
ItemCollectionSlot* InventoryWindow::ChosenSlot() const {
  const auto* group = object().find<ToggleGroup>();
  const Toggle* chosen = group ? group->on() : nullptr;
  return chosen ? chosen->object().find<ItemCollectionSlot>() : nullptr;
}

// Furniture is built, all else is used.
void InventoryWindow::showButtons() {
  const ItemCollectionSlot* slot = ChosenSlot();
  const Item* chosen = slot ? slot->item() : nullptr;
  const bool builds = chosen && chosen->IsOf(ItemNameCategory::Furniture);
  // The two buttons take each other's place, so they are switched only if both exist.
  if (chooseButton && buildButton) {
    chooseButton->object().setActive(!builds);
    // Starts out disabled even for a usable item; it is `ChooseButtonStatus` that enables it.
    chooseButton->setInteractive(false);
    buildButton->object().setActive(builds);
  }
  if (separateButton) separateButton->setInteractive(chosen);
  if (dropButton) dropButton->setInteractive(chosen && !chosen->isUniqueQuestItem);
}

void InventoryWindow::ChooseButtonStatus(const Item* item) {
  if (!chooseButton) return;
  // Usable means that every window beside the bag agrees and that the item is equippable,
  // consumable, a pouch, a gift or a repair kit.
  const bool isUsable =
      item && WindowBesideBag::AllLetUse(*item) &&
      (dynamic_cast<const EquippableInventoryItem*>(item) || dynamic_cast<const ConsumableInventoryItem*>(item) ||
       dynamic_cast<const Framework::Inventory::ItemPouchInventoryItem*>(item) ||
       dynamic_cast<const Framework::Inventory::GiftInventoryItem*>(item) || item->isRepairKit());
  // Read before the button is changed below, since it needs the old state: an enabled button
  // without an item means the item has just gone. The button is then disabled, so a second call
  // with null reports nothing.
  const bool hasGone = !item && chooseButton->isInteractive();
  chooseButton->setInteractive(isUsable);
  if (hasGone) PlayerDeeds::ChoseSlot(nullptr);  // the cell is still chosen, but empty
}

void InventoryWindow::ChooseButton() {
  if (ItemCollectionSlot* slot = ChosenSlot()) slot->ChooseUse();
}

void InventoryWindow::BuildButton() {
  const ItemCollectionSlot* slot = ChosenSlot();
  const Item* furniture = slot ? slot->item() : nullptr;
  if (!furniture || !furniture->IsOf(ItemNameCategory::Furniture)) return;
  // A blueprint fits if it builds furniture and has the chosen item among its results, compared by
  // ID.
  const auto makesIt = [&](const CraftingBlueprint* blueprint) {
    const auto& results = blueprint->resultItems;
    return blueprint->constructionType == CraftingBlueprint::ConstructionTypes::Furniture &&
           std::any_of(results.begin(), results.end(),
                       [&](const auto& row) { return row.item && row.item->ID() == furniture->ID(); });
  };
  const auto blueprints = InventoryManager::GetBlueprints(BlueprintCategory::Furniture);
  const auto found = std::find_if(blueprints.begin(), blueprints.end(), makesIt);
  // Nothing has been closed or reported so far, so without a blueprint or an assistant the bag
  // simply stays open.
  if (found == blueprints.end() || !BuildingAssistant::Instance) return;
  BuildingAssistant::Instance->AutoBuildFurniture(*found);
  PlayerDeeds::TappedBuild();
  windowOf(*this)->Hide();
  CloseButton();
}

void InventoryWindow::SeparateButton() {
  ItemCollectionSlot* slot = ChosenSlot();
  if (!slot || !slot->item()) return;
  // A single item can't be split.
  if (slot->item()->currentStackSize < 2) return TapSounds::refuse();
  slot->TriggerUnstack(slot->itemCollection(), -1);
}

// The choice goes with its item, or with the stack that has taken it up.
void InventoryWindow::SortButton() {
  const ItemCollectionSlot* slot = ChosenSlot();
  // Sorting can pour this item into another stack and destroy it, after which the reference counts
  // as empty. The ID and the fact that there was an item are therefore noted beforehand.
  const Ref<Item> chosen = slot ? slot->item() : nullptr;
  const uint32_t id = chosen ? chosen->ID() : 0;
  const bool hadItem = chosen;
  for (Collection* collection : InventoryManager::GetLootToCollections()) collection->SortCollection();

  // Toggles belong to the slots and not to the items, so after sorting the old one would mark
  // whatever lies there now.
  if (auto* group = object().find<ToggleGroup>()) group->switchAllOff();
  // If a chosen stack with ID 40 was merged away, the inventory is searched for another item with
  // ID 40. If the slot was empty from the start, nothing gets chosen.
  const Item* moved = chosen || !hadItem ? chosen.get() : InventoryManager::FindItemInventory(id);
  if (!moved || !moved->itemCollection) return;
  // The index is read after sorting and so leads to the item's new slot.
  const auto* place = dynamic_cast<ItemCollectionSlot*>(&moved->itemCollection->Item(moved->index));
  if (place && place->toggle) place->toggle->setOn(true);
}

void InventoryWindow::DropButton() {
  ItemCollectionSlot* slot = ChosenSlot();
  Item* item = slot ? slot->item() : nullptr;
  // Empty slots and quest items are passed over silently; the refusal below comes with a sound and
  // a message.
  if (!item || item->isUniqueQuestItem || !item->itemCollection) return;
  const auto* equippable = dynamic_cast<EquippableInventoryItem*>(item);
  const std::string& place = slot->itemCollection()->collectionName;
  // The limit itself still passes: a bag of 9 slots can be dropped, one of 10 is refused. Items in
  // the two cap collections stay whatever they are.
  if ((equippable && equippable->extendBySlots > kLargeBag) || place == "CapShopCollection" ||
      place == "CapItemsCollection") {
    TapSounds::refuse();
    return InventoryManager::langDatabase().itemCannotBeDropped.Show({item->nameLocalize(), item->description()});
  }

  if (!MayLeaveItsPlace(*item, false)) return;

  const Ref<Item> dropped = item;
  // The dialog may be answered much later, so the item is held by reference and checked again when
  // the answer comes. A raw pointer could be dangling by then.
  const auto drop = [dropped] {
    // The object is destroyed only once the collection has let go of it; otherwise a slot could be
    // left with a destroyed item.
    if (dropped && dropped->itemCollection && dropped->itemCollection->RemoveItem(dropped)) destroy(&dropped->object());
  };
  // With the confirmation switched off the item goes at once, and no dialog is needed.
  if (!InventorySettingsManager::database().showConfirmationDialogWhenDroppingItem) return drop();
  ConfirmationDialog* dialog = InventoryManager::instance->confirmationDialog;
  // When confirmation is wanted but there is no dialog, the item stays where it is.
  if (!dialog) {
    return logError(
        "Trying to drop item with confimration dialog, but dialog is not assigned, please check your settings.");
  }
  const auto& message = InventoryManager::langDatabase().confirmationDialogDrop;
  dialog->ShowDialog(*slot->itemCollection(), message.title(), message.message(), *item, [drop](auto&) { drop(); });
}

void InventoryWindow::CloseButton() {
  if (GameManager::Instance) GameManager::Instance->HideInventoryWindows(false);
}

void InventoryWindow::BuyGold() {
  if (!GameManager::Instance) return;
  // The store is opened first and the inventory windows are hidden after it. Without a game
  // manager neither happens.
  GameManager::Instance->OpenStore("Bagpack", "coins");
  GameManager::Instance->HideInventoryWindows(false);
}

// Serves both the cap and the credit button, and differs from `BuyGold` only in the first argument
// to the store.
void InventoryWindow::buyCurrency() {
  if (!GameManager::Instance) return;
  GameManager::Instance->OpenStore("", "coins");
  GameManager::Instance->HideInventoryWindows(false);
}

}  // namespace Corvane::Inventory
