/*
 * Ends the drag of an item and judges what may enter the medicine pocket. onDragEnd takes the
 * finished UIDragModel from InventoryUIDragUtility, finds the slot under the finger and puts both
 * ends into a SlotDrag. The window is asked by AllowsDrag before CarryOutDrag, and the framework
 * moves the item only if the window did not. Both stacks are read before and after, and their
 * difference chooses the sound. The pocket methods only look at the two ends and change nothing.
 */
#include "engine/localisation/localisation.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/player_deeds.h"
#include "game/inventory/slots/slot_drag.h"
#include "game/inventory/slots/window_beside_bag.h"
#include "game/ui/helpers/tap_sounds.h"

// Where a drag ends: the open window refuses it, carries it out in its own way, or leaves it to the slots.

namespace Corvane::Inventory {

using Framework::Inventory::EventType;
using Framework::Inventory::InventorySettingsManager;
using Framework::Inventory::UI::InventoryUIDragUtility;
using Framework::Inventory::UI::InventoryUIUtility;
using Framework::Inventory::UI::UIDragModel;

namespace {

bool isBag(const InventoryItemBase* item) {
  const auto* worn = dynamic_cast<const EquippableInventoryItem*>(item);
  return worn && worn->extendBySlots > 0;
}

// What lies at an end of the way, and how much of it.
std::pair<const InventoryItemBase*, uint32_t> stackAt(const ItemCollectionBase& collection, uint32_t slot) {
  const InventoryItemBase* item = collection.itemAt(slot);
  return {item, item ? item->currentStackSize : 0};
}

// The reason is told where the slots don't show it by themselves.
void refuseDrag(const SlotDrag& drag) {
  // Nothing is said when an item is dropped on its own slot.
  if (drag.item == drag.endItem) return;
  TapSounds::refuse();
  // The pocket goes first: a wrong item for it is told even if both are bags. In the remaining
  // cases the sound alone has to do.
  const char* reason = !drag.suitsMedicinePocket()               ? "Inventory/OnlyMedicine_Label"
                       : isBag(drag.item) && isBag(drag.endItem) ? "Inventory/BagTooSmall_Label"
                                                                 : nullptr;
  if (!reason) return;
  InventoryManager::langDatabase().collectionFull.Show(
      {drag.item->nameLocalize(), drag.item->description(), localisation().textOrTerm(reason)});
}

}  // namespace

bool LiesInBag(const InventoryItemBase& item) {
  return item.itemCollection && item.itemCollection->collectionName == kBagCollection;
}

// Keeps both ends as they are before anything moves. The indices become int because UIDragModel
// uses -1 for no slot.
SlotDrag::SlotDrag(ItemCollectionSlot& startSlot, const ItemCollectionSlotUI& endSlot)
    : startSlot(startSlot),
      endSlot(endSlot),
      model{static_cast<int>(startSlot.index()), startSlot.itemCollection(), static_cast<int>(endSlot.index()),
            endSlot.itemCollection()},
      item(startSlot.item()),
      endItem(endSlot.item()) {}

void ItemCollectionSlot::onDragEnd(PointerEvent& event) {
  // Stands before every return, so that the list around learns of the end even when no item moves.
  passDragTo(scrollRect, &PointerListener::onDragEnd, event);
  WindowBesideBag* window = WindowBesideBag::Deciding(&WindowBesideBag::Turns::drag);
  if (!window || !canDrag()) return frameworkEndDrag(event);

  // Ended before the target is looked at, so a drop beside all slots ends the drag too.
  const UIDragModel* ended = InventoryUIDragUtility::OnEndDrag(event);
  const auto* target = InventoryUIUtility::SlotAt(event.position);
  if (!ended || !ended->startItemCollection || !target || !target->itemCollection()) return;
  // A second finger drags nothing. What the window allows it must not be done with the first one's item.
  if (ended->startItemCollection != itemCollection() || ended->startIndex != static_cast<int>(index())) return;
  SlotDrag drag(*this, *target);
  moveWithinItself(drag.model, event);
  PlayerDeeds::DraggedItem(drag.item, drag.model);
  if (!window->AllowsDrag(drag)) return refuseDrag(drag);
  // The amount counts as well as the item. If 3 pieces of a stack of 10 join a stack of 5, the
  // same items lie at both ends, but 10 and 5 have become 7 and 8.
  const auto start = stackAt(drag.from(), drag.start()), end = stackAt(drag.to(), drag.end());
  const bool isCarriedOut = window->CarryOutDrag(drag);
  if (!isCarriedOut) frameworkEndDrag(event);
  const bool isUnchanged = start == stackAt(drag.from(), drag.start()) && end == stackAt(drag.to(), drag.end());
  if (isCarriedOut && !isUnchanged) TapSounds::accept();
  const bool isAskedHowMany = InventorySettingsManager::database().unstackKeys.AllPressed(&event, EventType::All);
  // An unchanged result is no refusal if both ends were alike from the start, as on the same slot,
  // or if the unstack keys are held and the player may still be choosing an amount.
  if (isUnchanged && start != end && !isAskedHowMany) TapSounds::refuse();
  window->AfterDrag(drag);
}

bool ItemCollectionSlot::IsMedicinePocketInvolved(const Collection& collectionStart, int startIndex,
                                                  const Collection& collectionEnd, int endIndex, const Item* endItem) {
  const bool fromPockets = collectionStart.collectionName == kNameOfPockets,
             toPockets = collectionEnd.collectionName == kNameOfPockets;
  if (toPockets && endIndex == kMedicinePocket) return true;
  // Leaving the pocket for a free slot of the bag is open to anything. With an item at the end a
  // swap would bring that one in, so it has to be judged.
  if (fromPockets && startIndex == kMedicinePocket && endItem) return true;
  return fromPockets && toPockets && startIndex == kMedicinePocket;
}

ItemCollectionSlot::Item* ItemCollectionSlot::ItemGoingIntoMedicinePocket(const Collection& collectionEnd, int endIndex,
                                                                          Item* startItem, Item* endItem) {
  if (collectionEnd.collectionName == kNameOfPockets && endIndex == kMedicinePocket) return startItem;
  // In a swap out of the pocket the item at the end comes back into it. With a free end only the
  // dragged one is left to judge.
  return endItem ? endItem : startItem;
}

bool ItemCollectionSlot::SuitsMedicinePocket(const UIDragModel& drag, Item* startItem, Item* endItem) {
  const Collection& to = *drag.endItemCollection;
  if (!IsMedicinePocketInvolved(*drag.startItemCollection, drag.startIndex, to, drag.endIndex, endItem)) return true;
  // A weapon dragged from the bag onto pocket index 2 is judged itself. If medicine is dragged
  // from there onto that weapon, the weapon is judged again, as it would come back. Both are
  // refused, and so is having no item to judge.
  const Item* going = ItemGoingIntoMedicinePocket(to, drag.endIndex, startItem, endItem);
  return going && going->IsOf(ItemNameCategory::Heal);
}

}  // namespace Corvane::Inventory
