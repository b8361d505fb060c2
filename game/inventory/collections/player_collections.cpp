/*
 * The survivor's own collections: what he carries, his pockets, his bank and what he wears. Each
 * one runs the base set-up first and then makes itself known to the inventory manager, to the
 * player or to both, so that other code can reach it. Moves out of the inventory go through
 * SwapOrMerge, which treats slots that want a certain thing apart from plain ones. Equipment goes
 * through EquipItem and CanSetItem, and a change in a worn slot ends in slotChanged, which tells
 * the items and later fits the inventory to the worn bag.
 */
#include "game/inventory/collections/player_collections.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/inventory/survivor/player_manager.h"

REGISTER(Framework::Inventory::InventoryUI)
REGISTER(Framework::Inventory::SkillbarUI)
REGISTER(Framework::Inventory::BankUI)
REGISTER(Framework::Inventory::CharacterUI)
REGISTER(Framework::Inventory::EquippableSlot)

namespace Framework::Inventory {

InventoryUI::InventoryUI() {
  collectionName = "Inventory";
  _initialCollectionSize = kOwnSlots;
  canUseFromCollection = canDropFromCollection = fillsUpStacks = true;
}

void InventoryUI::onCreate() {
  ItemCollectionBase::onCreate();
  InventoryManager::AddInventoryCollection(*this);
  // Without a player the collection still works and is still registered with the manager; it is
  // merely missing from his list.
  if (InventoryPlayer* player = PlayerManager::inventoryPlayer()) player->inventoryCollections.emplace_back(this);
}

uint32_t InventoryUI::SlotsWithBag() {
  // Only the first bag slot counts. With no bag there, or something that is not equippable, the
  // ten own slots remain; a bag with extendBySlots of 6 makes 16.
  const auto* bag =
      dynamic_cast<EquippableInventoryItem*>(InventoryManager::GetCurrentEquippableItem(EquipmentName::Bag, 0));
  return kOwnSlots + (bag ? bag->extendBySlots : 0);
}

void InventoryUI::onDestroy() {
  InventoryManager::RemoveInventoryCollection(*this);
}

bool InventoryUI::CanMergeAddTradeSlots(uint32_t slot1, ItemCollectionBase* collection2, uint32_t slot2) const {
  const InventoryItemBase* moved = itemAt(slot1);
  if (!moved || !collection2 || !collection2->canPutItemsInCollection) return false;
  // WantedIn may give no value, when the slot is not one that wants things, or zero, when it wants
  // no more of this one. Both mean no here.
  return WindowBesideBag::WantedIn(*collection2, slot2, *moved).value_or(0) > 0;
}

bool InventoryUI::MergeAddTradeSlots(uint32_t slot1, ItemCollectionBase* collection2, uint32_t slot2, bool repaint) {
  if (!CanMergeAddTradeSlots(slot1, collection2, slot2)) return false;
  const InventoryItemBase& moved = *itemAt(slot1);
  // Neither the room in the slot nor the stack may be exceeded: with room for 3 and a stack of 5,
  // 3 are moved, and with room for 8 the whole stack of 5.
  const uint32_t amount = std::min(collection2->RoomAt(slot2, moved), moved.currentStackSize);
  return UnstackSlot(slot1, collection2, slot2, amount, repaint);
}

bool InventoryUI::SwapOrMerge(uint32_t slot1, ItemCollectionBase* handler2, uint32_t slot2, bool repaint) {
  if (!handler2 || (handler2 == this && slot1 == slot2) || !handler2->canPutItemsInCollection) return false;
  // What counts here is whether WantedIn has a value, not how large it is. A slot that wants zero
  // still ends in MergeAddTradeSlots and is refused there, so it does not fall through to an
  // ordinary swap.
  if (itemAt(slot1) && WindowBesideBag::WantedIn(*handler2, slot2, *itemAt(slot1))) {
    return MergeAddTradeSlots(slot1, handler2, slot2, repaint);
  }
  return ItemCollectionBase::SwapOrMerge(slot1, handler2, slot2, repaint);
}

SkillbarUI::SkillbarUI() {
  collectionName = "Skillbar";
  _initialCollectionSize = kPockets;
  canUseFromCollection = true;
}

bool SkillbarUI::CanSetItem(uint32_t slot, const InventoryItemBase* item) const {
  // Only the medicine pocket looks at the category. A null item passes, because emptying a pocket
  // is also a set; the base rules still apply to each slot.
  const bool suits = slot != Corvane::Inventory::kMedicinePocket || !item || item->IsOf(ItemNameCategory::Heal);
  return suits && ItemCollectionBase::CanSetItem(slot, item);
}

void SkillbarUI::onCreate() {
  ItemCollectionBase::onCreate();
  if (InventoryPlayer* player = PlayerManager::inventoryPlayer()) player->skillbarCollection = this;
}

void BankUI::onCreate() {
  ItemCollectionBase::onCreate();
  InventoryManager::AddBankCollection(*this);
}

void BankUI::onDestroy() {
  InventoryManager::RemoveBankCollection(*this);
}

// No initial size is given: the slots come from the EquippableSlot components that
// IndexManuallyDefinedCollection finds.
CharacterUI::CharacterUI() : WindowBesideBag(*this, {.drag = 30, .useButton = 20}) {
  collectionName = "Character";
  manuallyDefineCollection = true;
  canUseFromCollection = true;
  canStackItemsInCollection = false;
}

void CharacterUI::onCreate() {
  ItemCollectionBase::onCreate();
  InventoryManager::AddEquipCollection(*this);
  if (InventoryPlayer* player = PlayerManager::inventoryPlayer()) player->characterUI = this;
}

void CharacterUI::onDestroy() {
  InventoryManager::RemoveEquipCollection(*this);
}

// A slot without a widget is a plain one: the survivor wears things whether anybody looks or not.
void CharacterUI::IndexManuallyDefinedCollection() {
  equippableSlots_.clear();
  // Inactive slots are taken in too, so a closed window does not change how many slots there are
  // or which index each one has.
  for (EquippableSlot* slot : container->findAllBelow<EquippableSlot>(Inactive::Include)) {
    ICollectionItem* widget = nullptr;
    for (Component* component : slot->object().components()) {
      if (!widget) widget = dynamic_cast<ICollectionItem*>(component);
    }
    slot->_characterCollection = this;
    // The index is read before addSlot is called, so the first slot gets the size as it was.
    // slotAt uses the same index for equippableSlots_, so both lists must run in step, which needs
    // a collection without slots when the loop starts.
    slot->_index = collectionSize();
    equippableSlots_.emplace_back(slot);
    addSlot(widget);
  }
}

EquippableSlot* CharacterUI::slotAt(uint32_t index) const {
  return index < equippableSlots_.size() ? equippableSlots_[index].get() : nullptr;
}

// Blocking works both ways: if one type names the other in blockTypes, the two can't be worn
// together, even if the other does not name it back. The slot itself is left out, since what lies
// there would make way for the new item.
bool CharacterUI::isBlocked(uint32_t slot, const EquipmentType& type) const {
  const auto blocks = [](const EquipmentType& one, const EquipmentType& other) {
    return std::count(one.blockTypes.begin(), one.blockTypes.end(), other.name) > 0;
  };
  for (uint32_t other = 0; other < collectionSize(); ++other) {
    const auto* worn = dynamic_cast<const EquippableInventoryItem*>(itemAt(other));
    if (other == slot || !worn || !worn->equipmentType) continue;
    if (blocks(type, *worn->equipmentType) || blocks(*worn->equipmentType, type)) return true;
  }
  return false;
}

bool CharacterUI::CanSetItem(uint32_t slot, const InventoryItemBase* item) const {
  if (!ItemCollectionBase::CanSetItem(slot, item)) return false;
  if (!item) return true;
  const auto* equippable = dynamic_cast<const EquippableInventoryItem*>(item);
  const EquippableSlot* place = slotAt(slot);
  // The order matters: Takes refuses a missing type, so isBlocked is reached only when there is a
  // type to dereference.
  return equippable && place && place->Takes(equippable->equipmentType) && !isBlocked(slot, *equippable->equipmentType);
}

// The old item hears that it is taken off before the new one hears that it is put on. FitInventory
// is queued once, however many slots change before it runs.
void CharacterUI::slotChanged(uint32_t slot, InventoryItemBase* before, InventoryItemBase* now) {
  if (auto* off = dynamic_cast<EquippableInventoryItem*>(before))
    off->NotifyItemUnEquipped(*this, off->currentStackSize);
  if (auto* on = dynamic_cast<EquippableInventoryItem*>(now))
    on->NotifyItemEquipped(*slotAt(slot), on->currentStackSize);
  // Not now: whoever moves things between slots counts on them.
  if (!awaitsCall(&CharacterUI::FitInventory)) callLater(this, &CharacterUI::FitInventory, 0);
}

// While things lie in the slots of a bag that is gone, and find no other place, the slots stay.
void CharacterUI::FitInventory() {
  // SlotsWithBag is asked when the delayed call runs, so it sees the bag worn after the whole
  // move. Loot collections of other kinds keep their size.
  for (ItemCollectionBase* collection : InventoryManager::GetLootToCollections()) {
    if (dynamic_cast<InventoryUI*>(collection)) collection->Resize(InventoryUI::SlotsWithBag());
  }
}

// An item that lies in a collection is swapped, so the worn one goes back to where it came from.
// An item without a collection has no such place, and therefore needs an empty slot.
bool CharacterUI::EquipItem(EquippableSlot& slot, EquippableInventoryItem& item) {
  if (item.equippedToCollection == this && item.index == slot.index()) return true;
  if (item.itemCollection) return item.itemCollection->SwapSlots(item.index, this, slot.index());
  if (itemAt(slot.index())) return false;
  EquippableInventoryItem* worn = &item;
  // A template from the database must not be worn itself, so a copy is put on instead.
  if (!item.IsInstanceObject()) worn = static_cast<EquippableInventoryItem*>(&item.CreateCopy());
  if (SetItem(slot.index(), worn, true)) {
    NotifyItemAdded(worn, worn->currentStackSize, false);
    return true;
  }
  // Only the copy made above is destroyed after a refusal; an item that the caller handed over
  // stays his.
  if (worn != &item) destroyNow(&worn->object());
  return false;
}

bool CharacterUI::UnEquipItem(EquippableInventoryItem& item, bool addToInventory) {
  if (item.equippedToCollection != this || !item.CanUnEquip(addToInventory)) return false;
  // With addToInventory the item moves to a loot collection, which can fail for lack of room;
  // otherwise it only leaves its slot and is not destroyed here.
  return addToInventory ? InventoryManager::AddItemAndRemove(&item) : RemoveItem(&item);
}

ICollectionItem* EquippableSlot::slot() const {
  return _characterCollection ? &_characterCollection->Item(_index) : nullptr;
}

InventoryItemBase* EquippableSlot::item() const {
  return _characterCollection ? _characterCollection->itemAt(_index) : nullptr;
}

// Types are compared by identity, so two types of the same name are still different. IsFor goes by
// the equipment name instead and skips empty entries.
bool EquippableSlot::Takes(const EquipmentType* type) const {
  return type &&
         std::any_of(equipmentTypes.begin(), equipmentTypes.end(), [&](const auto& taken) { return taken == type; });
}

bool EquippableSlot::IsFor(EquipmentName name) const {
  return std::any_of(equipmentTypes.begin(), equipmentTypes.end(),
                     [&](const auto& type) { return type && type->equipmentName == name; });
}

}  // namespace Framework::Inventory
