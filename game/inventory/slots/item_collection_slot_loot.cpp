/*
 * Lets a tap take what lies in a slot. onRelease tells a tap from a drag, and PickUpFrom hands the
 * item over, clears the slot if need be and moves the selection to a neighbour. The next Repaint
 * hides the emptied slot while hideWhenEmpty is set.
 */
#include "game/inventory/slots/item_collection_slot_loot.h"

REGISTER(Corvane::Inventory::ItemCollectionSlotLoot)

namespace Corvane::Inventory {

namespace {

// Of the buttons beside this one in its list: the next one, or the one before.
Button* neighbourOf(const Object& slot) {
  if (!slot.parent()) return nullptr;
  const auto& siblings = slot.parent()->children();
  const int place = slot.siblingIndex(), count = static_cast<int>(siblings.size());
  // The next place is tried first; at the end of the list only the one before is left.
  for (int next : {place + 1, place - 1}) {
    if (next < 0 || next >= count) continue;
    if (auto* button = siblings[static_cast<size_t>(next)]->findBelow<Button>()) return button;
  }
  return nullptr;
}

}  // namespace

bool PickUpFrom(ItemCollectionSlotUI& slot) {
  const Ref<InventoryItemBase> item = slot.item();
  const Ref<ItemCollectionBase> collection = slot.itemCollection();
  if (!item || !collection) return false;
  Button* const neighbour = neighbourOf(slot.object());
  // Noted before the pickup, as the item may have another amount or place afterwards, and the
  // notice must name what lay here.
  const uint32_t id = item->ID(), amount = item->currentStackSize;
  if (!item->PickupItem()) return false;
  // Whoever picks it up may have emptied the slot already.
  if (slot.item() && slot.item() == item) {
    collection->SetItem(slot.index(), nullptr);
    collection->NotifyItemRemoved(item, id, slot.index(), amount);
  }
  if (neighbour) pointers().select(&neighbour->object());
  slot.Repaint();
  return true;
}

void ItemCollectionSlotLoot::PickupItem() {
  PickUpFrom(*this);
}

void ItemCollectionSlotLoot::onRelease(PointerEvent& event) {
  // Dragging the list or letting go outside the slot takes nothing.
  const bool isTap = pointerDownOnUIElement && !event.dragging && screenSpaceRect().contains(event.position);
  pointerDownOnUIElement = nullptr;
  if (isTap) PickupItem();
}

void ItemCollectionSlotLoot::Repaint() {
  SetActive(&object(), item() || !hideWhenEmpty);
  if (!item()) return;
  ItemCollectionSlot::Repaint();
  if (item()->rarity && itemName) itemName->setColour(item()->rarity->color);
}

}  // namespace Corvane::Inventory
