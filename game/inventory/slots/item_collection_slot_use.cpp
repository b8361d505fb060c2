/*
 * Decides what a gesture on a slot does and how stacks move between slots. A gesture passes from
 * CheckMobileInput to TriggerUse, where an open window that decides about taps gets the item
 * first; without one, UseItem applies the pause between uses and the windows' veto before the item
 * is used. Both ways finish in finishUse, except for repair kits and gifts, which useKitOrGift
 * settles by itself. Moves try a merge, then a partial fill, then a split or a swap.
 */
#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/text/format.h"
#include "engine/widgets/controls/pointer.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/improving/repair_kit_ui.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/consumable_inventory_item.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/items/gift_inventory_item.h"
#include "game/inventory/player_deeds.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/inventory/slots/slot_drag.h"
#include "game/inventory/slots/window_beside_bag.h"
#include "game/inventory/survivor/player_manager.h"
#include "game/inventory/windows/info_box.h"
#include "game/inventory/windows/inventory_window.h"
#include "game/ui/helpers/tap_sounds.h"

// What a tap on an item does, and how stacks are filled up.

namespace Corvane::Inventory {

using Framework::General::UI::windowOf;
using Framework::Inventory::EventType;
using Framework::Inventory::InventorySettingsManager;
using Framework::Inventory::MobileUIActions;

namespace {

CharacterUI* character() {
  const auto* player = PlayerManager::inventoryPlayer();
  return player ? player->characterUI.get() : nullptr;
}

// An empty slot of a trader or a machine tells what it waits for.
InventoryItemBase* itemToExplain(const ItemCollectionSlotUI* slot) {
  if (!slot || !slot->itemCollection()) return nullptr;
  if (slot->item()) return slot->item();
  for (const WindowBesideBag* window : WindowBesideBag::AllOpen()) {
    // The first open window that awaits something in this place wins.
    if (auto* awaited = window->AwaitedIn(*slot->itemCollection(), slot->index())) return awaited;
  }
  return nullptr;
}

}  // namespace

// Gives the first place in use that takes this type, or null, also when there is no character
// screen. With onlyFree false the place may be occupied, so the caller has to deal with what is
// worn there.
EquippableSlot* PlaceToWear(const EquippableInventoryItem& item, bool onlyFree) {
  if (!character()) return nullptr;
  for (const auto& slot : character()->equippableSlots()) {
    if (slot && slot->IsInUse() && slot->Takes(item.equipmentType) && (!onlyFree || !slot->item())) return slot;
  }
  return nullptr;
}

// Only equipment whose maximum durability is below 1 counts as broken. True means the player has
// already been told, so the caller needs no message of its own.
bool TellIfBroken(const InventoryItemBase& item) {
  if (!dynamic_cast<const EquippableInventoryItem*>(&item) || item.MaxDurability() >= 1) return false;
  const std::string reason =
      formatText(localisation().textOr("Inventory/ItemCannotBeUsed_Label", " "), {item.nameLocalize()});
  TapSounds::refuse();
  InventoryManager::langDatabase().collectionFull.Show({item.name(), item.description(), reason});
  return true;
}

// Anything not worn may go at once. For worn equipment CanUnEquip decides, and a refusal is
// sounded and shown here before false is returned.
bool MayLeaveItsPlace(InventoryItemBase& item, bool intoBag) {
  auto* worn = dynamic_cast<EquippableInventoryItem*>(&item);
  if (!worn || !worn->isEquipped() || worn->CanUnEquip(intoBag)) return true;
  TapSounds::refuse();
  InventoryManager::langDatabase().collectionFull.Show(
      {item.nameLocalize(), item.description(),
       localisation().textOr("Inventory/StaysOn_Label", "Inventories is full")});
  return false;
}

bool PutOnByItself(InventoryItemBase& item) {
  auto* equippable = dynamic_cast<EquippableInventoryItem*>(&item);
  // Only free places are asked for, so putting on never displaces what is worn. A place also
  // implies that the cast succeeded, which the next line relies on.
  EquippableSlot* place = equippable && item.MaxDurability() >= 1 ? PlaceToWear(*equippable, true) : nullptr;
  if (!place || !equippable->Equip(*place)) return false;
  place->characterCollection()->FitInventory();
  InventoryManager::langDatabase().itemPutOn.Show({item.nameLocalize(), item.description()});
  return true;
}

bool ItemCollectionSlot::CheckMobileInput(MobileUIActions tap, EventType eventUsed, const PointerEvent& eventData) {
  const auto& settings = InventorySettingsManager::database();
  // This counts as handled even when there is nothing to explain, so the same gesture never goes
  // on to use the item.
  if (settings.unstackKeys.AllPressed(tap, eventUsed, &eventData)) return showInformation();
  if (settings.useItemKeys.AllPressed(tap, eventUsed, &eventData)) {
    const bool isInPocket = itemCollection() && itemCollection()->collectionName == kNameOfPockets;
    // In the pockets only consumables react to this gesture; for other things it is reported as
    // unhandled, and the context menu isn't tried either.
    if (item() && isInPocket && !dynamic_cast<ConsumableInventoryItem*>(item())) return false;
    // Where no window takes things the first tap only chooses: otherwise nobody could part a stack of food without
    // eating from it.
    if (isChosen() || WindowBesideBag::Deciding(&WindowBesideBag::Turns::tap)) TriggerUse();
    return true;
  }
  if (settings.useContextMenu && settings.triggerContextMenuKeys.AllPressed(tap, eventUsed, &eventData)) {
    TriggerContextMenu();
    return true;
  }
  return false;
}

bool ItemCollectionSlot::showInformation() {
  // Explains the slot under the pointer, which need not be this one.
  Item* explained = itemToExplain(currentlyHoveringSlot);
  if (explained && InfoBox::Instance) InfoBox::Instance->HandleInfoBox(explained);
  return true;
}

// A slot without a toggle, or with one that can't be switched, counts as chosen, so its first tap
// already uses the item.
bool ItemCollectionSlot::isChosen() const {
  return !toggle || !toggle->isInteractive() || toggle->isOn();
}

void ItemCollectionSlot::Click() {
  if (!toggle) return;
  if (InventoryWindow::Instance) showButtons(toggle->isOn());
  if (toggle->isOn()) PlayerDeeds::ChoseSlot(item());
}

void ItemCollectionSlot::showButtons(bool chosen) {
  InventoryWindow& window = *InventoryWindow::Instance;
  const bool builds = chosen && item() && item()->IsOf(ItemNameCategory::Furniture);
  // Build and choose stand in for each other: furniture shows the first, everything else the
  // second. They are switched only while the window is visible.
  if (windowOf(window) && windowOf(window)->isVisible()) {
    SetActive(window.buildButton, builds);
    SetActive(window.chooseButton, !builds);
  }
  const auto allow = [](Button* button, bool allowed) {
    if (button) button->setInteractive(allowed);
  };
  if (chosen) {
    window.ChooseButtonStatus(item());
  } else {
    allow(window.chooseButton, false);
  }
  allow(window.dropButton, chosen && item() && !item()->isUniqueQuestItem);
  allow(window.separateButton, chosen && item());
}

bool ItemCollectionSlot::goesByReference() const {
  return itemCollection() && itemCollection()->useReferences;
}

bool ItemCollectionSlot::mayBeUsed() {
  // Reported before the checks, so taps on an empty or barred slot are noted too.
  PlayerDeeds::TappedUse(item());
  return item() && (!goesByReference() || (item()->itemCollection && item()->itemCollection->canUseItemsFromReference));
}

void ItemCollectionSlot::TriggerUse() {
  if (!mayBeUsed()) return;
  WindowBesideBag* taker = WindowBesideBag::Deciding(&WindowBesideBag::Turns::tap);
  if (!taker) return UseItem();
  if (taker->SendTapped(*item())) {
    finishUse();
  } else if (item() && isChosen() && !useKitOrGift()) {
    TapSounds::refuse();
  }
}

void ItemCollectionSlot::ChooseUse() {
  if (mayBeUsed()) UseItem();
}

// A double click means one use. Whoever clicks on and on eats on, but doesn't change his clothes back.
void ItemCollectionSlot::UseItem() {
  const double now = time().realNow();
  const bool isMeant = now - usedAt_ >= Pointers::kSecondsOfFastTap;
  // A click that comes too soon restarts the pause for equipment but not for other things. If the
  // pause were 0.3 s, clicks at 0, 0.2 and 0.4 would use food at 0 and 0.4, but clothes only at 0.
  if (isMeant || dynamic_cast<EquippableInventoryItem*>(item())) usedAt_ = now;
  if (!isMeant) return;
  if (!WindowBesideBag::AllLetUse(*item()) || useKitOrGift()) return;
  if (WindowBesideBag* window = WindowBesideBag::Deciding(&WindowBesideBag::Turns::useButton)) {
    window->UseChosen(*item());
  } else {
    item()->Use();
  }
  finishUse();
}

void ItemCollectionSlot::finishUse() {
  // The use may have emptied the slot, hence the second look at item().
  if (goesByReference() && item()) itemCollection()->NotifyReferenceUsed(item(), item()->ID(), index(), 1);
  Repaint();
  PlayerDeeds::UsedItem();
}

bool ItemCollectionSlot::useKitOrGift() {
  // Asked here as well, since TriggerUse comes here without having asked the windows.
  if (!WindowBesideBag::AllLetUse(*item())) return false;
  if (item()->isRepairKit()) {
    // True even without the repair window, so that a kit is never used like an ordinary item.
    if (!RepairKitUI::Instance) return true;
    RepairKitUI::Instance->repairItem = item();
    windowOf(*RepairKitUI::Instance)->Show();
    return true;
  }
  auto* gift = dynamic_cast<Framework::Inventory::GiftInventoryItem*>(item());
  if (gift) gift->unwrap();
  return gift;
}

// The order matters: a whole merge comes first, then filling up the target, and only then a change
// of places. Nothing happens for a slot onto itself or a target that accepts no items.
bool ItemCollectionSlot::SwapOrMergeSlot(Collection* handler1, uint32_t slot1, Collection* handler2, uint32_t slot2,
                                         bool repaint) {
  if (!handler1 || !handler2 || (handler1 == handler2 && slot1 == slot2) || !handler2->canPutItemsInCollection)
    return false;
  if (handler1->CanMergeSlots(slot1, handler2, slot2))
    return handler1->MergeSlots(slot1, handler2, slot2, repaint, true);
  if (CanMergeAddSlots(handler1, slot1, handler2, slot2)) {
    return MergeAddSlots(handler1, slot1, handler2, slot2, repaint, true);
  }
  const Item* moved = handler1->itemAt(slot1);
  // A plain swap would carry off the last piece as well, so the stack is split instead.
  if (moved && WindowBesideBag::AnyKeepsLastOf(*moved))
    return SwapSlots2(handler1, slot1, handler2, slot2, repaint, true);
  return handler1->SwapSlots(slot1, handler2, slot2, repaint, true);
}

// The last piece of fuel stays where it is.
bool ItemCollectionSlot::CanMergeAddSlots(Collection* collection1, uint32_t slot1, Collection* collection2,
                                          uint32_t slot2) const {
  const Item* source = collection1->itemAt(slot1);
  return source && collection1->CanMergeAddSlots(slot1, collection2, slot2, WindowBesideBag::AnyKeepsLastOf(*source));
}

bool ItemCollectionSlot::MergeAddSlots(Collection* collection1, uint32_t slot1, Collection* collection2, uint32_t slot2,
                                       bool repaint, bool fireEvents) {
  if (!CanMergeAddSlots(collection1, slot1, collection2, slot2)) return false;
  collection1->fillUp(slot1, *collection2, slot2, repaint, fireEvents);
  return true;
}

// Moves all but one piece into an empty slot: of 5, 4 go and 1 stays. A single piece or an
// occupied target gives false.
bool ItemCollectionSlot::SwapSlots2(Collection* collection1, uint32_t slot1, Collection* collection2, uint32_t slot2,
                                    bool repaint, bool fireEvents) {
  Item* source = collection1->itemAt(slot1);
  if (!source || !WindowBesideBag::AnyKeepsLastOf(*source)) return false;
  if (source->currentStackSize < 2 || collection2->itemAt(slot2)) return false;

  Item& moved = source->CreateCopy();
  moved.currentStackSize = source->currentStackSize - 1;
  // The source is reduced only after the target has accepted the copy; on refusal the copy is
  // destroyed and the source keeps its full count.
  if (!collection2->SetItem(slot2, &moved)) {
    destroy(&moved.object());
    return false;
  }
  source->currentStackSize = 1;
  // Told last, when both stacks already have their new amounts.
  collection1->tellOfMove(slot1, *collection2, slot2, moved, moved.currentStackSize, repaint, fireEvents);
  return true;
}

}  // namespace Corvane::Inventory
