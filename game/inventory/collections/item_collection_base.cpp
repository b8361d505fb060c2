/*
 * Builds the slots of a collection, changes their number, and passes on what happens to its items.
 * Slots come from objects already below the container, from a template, or as plain ones without a
 * widget, and all go through addSlot, which keeps index and position equal. Shrinking is first
 * tried out on a counter, then the items from the lost slots are placed in the rest. The notify
 * methods bring the slots up to date and raise the events that others listen to.
 */
#include "game/inventory/collections/item_collection_base.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "game/inventory/collections/item_collection_add_counter.h"
#include "game/inventory/collections/open_for_all.h"

REGISTER(Framework::Inventory::ItemCollectionBase)

namespace Framework::Inventory {

// A slot that nobody sees.
class ItemCollectionBase::PlainSlot : public Referable, public ICollectionItem {
 public:
  InventoryItemBase* item() const override { return item_; }
  void SetItem(InventoryItemBase* item) override { item_ = item; }
  ItemCollectionBase* itemCollection() const override { return collection_; }
  void SetItemCollection(ItemCollectionBase* collection) override { collection_ = collection; }
  uint32_t index() const override { return index_; }
  void SetIndex(uint32_t index) override { index_ = index; }
  // Without a widget there is no other handling of use, so it goes straight to the item.
  void TriggerUse() override {
    if (item_) item_->Use();
  }

