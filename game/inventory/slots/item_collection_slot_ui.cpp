/*
 * Shows one item of a collection and turns presses on it into use, unstacking, dropping or a
 * context menu. The slots share which one is hovered and which one is pressed: onPointerEnter sets
 * the first, onPress copies it to the second, and onRelease, leaving or disabling clears it. Each
 * press goes through CheckMobileInput first; what it doesn't use falls to the context menu or the
 * mouse keys. The Trigger methods check item and collection themselves and may wait for a dialog,
 * whose answer comes when the slot may already hold something else.
 */
#include "game/inventory/slots/item_collection_slot_ui.h"

#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/widgets/controls/scroll_view.h"
#include "game/core/if_present.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/slots/weapon_marks.h"
#include "game/inventory/windows/inventory_dialogs.h"
#include "game/ui/helpers/tap_sounds.h"

REGISTER(Framework::Inventory::ItemCollectionSlotUIBase)
REGISTER(Framework::Inventory::ItemCollectionSlotUI)

namespace Framework::Inventory {

using UI::InventoryUIDragUtility;

namespace {

// Twenty rounds a second, so a long press is noticed about 0.05 seconds late at most.
constexpr double kSecondsPerUpdate = 0.05;

const InventorySettingsDatabase& settings() {
  return InventorySettingsManager::database();
}

// How many pieces of a stack that slot takes; without a slot, a free one beside the stack.
uint32_t roomForPart(const InventoryItemBase& stack, const ItemCollectionBase* collection, int slot) {
  // A free slot takes a whole stack, so the full stack size stands for no further limit. No free
  // slot gives 0.
  if (!collection || slot == -1) return stack.itemCollection->FindFirstEmptySlot(&stack) >= 0 ? stack.maxStackSize : 0;
  return collection->RoomAt(static_cast<uint32_t>(slot), stack);
}

}  // namespace

void ItemCollectionSlotUIBase::ResetStateForPool() {
  SetItem(nullptr);
  SetItemCollection(nullptr);
  SetIndex(0);
}

void ItemCollectionSlotUI::onCreate() {
  // The sprite from the layout is the picture of the empty slot. It has to be kept before the
  // first Repaint replaces it.
  if (icon) _startIcon = icon->sprite();
  lastDownTime = 0;
}

void ItemCollectionSlotUI::onStart() {
  const Object* above = object().parent() ? object().parent()->parent() : nullptr;
  if (above && !scrollRect) scrollRect = above->find<ScrollView>();
}

void ItemCollectionSlotUI::onEnable() {
  // Without useCustomUpdate nothing here watches for a long press.
  if (useCustomUpdate) start(customUpdates());
}

void ItemCollectionSlotUI::onDisable() {
  // A hidden slot must not stay behind as the hovered or pressed one, nor as the start of a drag.
  if (currentlyHoveringSlot == this) currentlyHoveringSlot = nullptr;
  if (pointerDownOnUIElement == this) pointerDownOnUIElement = nullptr;
  if (InventoryUIDragUtility::isDraggedFrom(*this)) InventoryUIDragUtility::OnEndDrag({});
}

Area ItemCollectionSlotUI::screenSpaceRect() const {
  return needRectangle(object()).worldArea();
}

void ItemCollectionSlotUI::SetActive(Component* widget, bool on) {
  // A null widget is passed over, so callers needn't ask whether their slot has one.
  if (widget) SetActive(&widget->object(), on);
}

void ItemCollectionSlotUI::SetActive(Object* widget, bool on) {
  if (widget && widget->active() != on) widget->setActive(on);
}

void ItemCollectionSlotUI::showAmount() {
  const bool shown = item() && item()->currentStackSize != 1;
  showText(amountText, shown ? std::to_string(item()->currentStackSize) : "");
  SetActive(amountText, shown);
}

void ItemCollectionSlotUI::Repaint() {
  showAmount();
  if (itemName && item()) itemName->setText(item()->nameLocalize());
  SetActive(itemName, item());
  if (icon) icon->setSprite(item() ? item()->icon() : _startIcon);
  SetActive(icon, item() || !disableIconWhenEmpty);
  SetActive(brokenObject, item() && item()->DurabilityPercentage() <= 0);
  RepaintModifications();
}

void ItemCollectionSlotUI::RepaintModifications() {
  const InventoryItemBase* weapon = item();
  // The holder of the marks is made only when the first modified weapon comes, and is then kept
  // for the next ones.
  if (!modificationsParent && weapon && !weapon->WeaponModifications.empty()) {
    if (Object* stored = loadTemplate(kWeaponMarksTemplate)) modificationsParent = &instantiate(*stored, &object());
  }
  if (!modificationsParent) return;
  // Repaint comes again for the same weapon; without clearing, its marks would pile up.
  clearChildren(*modificationsParent);
  if (!weapon) {
    destroy(modificationsParent);
    // Forgotten along with the object, so that the next modified weapon gets a new holder.
    modificationsParent = nullptr;
    return;
  }
  addWeaponMarks(*modificationsParent, weaponMarks(*weapon));
}

void ItemCollectionSlotUI::RepaintCooldown() {
  if (!item() || !item()->isInCooldown()) return cooldownVisualizer.HideAll();
  // A factor of 0.25 in a cooldown of 8 seconds leaves 6 of 8.
  cooldownVisualizer.Repaint((1 - item()->cooldownFactor()) * item()->cooldownTime(), item()->cooldownTime());
}

// In real time: behind some windows the game nearly stands still.
Routine ItemCollectionSlotUI::customUpdates() {
  for (;;) {
    CustomUpdate();
    co_await realSeconds(kSecondsPerUpdate);
  }
}

void ItemCollectionSlotUI::CustomUpdate() {
  RepaintCooldown();
  if (pointerDownOnUIElement == this && !InventoryUIDragUtility::isDraggingItem() && isLongPress()) {
    OnLongTap({}, EventType::All);
  }
}

bool ItemCollectionSlotUI::isLongPress() const {
  // 0 means that no press was noted yet. With a press at 10.0 and a long press time of 0.5, this
  // holds from just after 10.5.
  return lastDownTime > 0 && lastDownTime < time().realNow() - settings().mobileLongPressTime;
}

bool ItemCollectionSlotUI::isDoubleTap() const {
  const double now = time().realNow();
  // With a press at 10.0 and a double tap time of 0.3, it holds at 10.2 but no longer at 10.3. The
  // very moment of the press doesn't count.
  return lastDownTime > 0 && now < lastDownTime + settings().mobileDoubleTapTime && now > lastDownTime;
}

void ItemCollectionSlotUI::onPointerEnter(PointerEvent& event) {
  currentlyHoveringSlot = this;
  event.pass();
}

void ItemCollectionSlotUI::onPointerLeave(PointerEvent& event) {
  // Sliding off the slot gives the press up, so letting go elsewhere does nothing.
  pointerDownOnUIElement = nullptr;
  if (currentlyHoveringSlot == this) currentlyHoveringSlot = nullptr;
  event.pass();
}

bool ItemCollectionSlotUI::asksForContextMenu(EventType phase, const PointerEvent& event) const {
  return settings().useContextMenu && settings().triggerContextMenuKeys.AllPressed(&event, phase) && item();
}

void ItemCollectionSlotUI::onPress(PointerEvent& event) {
  // Without a hovered slot the press belongs to nobody and is dropped.
  pointerDownOnUIElement = currentlyHoveringSlot.get();
  if (!pointerDownOnUIElement || OnTap(event, EventType::OnPointerDown)) return;
  if (isDoubleTap()) {
    OnDoubleTap(event, EventType::OnPointerDown);
  } else if (asksForContextMenu(EventType::OnPointerDown, event)) {
    TriggerContextMenu();
  } else {
    // Only a press that nothing else has used sets the time that isDoubleTap and isLongPress count
    // from.
    lastDownTime = time().realNow();
  }
}

void ItemCollectionSlotUI::onRelease(PointerEvent& event) {
  if (!pointerDownOnUIElement) return;
  // Cleared before the checks below, so that no way out leaves the slot pressed.
  pointerDownOnUIElement = nullptr;
  if (event.dragging || !screenSpaceRect().contains(event.position)) return;
  if (isDoubleTap()) {
    OnDoubleTap(event, EventType::OnPointerUp);
    return;
  }
  if (OnTap(event, EventType::OnPointerUp)) return;
  if (asksForContextMenu(EventType::OnPointerUp, event)) return TriggerContextMenu();
  if (!item() || !itemCollection() || InventoryUIDragUtility::isDraggingItem()) return;
  // A collection by reference shows items that lie elsewhere, so there is no stack of its own to
  // split.
  const bool splits =
      !itemCollection()->useReferences && settings().useUnstackClick && itemCollection()->canUnstackItemsInCollection;
  if (splits && settings().unstackKeys.AllPressed(&event, EventType::OnPointerUp)) {
    TriggerUnstack(itemCollection(), -1);
  } else if (settings().useItemKeys.AllPressed(&event, EventType::OnPointerUp)) {
    TriggerUse();
  }
}

bool ItemCollectionSlotUI::OnTap(const PointerEvent& eventData, EventType eventUsed) {
  return CheckMobileInput(MobileUIActions::SingleTap, eventUsed, eventData);
}

bool ItemCollectionSlotUI::OnDoubleTap(const PointerEvent& eventData, EventType eventUsed) {
  return CheckMobileInput(MobileUIActions::DoubleTap, eventUsed, eventData);
}

bool ItemCollectionSlotUI::OnLongTap(const PointerEvent& eventData, EventType eventUsed) {
  return CheckMobileInput(MobileUIActions::LongTap, eventUsed, eventData);
}

bool ItemCollectionSlotUI::CheckMobileInput(MobileUIActions tap, EventType eventUsed, const PointerEvent& eventData) {
  // The order decides when several actions share a key: unstacking beats use, and use beats the
  // menu. The answer tells the caller whether the tap was used up.
  if (settings().unstackKeys.AllPressed(tap, eventUsed, &eventData)) {
    TriggerUnstack(itemCollection(), -1);
  } else if (settings().useItemKeys.AllPressed(tap, eventUsed, &eventData)) {
    TriggerUse();
  } else if (settings().useContextMenu && settings().triggerContextMenuKeys.AllPressed(tap, eventUsed, &eventData)) {
    TriggerContextMenu();
  } else {
    return false;
  }
  return true;
}

void ItemCollectionSlotUI::Select() {
  pointers().select(&object());
}

void ItemCollectionSlotUI::TriggerUse() {
  if (!item() || !itemCollection()) return;
  const Ref<InventoryItemBase> used = item();
  const bool byReference = itemCollection()->useReferences;
  // The item lies in another collection then, and that one must allow its use from outside.
  if (byReference && !(used->itemCollection && used->itemCollection->canUseItemsFromReference)) return;
  used->Use();
  // Asked for again, as Use may have consumed the item.
  if (byReference && used) itemCollection()->NotifyReferenceUsed(used, used->ID(), index(), 1);
  Repaint();
}

void ItemCollectionSlotUI::TriggerUnstack(ItemCollectionBase* toCollection, int toIndex) {
  if (!item() || !itemCollection() || itemCollection()->useReferences || !itemCollection()->canUnstackItemsInCollection)
    return;
  const uint32_t stack = item()->currentStackSize;
  if (stack < 2) return;
  // At least one piece stays behind. From a stack of 10, room for 20 allows 9 and room for 4
  // allows 4.
  const uint32_t most = std::min(stack - 1, roomForPart(*item(), toCollection, toIndex));
  if (most == 0) {
    // A full target slot ends it quietly. Only when a free slot was looked for does the player
    // hear that there is none.
    if (toIndex != -1) return;
    TapSounds::refuse();
    return InventoryManager::langDatabase().collectionFull.Show(
        {item()->nameLocalize(), item()->description(), localisation().textOrTerm("Inventory/IsFull_Inventories")});
  }
  IntValDialog* dialog = InventoryManager::instance->unstackDialog;
  // Without a dialog half goes, rounded down: 3 of 7, or fewer if there is less room.
  if (!settings().useUnstackDialog || !dialog) return Unstack(toCollection, toIndex, std::min(stack / 2, most));

  const InventoryMessage& message = InventoryManager::langDatabase().unstackDialog;
  const Ref<ItemCollectionBase> target = toCollection;
  const Ref<InventoryItemBase> asked = item();
  dialog->ShowDialog(*itemCollection(), message.title(), message.message(), 1, static_cast<int>(most), *item(),
                     [slot = Ref<ItemCollectionSlotUI>(this), target, toIndex, asked](IntValDialog& answered) {
                       // The answer comes later. It counts only if the slot still exists and shows
                       // the item the player was asked about.
                       if (slot && asked && asked == slot->item())
                         slot->Unstack(target, toIndex, static_cast<uint32_t>(answered.value()));
                     });
}

void ItemCollectionSlotUI::Unstack(ItemCollectionBase* toCollection, int toIndex, uint32_t amount) {
  // Without a target the collection finds a place for the new stack itself; otherwise it goes to
  // that very slot.
  if (toIndex == -1 || !toCollection) {
    itemCollection()->UnstackSlot(index(), amount, true);
  } else {
    itemCollection()->UnstackSlot(index(), toCollection, static_cast<uint32_t>(toIndex), amount, true);
  }
}

void ItemCollectionSlotUI::TriggerDrop(bool) {
  if (!item() || !itemCollection() || !itemCollection()->canDropFromCollection) return;
  // Quest items stay even if they are marked as droppable.
  if (!item()->isDroppable || item()->isUniqueQuestItem) {
    return InventoryManager::langDatabase().itemCannotBeDropped.Show({item()->nameLocalize(), item()->description()});
  }
  if (!settings().showConfirmationDialogWhenDroppingItem) {
    item()->Drop();
    return;
  }
  ConfirmationDialog* dialog = InventoryManager::instance->confirmationDialog;
  if (!dialog) {
    return logError(
        "Trying to drop item with confimration dialog, but dialog is not assigned, please check your settings.");
  }
  const InventoryMessage& message = InventoryManager::langDatabase().confirmationDialogDrop;
  const Ref<InventoryItemBase> asked = item();
  dialog->ShowDialog(*itemCollection(), message.title(), message.message(), *item(), [asked](auto&) {
    // While the question was open, the item may have been used up or taken out of its collection;
    // then nothing is dropped.
    if (asked && asked->itemCollection) asked->Drop();
  });
}

void ItemCollectionSlotUI::TriggerContextMenu() {
  InventoryContextMenu* menu = InventoryManager::instance->contextMenu;
  if (!item() || !itemCollection() || !menu) return;
  // All slots share one menu, so the entries of the last item have to go first.
  menu->ClearMenuOptions();
  // The uses of the item pass through its collection, which has the last word on what the menu
  // offers.
  for (const ItemUsability& usability : itemCollection()->GetExtraItemUsabilities(item()->GetUsabilities())) {
    menu->AddMenuOption(usability.actionName, *item(), usability.useItemCallback);
  }
  menu->Show();
}

}  // namespace Framework::Inventory
