/*
 * Switches a slot's border on when a drag starts that could end in this slot, and off again when
 * any drag ends. The component listens to the shared drag events, and each one judges for itself,
 * from the dragged item and the model's start position, whether its slot is a fitting target.
 */
#include "game/inventory/slots/dragging_border.h"

#include "game/inventory/collections/player_collections.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/inventory/slots/slot_drag.h"
#include "game/inventory/slots/window_beside_bag.h"

REGISTER(Corvane::Inventory::DraggingBorder)

namespace Corvane::Inventory {

using Framework::Inventory::UI::InventoryUIDragUtility;

void DraggingBorder::onStart() {
  RemoveBorderValues();
  slot = object().find<Slot>();
  equippableSlot = object().find<EquippableSlot>();
  InventoryUIDragUtility::OnStartDragging().add(this, &DraggingBorder::OnStartDragging);
  InventoryUIDragUtility::OnEndDragging().add(this, &DraggingBorder::OnEndDragging);
}

void DraggingBorder::OnStartDragging(const Model& model, Slot* dragging, const PointerEvent&) {
  if (dragging && dragging->item() && slot && isRunning() && isPlaceFor(*dragging->item(), model)) SetBorderValues();
}

bool DraggingBorder::isPlaceFor(Item& item, const Model& model) const {
  auto* collection = slot->itemCollection();
  auto* start =
      dynamic_cast<ItemCollectionSlot*>(&model.startItemCollection->Item(static_cast<uint32_t>(model.startIndex)));
  // A move within one collection never lights a border.
  if (!collection || !start || collection == model.startItemCollection) return false;
  const auto* equippable = dynamic_cast<const EquippableInventoryItem*>(&item);
  // For an equipment slot the equipment type alone decides; the stack, filter and window checks
  // below are not reached.
  if (equippableSlot) return equippable && equippableSlot->Takes(equippable->equipmentType);

  // An empty slot asks its collection. An occupied pocket counts as room whatever lies in it,
  // while any other occupied slot needs the same item and a stack below its maximum: 3 of 10
  // passes, 10 of 10 does not.
  const bool isPocket = dynamic_cast<const SkillbarUI*>(collection);
  const Item* there = slot->item();
  const bool hasRoom = there ? isPocket || (there->ID() == item.ID() && there->currentStackSize < there->maxStackSize)
                             : collection->CanSetItem(slot->index(), &item);
  if (!hasRoom || !collection->canPutItemsInCollection || !collection->VerifyFilters(item)) return false;

  // Clothes could lie in a pocket too, but that is not where they belong.
  const bool isWeapon =
      equippable && equippable->equipmentType && equippable->equipmentType->equipmentName == EquipmentName::Weapon;
  if (equippable && !isWeapon && isPocket) return false;
  const SlotDrag drag(*start, *slot);
  // Only a window that has a say in drags can refuse here; without one the medicine pocket rule is
  // the last word.
  const WindowBesideBag* window = WindowBesideBag::Deciding(&WindowBesideBag::Turns::drag);
  return drag.suitsMedicinePocket() && (!window || window->AllowsDrag(drag));
}

void DraggingBorder::OnEndDragging(const Model&, Slot*, const PointerEvent&) {
  RemoveBorderValues();
}

void DraggingBorder::SetBorderValues() {
  if (border) border->setEnabled(true);
}

void DraggingBorder::RemoveBorderValues() {
  if (border) border->setEnabled(false);
}

}  // namespace Corvane::Inventory
