// What the survivor wears, and what he has at hand.

#include <algorithm>

#include "game/inventory/collections/player_collections.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/survivor/player_manager.h"

namespace Framework::Inventory {

namespace {

template <class Wanted>
InventoryItemBase* wornWhere(Wanted wanted) {
  for (CharacterUI* character : InventoryManager::GetEquipToCollections()) {
    for (const auto& slot : character->equippableSlots()) {
      if (slot && slot->IsInUse() && slot->item() && wanted(*slot)) return slot->item();
    }
  }
  return nullptr;
}

SkillbarUI* skillbar() {
  const InventoryPlayer* player = PlayerManager::inventoryPlayer();
  return player ? player->skillbarCollection.get() : nullptr;
}

}  // namespace

InventoryItemBase* InventoryManager::GetCurrentEquippableItem(EquipmentName equipment, int index) {
  if (equipment == EquipmentName::Skillbar) return GetCurrentSkillbarItem(index);
  return wornWhere([&](const EquippableSlot& slot) { return slot.IsFor(equipment); });
}

InventoryItemBase* InventoryManager::GetCurrentEquippableItem(std::string_view equipmentName, int index) {
  if (equipmentName == "Skillbar") return GetCurrentSkillbarItem(index);
  return wornWhere([&](const EquippableSlot& slot) {
    return std::any_of(slot.equipmentTypes.begin(), slot.equipmentTypes.end(),
                       [&](const auto& type) { return type && type->name == equipmentName; });
  });
}

InventoryItemBase* InventoryManager::GetCurrentSkillbarItem(int index) {
  return index >= 0 && skillbar() ? skillbar()->itemAt(static_cast<uint32_t>(index)) : nullptr;
}

InventoryManager::Items InventoryManager::GetAllSkillbarItems() {
  return skillbar() ? skillbar()->AllItems() : Items();
}

InventoryManager::Items InventoryManager::GetAllCurrentEquippableItemsInventory() {
  Items all;
  for (CharacterUI* character : GetEquipToCollections()) {
    for (const auto& slot : character->equippableSlots()) {
      if (slot && slot->IsInUse() && slot->item()) all.emplace_back(slot->item());
    }
  }
  const Items pockets = GetAllSkillbarItems();
  all.insert(all.end(), pockets.begin(), pockets.end());
  return all;
}

void InventoryManager::RemoveAllCurrentEquippableItems(bool doNotDeleteQuestItems) {
  for (const auto& item : GetAllCurrentEquippableItemsInventory()) {
    if (item && !(doNotDeleteQuestItems && item->isUniqueQuestItem)) discard(*item->itemCollection, item->index);
  }
}

void InventoryManager::SetCurrentEquippableItem(InventoryItemBase* item) {
  if (item && FindItemInventory(item->ID())) item->Use();
}

void InventoryManager::SetCurrentSkillbarItem(InventoryItemBase* item) {
  if (item && FindItemInventory(item->ID()) && skillbar()) skillbar()->AddItemAndRemove(item);
}

void InventoryManager::SetCurrentSkillbarItem(InventoryItemBase* item, uint32_t slot) {
  if (!item || !item->itemCollection || !skillbar()) return;
  item->itemCollection->SwapOrMerge(item->index, skillbar(), slot);
}

void InventoryManager::SetCurrentSkillbarItem(ItemName item, uint32_t slot, uint32_t amount) {
  if (!skillbar()) return;
  for (const auto& held : FindAll(static_cast<uint32_t>(item), false)) {
    const uint32_t part = std::min(amount, held->currentStackSize);
    if (part && held->itemCollection->UnstackSlot(held->index, skillbar(), slot, part)) amount -= part;
  }
}

void InventoryManager::EquipItemVisually() {
  const InventoryPlayer* player = PlayerManager::inventoryPlayer();
  if (!player || !player->equipmentHandler) return;
  for (const auto& item : GetAllCurrentEquippableItemsInventory()) {
    auto* worn = dynamic_cast<EquippableInventoryItem*>(item.get());
    if (worn && worn->isEquipped() && !worn->IsBroken()) player->equipmentHandler->EquipItemVisually(*worn);
  }
}

}  // namespace Framework::Inventory