 private:
  Ref<InventoryItemBase> item_;
  Ref<ItemCollectionBase> collection_;
  uint32_t index_ = 0;
};

void ItemCollectionBase::onCreate() {
  if (!container) container = &object();
  // Slots that were made before are kept, not doubled.
  if (_items.empty()) FillUI();
}

void ItemCollectionBase::FillUI() {
  if (manuallyDefineCollection) {
    IndexManuallyDefinedCollection();
  } else {
    // The first filling raises no OnResized.
    AddSlots(initialCollectionSize(), false);
  }
}

void ItemCollectionBase::IndexManuallyDefinedCollection() {
  // Looks at inactive objects too, so slots that are switched off get their index as well.
  for (Component* component : container->findAllBelow<Component>(Inactive::Include)) {
    if (auto* slot = dynamic_cast<ICollectionItem*>(component)) addSlot(slot);
  }
}

void ItemCollectionBase::addSlot(ICollectionItem* widget) {
  if (!widget) {
    // `plainSlots_` owns the plain slot, while `_items` merely refers to it; both must be kept in
    // step when slots go.
    plainSlots_.push_back(std::make_shared<PlainSlot>());
    widget = plainSlots_.back().get();
  }
  // The size before appending is the index of the new slot.
  widget->SetIndex(collectionSize());
  widget->SetItemCollection(this);
  _items.emplace_back(widget);
  widget->Repaint();
}

ICollectionItem* ItemCollectionBase::makeSlotWidget() {
  if (!slotTemplate) return nullptr;
  Object& made = instantiate(*slotTemplate, container);
  made.setName(collectionName + " " + std::to_string(collectionSize() + 1));
  for (Component* component : made.components()) {
    if (auto* slot = dynamic_cast<ICollectionItem*>(component)) return slot;
  }
  // The null makes addSlot fall back to a plain slot, so the collection still gets its full
  // number.
  logError("{} is no slot for the collection {}", slotTemplate->name(), collectionName);
  return nullptr;
}

bool ItemCollectionBase::AddSlots(uint32_t amount, bool fireEvents) {
  const uint32_t before = collectionSize();
  for (uint32_t added = 0; added < amount; ++added) addSlot(makeSlotWidget());
  if (fireEvents && amount) OnResized(before, collectionSize());
  return true;
}

// With 12 slots and 4 to go, the counter starts with the first 8 and must take the items from
// slots 8 to 11 one after another, each finding less room than the one before.
bool ItemCollectionBase::CanRemoveSlots(uint32_t amount) const {
  if (amount > collectionSize()) return false;
  ItemCollectionBaseAddCounter cells(*this, collectionSize() - amount);
  for (uint32_t slot = collectionSize() - amount; slot < collectionSize(); ++slot) {
    const InventoryItemBase* item = itemAt(slot);
    if (item && !cells.take(*item)) return false;
  }
  return true;
}

// Without `force` it refuses before anything is touched; with it the trial is left out.
bool ItemCollectionBase::RemoveSlots(uint32_t amount, bool force, bool fireEvents) {
  if (!force && !CanRemoveSlots(amount)) return false;
  const uint32_t before = collectionSize();
  // The minimum keeps the unsigned subtraction from wrapping: 15 off 10 slots leaves 0.
  const uint32_t left = before - std::min(amount, before);

  Items displaced;
  for (uint32_t slot = left; slot < before; ++slot) {
    // Remembered before the slot is emptied, since the slot is what leads to the item.
    if (InventoryItemBase* item = itemAt(slot)) displaced.emplace_back(item);
    Put(slot, nullptr);
    if (auto* widget = dynamic_cast<Component*>(_items[slot].get())) destroyNow(&widget->object());
    std::erase_if(plainSlots_, [&](const auto& plain) { return plain.get() == _items[slot].get(); });
  }
  // Cut only after the loop, which still reads the widgets by index, and before placing, so that
  // nothing is put back into a lost slot.
  _items.resize(left);

  // What lay in the slots that are gone moves to those that stay.
  const OpenForAll open(*this);
  for (const auto& item : displaced) {
    Items changed;
    if (!Place(*item, changed)) continue;
    for (const auto& stack : changed) Item(stack->index).Repaint();
    // An item that belongs to no collection after it was placed has no slot of its own, so its
    // object is no longer needed.
    if (!item->itemCollection) destroyNow(&item->object());
  }
  if (fireEvents && left != before) OnResized(before, left);
  return true;
}

bool ItemCollectionBase::Resize(uint32_t newSize, bool force) {
  const uint32_t size = collectionSize();
  if (newSize == size) return true;
  // `force` matters only for shrinking: from 6 to 9 adds three slots, from 9 to 6 may be refused.
  return newSize > size ? AddSlots(newSize - size) : RemoveSlots(size - newSize, force);
}

bool ItemCollectionBase::OverrideUseMethod(InventoryItemBase*) {
  return false;
}

std::vector<ItemUsability> ItemCollectionBase::GetExtraItemUsabilities(std::vector<ItemUsability> basic) {
  return basic;
}

void ItemCollectionBase::NotifyItemAdded(const Items& items, uint32_t amount, bool cameFromCollection) {
  OnAddedItem(items, amount, cameFromCollection);
}

void ItemCollectionBase::NotifyItemAdded(InventoryItemBase* item, uint32_t amount, bool cameFromCollection) {
  // Goes through the overload for lists, so that a collection overriding that one hears of single
  // items too.
  NotifyItemAdded(Items{item}, amount, cameFromCollection);
}

void ItemCollectionBase::NotifyItemRemoved(InventoryItemBase* item, uint32_t itemID, uint32_t slot, uint32_t amount) {
  OnRemovedItem(item, itemID, slot, amount);
}

void ItemCollectionBase::NotifyItemUsed(InventoryItemBase* item, uint32_t itemID, uint32_t slot, uint32_t amountUsed) {
  // Settled before any listener runs, and only if the slot still holds this very item, so that
  // another one lying there is not cleared away.
  const bool isUsedUp = item && item->currentStackSize == 0 && itemAt(slot) == item;
  if (isUsedUp) {
    SetItem(slot, nullptr);
    // The amount is 0, because the units are reported by OnUsedItem below.
    NotifyItemRemoved(item, itemID, slot, 0);
  }
  OnUsedItem(item, itemID, slot, amountUsed);
  // The slot may be gone by now, if a listener has shrunk the collection.
  if (amountUsed && slot < collectionSize()) Item(slot).Repaint();
  // Whoever uses it still needs it in this frame.
  if (isUsedUp) destroy(&item->object());
}

void ItemCollectionBase::NotifyItemDropped(InventoryItemBase* item, uint32_t itemID, uint32_t amount,
                                           Object* droppedObj) {
  // Read at the start, as listeners and the emptying of the slot may change the item's index.
  const uint32_t slot = item->index;
  // A collection of references only reports; the item lies in another one, which has to remove it.
  if (useReferences) return OnRemovedReference(item, slot);
  OnDroppedItem(item, slot, droppedObj);
  // Listeners of OnDroppedItem hear of it while the item is still in its slot. If one of them has
  // taken it out, there is nothing left to clear or report.
  if (itemAt(slot) != item) return;
  SetItem(slot, nullptr);
  Item(slot).Repaint();
  NotifyItemRemoved(item, itemID, slot, amount);
}

void ItemCollectionBase::NotifyReferenceUsed(InventoryItemBase* actualItem, uint32_t itemID, uint32_t referenceSlot,
                                             uint32_t amountUsed) {
  OnUsedReference(actualItem, itemID, referenceSlot, amountUsed);
}

}  // namespace Framework::Inventory
