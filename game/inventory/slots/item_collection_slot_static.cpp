/*
 * Shows items that are only to be looked at. Drags go on to the scroll view around, and a tap can
 * open the info box but neither uses nor splits anything. Both Repaint methods call the one of
 * their base first and then add their own marks, borrowing rarity and wear from
 * ItemCollectionSlot.
 */
#include "game/inventory/slots/item_collection_slot_static.h"

#include "engine/widgets/controls/scroll_view.h"
#include "game/inventory/windows/info_box.h"

REGISTER(Framework::Inventory::ItemCollectionSlotUIStatic)
REGISTER(Corvane::Inventory::ItemCollectionSlotStatic)

namespace Framework::Inventory {

using Corvane::Inventory::InfoBox;

void ItemCollectionSlotUIStatic::onStart() {
  ItemCollectionSlotUI::onStart();
  // The base looks only at the object two steps up; here the search goes on above the parent.
  if (!scrollRect && object().parent()) scrollRect = object().parent()->findAbove<ScrollView>();
}

void ItemCollectionSlotUIStatic::onDragStart(PointerEvent& event) {
  passDragTo(scrollRect, &PointerListener::onDragStart, event);
}

void ItemCollectionSlotUIStatic::onDrag(PointerEvent& event) {
  passDragTo(scrollRect, &PointerListener::onDrag, event);
}

void ItemCollectionSlotUIStatic::onDragEnd(PointerEvent& event) {
  passDragTo(scrollRect, &PointerListener::onDragEnd, event);
}

bool ItemCollectionSlotUIStatic::CheckMobileInput(MobileUIActions tap, EventType eventUsed,
                                                  const PointerEvent& eventData) {
  // The keys that split a stack elsewhere ask for information here. The tap counts as used even
  // when there is no box to show it.
  if (!InventorySettingsManager::database().unstackKeys.AllPressed(tap, eventUsed, &eventData)) return false;
  if (InfoBox::Instance && currentlyHoveringSlot) InfoBox::Instance->HandleInfoBox2(currentlyHoveringSlot->item());
  return true;
}

void ItemCollectionSlotUIStatic::Repaint() {
  ItemCollectionSlotUI::Repaint();
  SetActive(amountBg, item() && item()->currentStackSize != 1);
  ItemCollectionSlot::ShowRarity(item(), tierImg, tierText, tierIcon);
  SetActive(questIcon, item() && item()->isUniqueQuestItem);
}

}  // namespace Framework::Inventory

namespace Corvane::Inventory {

void ItemCollectionSlotStatic::Repaint() {
  ItemCollectionSlotUIStatic::Repaint();
  if (!item()) {
    // The bars need an item to be painted from, so an empty slot hides them and stops here.
    SetActive(sliderDurability, false);
    SetActive(sliderRepair, false);
    return;
  }
  // In a repair kit every single piece counts.
  if (item()->itemCollection && item()->itemCollection->object().name() == "RepairKitContainer" && amountText) {
    // The base has just hidden the amount of a single piece; this brings the 1 back.
    amountText->setText(std::to_string(item()->currentStackSize));
    SetActive(amountText, true);
  }
  ItemCollectionSlot::ShowStrength(item(), sliderDurability, hideSliderWhenFull);
  ItemCollectionSlot::ShowRepairs(item(), sliderRepair, hideSliderWhenFull);
}

}  // namespace Corvane::Inventory
