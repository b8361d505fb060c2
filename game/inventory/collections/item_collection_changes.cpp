// How things get into a collection and out of it.

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "game/inventory/collections/item_collection_add_counter.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/currency_inventory_item.h"
#include "game/inventory/windows/lang_database.h"
#include "game/ui/helpers/tap_sounds.h"

namespace Framework::Inventory {

// Switches the object off even when it already hangs in the right place; just the new parent and
// the reset of its position are skipped then. Without an inventory manager the collection's own
// object is the parent.
void ItemCollectionBase::park(InventoryItemBase& item) {
  Object& body = item.object();
  body.setActive(false);
  Object* parent = InventoryManager::instance ? InventoryManager::instance->ObjectsParent(collectionName) : &object();
  if (body.parent() == parent) return;
  body.setParent(parent, Keep::Local);
  body.setLocalPosition({});
}

// Writes the slot without asking any rule, so callers check first or rely on it for putting an
// item back. It keeps slot and item in agreement: the item's itemCollection and index name the
// slot it lies in. It does not empty the slot the item came from.
void ItemCollectionBase::Put(uint32_t slot, InventoryItemBase* item) {
  ICollectionItem& place = Item(slot);
  InventoryItemBase* before = place.item();
  place.SetItem(item);
  place.SetItemCollection(this);
  // A collection of references shows items that lie elsewhere, so their itemCollection and index
  // must stay as they are. Putting the same item back where it already belongs is no change
  // either, and slotChanged stays silent.
  if (useReferences || (before == item && (!item || item->itemCollection == this))) return;
  // What lay here lies nowhere now, unless it has a new place already.
  if (before && before->itemCollection == this && before->index == slot) {
    // An item that was already put into slot 5 has index 5, so emptying its old slot 2 does not
    // come here and the new place survives.
    before->itemCollection = nullptr;
    before->index = 0;
  }
  if (item) {
    item->itemCollection = this;
    item->index = slot;
  }
  slotChanged(slot, before, item);
}

// Nothing is changed when the slot refuses. OnSetItem comes last, when the item already knows its
// new place and its object is parked.
bool ItemCollectionBase::SetItem(uint32_t slot, InventoryItemBase* item) {
  if (!CanSetItem(slot, item)) return false;
  Put(slot, item);
  if (item && !useReferences) park(*item);
  OnSetItem(slot, item);
  return true;
}

bool ItemCollectionBase::SetItem(uint32_t slot, InventoryItemBase* item, bool repaint) {
  const bool set = SetItem(slot, item);
  if (set && repaint) Item(slot).Repaint();
  return set;
}

// The item itself is left out, because it may already lie in this collection and cannot be stacked
// onto itself.
uint32_t ItemCollectionBase::roomInStacks(const InventoryItemBase& item) const {
  uint32_t room = 0;
  for (const auto& slot : _items) {
    const InventoryItemBase* stack = slot->item();
    if (stack && stack != &item && stack->ID() == item.ID()) room += stack->roomLeft();
  }
  return room;
}

// Counts amount down in the caller's variable. With 15 to give and stacks that have room for 4 and
// 20, the first takes 4, the second 11, and amount ends at 0. Whatever finds no room is still in
// amount afterwards.
void ItemCollectionBase::fillStacks(const InventoryItemBase& from, uint32_t& amount, Items& changed) {
  for (const auto& slot : _items) {
    InventoryItemBase* stack = slot->item();
    if (!amount) return;
    if (!stack || stack == &from || stack->ID() != from.ID() || !stack->roomLeft()) continue;
    const uint32_t moved = std::min(stack->roomLeft(), amount);
    stack->currentStackSize += moved;
    amount -= moved;
    changed.emplace_back(stack);
  }
}

// Answers the item that lies there now: a copy when a template was given.
InventoryItemBase* ItemCollectionBase::putIntoFreeSlot(InventoryItemBase& item) {
  InventoryItemBase* lying = &item;
  for (uint32_t slot = 0; slot < collectionSize(); ++slot) {
    if (itemAt(slot) || !CanSetItem(slot, &item)) continue;
    // The copy is made once a slot would accept it, so a full collection costs none, and later
    // slots are tried with the same copy.
    if (!lying->IsInstanceObject()) lying = &item.CreateCopy();
    if (SetItem(slot, lying)) return lying;
  }
  // No slot took the copy, so nobody else holds it. The caller's own item is left alone.
  if (lying != &item) destroyNow(&lying->object());
  return nullptr;
}

// After a true answer the caller must not count on item: it may lie in a slot, but it may also
// have been spread over other stacks and destroyed. The stacks that did receive something are in
// storedItems. Currency takes no slot and leaves storedItems untouched.
bool ItemCollectionBase::AddItem(InventoryItemBase* item, Items* storedItems, bool repaint, bool fireEvents) {
  if (!item) return false;
  if (dynamic_cast<CurrencyInventoryItem*>(item)) return item->PickupItem();
  if (!canPutItemsInCollection) {
    logInfo("Tried to put item in collection, but setting - canPutItemsInCollection is false.");
    return false;
  }
  // Both values are read before Place, which can shrink the stack and sets itemCollection.
  // Listeners would otherwise hear of a smaller amount, or of an item that seems to come from a
  // collection when it does not.
  const uint32_t amount = item->currentStackSize;
  const bool cameFromCollection = item->itemCollection;
  Items changed;
  // Place stands last because it is the one that changes something. When it answers false, no
  // stack has grown and no slot is taken.
  if (!Accepts(*item) || isTooHeavy(*item) || !Place(*item, changed)) {
    tellWhyRefused(*item);
    return false;
  }

  if (storedItems) storedItems->insert(storedItems->end(), changed.begin(), changed.end());
  if (fireEvents) NotifyItemAdded(changed, amount, cameFromCollection);
  for (const auto& stack : changed) {
    // A listener may have moved the stack on in the meantime, and then its index belongs to
    // another collection.
    if (repaint && stack && stack->itemCollection == this) Item(stack->index).Repaint();
  }
  const bool wentIntoOthers = !std::count(changed.begin(), changed.end(), item);
  // The whole amount lies on other stacks, so this instance is left over. A template also misses
  // from the list, since its copy lies there, but it is no instance and is kept.
  if (wentIntoOthers && item->IsInstanceObject()) destroyNow(&item->object());
  return true;
}

// A stack that takes all of it comes first, then a slot of its own, then the room on several stacks. What is more than
// a stack may be fills up others before it lies in a slot.
bool ItemCollectionBase::Place(InventoryItemBase& item, Items& changed) {
  uint32_t amount = item.currentStackSize;
  if (canStackItemsInCollection) {
    for (const auto& slot : _items) {
      InventoryItemBase* stack = slot->item();
      if (!stack || stack == &item || stack->ID() != item.ID() || stack->roomLeft() < amount) continue;
      stack->currentStackSize += amount;
      changed.emplace_back(stack);
      return true;
    }
  }
  const bool isTooBig = canStackItemsInCollection && amount > item.maxStackSize;
  // With a maximum of 10, a stack of 12 and room for 7 and 5 elsewhere, the others take all of it
  // and no slot is used up.
  const bool othersTakeIt = canStackItemsInCollection && roomInStacks(item) >= amount;
  if (!isTooBig || !othersTakeIt) {
    if (InventoryItemBase* lying = putIntoFreeSlot(item)) {
      // Take 25 pieces, a maximum of 10 and room for 6 elsewhere: the 25 go into a slot, then 6
      // move over and 19 stay. The stack's own count is passed by reference, so it shrinks as the
      // others grow. It cannot reach 0, because this branch is closed to stacks that the others
      // could take entirely.
      if (isTooBig) fillStacks(*lying, lying->currentStackSize, changed);
      changed.emplace_back(lying);
      return true;
    }
  }
  if (!othersTakeIt) return false;
  // This is also the way when no slot is free: 8 pieces with room for 5 and 5 become 5 and 3. The
  // local amount is counted down, not the item's own count.
  fillStacks(item, amount, changed);
  return true;
}

bool ItemCollectionBase::isTooHeavy(const InventoryItemBase& item) const {
  // An item that already lies here is part of GetWeight and would count twice. With 45 held and a
  // limit of 50, three pieces of 2 make 51 and are refused, while a sum of exactly 50 passes.
  return restrictByWeight && item.itemCollection != this &&
         GetWeight() + item.weight * static_cast<float>(item.currentStackSize) > restrictMaxWeight;
}

void ItemCollectionBase::tellWhyRefused(const InventoryItemBase& item) const {
  LangDatabase& says = InventoryManager::langDatabase();
  TapSounds::refuse();
  // Weight is the one reason that is told apart. A refusal by a filter or a conditional is shown
  // as a full collection too.
  if (isTooHeavy(item)) {
    says.collectionExceedingMaxWeight.Show({item.nameLocalize(), item.description(), collectionName});
  } else if (collectionName != "CapShopCollection") {
    says.collectionFull.Show({item.nameLocalize(), item.description(),
                              localisation().textOr("Inventory/IsFull_Inventories", "Inventories is full")});
  }
}

// The items are checked together before the first is added, so a list that does not fit leaves the
// collection as it was. The list must not hold null, as the check looks into each item.
bool ItemCollectionBase::AddItems(const Items& items, Items* storedItems, bool repaint, bool fireEvents) {
  if (!CanAddItems(items)) return false;
  bool all = true;
  // AddItem stands left of the &&, so the remaining items are still added after one has failed.
  for (const auto& item : items) all = AddItem(item, storedItems, repaint, fireEvents) && all;
  return all;
}

bool ItemCollectionBase::AddItemAndRemove(InventoryItemBase* item, Items* storedItems, bool repaint) {
  if (!item) return false;
  // Place, amount and ID are noted first, because AddItem may merge the item into other stacks and
  // destroy it.
  const Ref<ItemCollectionBase> from = item->itemCollection;
  const uint32_t slot = item->index;
  const uint32_t amount = item->currentStackSize;
  const uint32_t id = item->ID();
  if (from == this) return true;
  // The old slot is emptied first, so that the item is never seen in two places.
  if (from && !CanAddItem(*item)) {
    tellWhyRefused(*item);
    return false;
  }
  if (!from) return AddItem(item, storedItems, repaint, true);
  from->SetItem(slot, nullptr);
  Items changed;
  // Events are held back here. The item has just lost its itemCollection, so AddItem would
  // announce it as new; the call below says that it came from a collection.
  const bool added = AddItem(item, &changed, repaint, false);
  if (added) {
    if (storedItems) storedItems->insert(storedItems->end(), changed.begin(), changed.end());
    // Currency is picked up without any stack changing, so there may be nothing to announce.
    if (!changed.empty()) NotifyItemAdded(changed, amount, true);
    from->NotifyItemRemoved(item, id, slot, amount);
  } else {
    // Put asks no rules, so the item cannot be refused its old slot and get lost.
    from->Put(slot, item);
  }
  if (repaint && slot < from->collectionSize()) from->Item(slot).Repaint();
  return added;
}

bool ItemCollectionBase::RemoveItemsThenAdd(const Items& itemsToAdd, const Rows& itemsToRemoveFirst) {
  // The exchange is rehearsed on a counter. What is to be removed is given back first, so that the
  // cells it frees count for the new items, and the collection is not touched until both lists
  // have passed.
  ItemCollectionBaseAddCounter cells(*this);
  for (const ItemAmountRow& row : itemsToRemoveFirst) {
    if (!cells.give(row.item->ID(), row.amount)) return false;
  }
  for (const auto& item : itemsToAdd) {
    if (!Accepts(*item) || !cells.take(*item)) return false;
  }
  for (const ItemAmountRow& row : itemsToRemoveFirst) RemoveItem(row.item->ID(), row.amount);
  return AddItems(itemsToAdd);
}

// Answers how much was really removed, which is less than asked when the stacks run out. Removing
// 5 from stacks of 3 and 10 uses up the 3, takes 2 from the other and leaves 8.
uint32_t ItemCollectionBase::RemoveItem(uint32_t itemID, uint32_t amountToRemove) {
  uint32_t left = amountToRemove;
  for (const auto& stack : GetStacksSmallestToLargest(itemID)) {
    if (!left) break;
    if (!stack || itemAt(stack->index) != stack) continue;  // a listener took it
    const uint32_t slot = stack->index;
    if (stack->currentStackSize > left) {
      stack->currentStackSize -= left;
      left = 0;
      Item(slot).Repaint();
      break;
    }
    // A stack of exactly the wanted size comes here as well, so no stack of 0 stays behind in a
    // slot.
    const uint32_t taken = stack->currentStackSize;
    left -= taken;
    SetItem(slot, nullptr);
    NotifyItemRemoved(stack, itemID, slot, taken);
    if (slot < collectionSize()) Item(slot).Repaint();
    // Destroyed after the listeners were told, so that they can still read the item.
    if (stack) destroyNow(&stack->object());
  }
  return amountToRemove - left;
}

// The item stays alive and is the caller's to place or destroy. An index alone proves nothing,
// since an item of another collection has one too, so the slot must really hold this item.
bool ItemCollectionBase::RemoveItem(InventoryItemBase* item) {
  if (!item || itemAt(item->index) != item) return false;
  const uint32_t slot = item->index;
  SetItem(slot, nullptr);
  NotifyItemRemoved(item, item->ID(), slot, item->currentStackSize);
  if (slot < collectionSize()) Item(slot).Repaint();
  return true;
}

void ItemCollectionBase::RemoveUnits(InventoryItemBase& stack, uint32_t amount) {
  if (itemAt(stack.index) != &stack || !amount) return;
  if (amount >= stack.currentStackSize) {
    // A listener may destroy the object during RemoveItem, so it is held by a reference that is
    // asked again afterwards. Asking for 9 of 4 removes the stack, and listeners hear of 4.
    const Ref<Object> body = &stack.object();
    if (RemoveItem(&stack) && body) destroyNow(body);
    return;
  }
  stack.currentStackSize -= amount;
  Item(stack.index).Repaint();
  NotifyItemRemoved(&stack, stack.ID(), stack.index, amount);
}

// Empties the slots but destroys no item. The size is read anew on each turn, because a listener
// may resize the collection.
void ItemCollectionBase::Clear(bool fireEvents) {
  for (uint32_t slot = 0; slot < collectionSize(); ++slot) {
    const Ref<InventoryItemBase> item = itemAt(slot);
    if (item) {
      SetItem(slot, nullptr);
      if (fireEvents) NotifyItemRemoved(item, item->ID(), slot, item->currentStackSize);
    }
    if (slot < collectionSize()) Item(slot).Repaint();
  }
  const auto held = currenciesGroup.all();
  // The group is emptied before anybody is told, so a listener that looks at it finds the new
  // state.
  currenciesGroup = {};
  for (const CurrencyDecorator& currency : held) {
    if (fireEvents) OnCurrencyChanged(currency.amount, 0);
  }
}

// Makes the collection as long as the list and puts items in by Put, so filters and weight are not
// asked. A null entry empties its slot. Each slot is announced as it is filled, while later slots
// may still hold their old items.
void ItemCollectionBase::SetItems(const Items& toSet, bool setParent, bool repaint) {
  Resize(static_cast<uint32_t>(toSet.size()));
  for (uint32_t slot = 0; slot < collectionSize(); ++slot) {
    const Ref<InventoryItemBase> item = slot < toSet.size() ? toSet[slot] : nullptr;
    const Ref<InventoryItemBase> before = itemAt(slot);
    Put(slot, item);
    OnSetItem(slot, item);
    if (before) NotifyItemRemoved(before, before->ID(), slot, before->currentStackSize);
    if (item) {
      if (setParent) park(*item);
      NotifyItemAdded(item, item->currentStackSize, true);
    }
    if (repaint) Item(slot).Repaint();
  }
}

void ItemCollectionBase::SetItemsExtended(const Items& toSet, bool setParent, bool repaint) {
  uint32_t cells = 0;
  // Pads the list with empty slots at its end. Layout sizes of 4 and 1 and a null entry need 6
  // cells, so three entries grow to six slots.
  for (const auto& item : toSet) cells += item ? item->layoutSize() : 1;
  Items extended = toSet;
  extended.resize(std::max<size_t>(cells, toSet.size()));
  SetItems(extended, setParent, repaint);
}

}  // namespace Framework::Inventory
