#include "game/inventory/slots/dragging_border.h"

#include "game/inventory/collections/player_collections.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/slots/item_collection_slot.h"

REGISTER(Corvane::Inventory::DraggingBorder)

namespace Corvane::Inventory {

using Framework::Inventory::EquippableInventoryItem;
using Framework::Inventory::EquippableSlot;
using Framework::Inventory::SkillbarUI;
using Framework::Inventory::UI::InventoryUIDragUtility;

void DraggingBorder::onStart() {
  RemoveBorderValues();
  slot = object().find<Slot>();
  equippableSlot = object().find<EquippableSlot>();
  InventoryUIDragUtility::OnStartDragging().add(this, &DraggingBorder::OnStartDragging);
  InventoryUIDragUtility::OnEndDragging().add(this, &DraggingBorder::OnEndDragging);
}

void DraggingBorder::OnStartDragging(const Model& model, Slot* dragging, const PointerEvent&) {
  if (dragging && dragging->item() && slot && IsPlaceFor(*dragging->item(), model)) SetBorderValues();
}

bool DraggingBorder::IsPlaceFor(Item& item, const Model& model) const {
  const auto* equippable = dynamic_cast<const EquippableInventoryItem*>(&item);
  if (equippableSlot) return equippable && equippableSlot->Takes(equippable->equipmentType);
  auto* collection = slot->itemCollection();
  if (!collection || !collection->VerifyFilters(item)) return false;

  // Clothes could lie in a pocket too, but that is not where they belong.
  const bool isWeapon = equippable && equippable->equipmentType &&
                        equippable->equipmentType->equipmentName == Framework::Inventory::EquipmentName::Weapon;
  if (equippable && !isWeapon && dynamic_cast<const SkillbarUI*>(collection)) return false;
  Model there = model;
  there.endItemCollection = collection;
  there.endIndex = static_cast<int>(slot->index());
  return ItemCollectionSlot::SuitsMedicinePocket(there, &item, slot->item());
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
