#include "game/inventory/item_collection_base.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/maths/rounding.h"
#include "game/inventory/currency_inventory_item.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/item_collection_add_counter.h"
#include "game/inventory/lang_database.h"

REGISTER(Framework::Inventory::ItemCollectionBase)

namespace Framework::Inventory {

namespace {

constexpr float kNoLimit = 99999;

uint32_t roomOn(const InventoryItemBase& stack) {
  return stack.maxStackSize > stack.currentStackSize ? stack.maxStackSize - stack.currentStackSize : 0;
}

}  // namespace

float CurrencyDecoratorCollection::amount(uint32_t currencyID) const {
  for (const CurrencyDecorator& held : amounts_) {
    if (held.currency && held.currency->ID == currencyID) return held.amount;
  }
  return 0;
}

void CurrencyDecoratorCollection::SetAmount(CurrencyDefinition& currency, float amount) {
  for (CurrencyDecorator& held : amounts_) {
    if (held.currency == &currency) {
      held.amount = amount;
      return;
    }
  }
  amounts_.push_back({&currency, amount});
}

// A slot that nobody sees.
class ItemCollectionBase::PlainSlot : public Referable, public ICollectionItem {
 public:
  InventoryItemBase* item() const override { return item_; }
  void SetItem(InventoryItemBase* item) override { item_ = item; }
  ItemCollectionBase* itemCollection() const override { return collection_; }
  void SetItemCollection(ItemCollectionBase* collection) override { collection_ = collection; }
  uint32_t index() const override { return index_; }
  void SetIndex(uint32_t index) override { index_ = index; }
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
  if (_items.empty()) FillUI();
}

// Slots and their number

void ItemCollectionBase::FillUI() {
  if (manuallyDefineCollection) {
    IndexManuallyDefinedCollection();
  } else {
    AddSlots(initialCollectionSize(), false);
  }
}

void ItemCollectionBase::IndexManuallyDefinedCollection() {
  for (Component* component : container->findAllBelow<Component>(Inactive::Include)) {
    if (auto* slot = dynamic_cast<ICollectionItem*>(component)) AddSlot(slot);
  }
}

void ItemCollectionBase::AddSlot(ICollectionItem* widget) {
  if (!widget) {
    plainSlots_.push_back(std::make_shared<PlainSlot>());
    widget = plainSlots_.back().get();
  }
  widget->SetIndex(collectionSize());
  widget->SetItemCollection(this);
  _items.emplace_back(widget);
  widget->Repaint();
}

ICollectionItem* ItemCollectionBase::MakeSlotWidget() {
  if (!slotTemplate) return nullptr;
  Object& made = instantiate(*slotTemplate, container);
  made.setName(collectionName + " " + std::to_string(collectionSize() + 1));
  for (Component* component : made.components()) {
    if (auto* slot = dynamic_cast<ICollectionItem*>(component)) return slot;
  }
  logError("{} is no slot for the collection {}", slotTemplate->name(), collectionName);
  return nullptr;
}

bool ItemCollectionBase::AddSlots(uint32_t amount, bool fireEvents) {
  const uint32_t before = collectionSize();
  for (uint32_t added = 0; added < amount; ++added) AddSlot(MakeSlotWidget());
  if (fireEvents && amount) OnResized(before, collectionSize());
  return true;
}

bool ItemCollectionBase::CanRemoveSlots(uint32_t amount) const {
  if (amount > collectionSize()) return false;
  ItemCollectionBaseAddCounter cells(*this, collectionSize() - amount);
  for (uint32_t slot = collectionSize() - amount; slot < collectionSize(); ++slot) {
    const InventoryItemBase* item = itemAt(slot);
    if (item && !cells.take(*item)) return false;
  }
  return true;
}

bool ItemCollectionBase::RemoveSlots(uint32_t amount, bool force, bool fireEvents) {
  if (!force && !CanRemoveSlots(amount)) return false;
  const uint32_t before = collectionSize();
  const uint32_t left = before - std::min(amount, before);

  Items displaced;
  for (uint32_t slot = left; slot < before; ++slot) {
    if (InventoryItemBase* item = itemAt(slot)) displaced.emplace_back(item);
    Put(slot, nullptr);
    if (auto* widget = dynamic_cast<Component*>(_items[slot].get())) destroyNow(&widget->object());
    std::erase_if(plainSlots_, [&](const auto& plain) { return plain.get() == _items[slot].get(); });
  }
  _items.resize(left);

  // What lay in the slots that are gone moves to those that stay, even where nothing else may be put.
  const bool canPut = std::exchange(canPutItemsInCollection, true);
  for (const auto& item : displaced) {
    Items changed;
    if (!Place(*item, changed)) continue;
    for (const auto& stack : changed) Item(stack->index).Repaint();
    if (!item->itemCollection) destroyNow(&item->object());
  }
  canPutItemsInCollection = canPut;
  if (fireEvents && left != before) OnResized(before, left);
  return true;
}

bool ItemCollectionBase::Resize(uint32_t newSize, bool force) {
  const uint32_t size = collectionSize();
  if (newSize == size) return true;
  return newSize > size ? AddSlots(newSize - size) : RemoveSlots(size - newSize, force);
}

// Questions

InventoryItemBase* ItemCollectionBase::itemAt(uint32_t slot) const {
  return slot < _items.size() && _items[slot] ? _items[slot]->item() : nullptr;
}

bool ItemCollectionBase::isEmpty() const {
  return std::none_of(_items.begin(), _items.end(), [](const auto& slot) { return slot && slot->item(); });
}

uint32_t ItemCollectionBase::colsCount() const {
  return std::min(_colsCount, collectionSize());
}

uint32_t ItemCollectionBase::rowsCount() const {
  return colsCount() ? std::max(collectionSize() / colsCount(), 1u) : 1;
}

ItemCollectionBase::Items ItemCollectionBase::AllItems() const {
  Items all;
  for (const auto& slot : _items) {
    if (slot && slot->item()) all.emplace_back(slot->item());
  }
  return all;
}

float ItemCollectionBase::GetWeight() const {
  float weight = 0;
  for (const auto& item : AllItems()) weight += item->weight * static_cast<float>(item->currentStackSize);
  return weight;
}

uint32_t ItemCollectionBase::GetItemCount(uint32_t id) const {
  uint32_t count = 0;
  for (const auto& slot : _items) {
    const InventoryItemBase* item = slot ? slot->item() : nullptr;
    if (item && item->ID() == id) count += item->currentStackSize;
  }
  return count;
}

uint32_t ItemCollectionBase::GetEmptySlotsCount() const {
  return ItemCollectionBaseAddCounter(*this).freeSlots();
}

InventoryItemBase* ItemCollectionBase::Find(uint32_t id) const {
  for (const auto& slot : _items) {
    InventoryItemBase* item = slot ? slot->item() : nullptr;
    if (item && item->ID() == id) return item;
  }
  return nullptr;
}

ItemCollectionBase::Items ItemCollectionBase::FindAll(uint32_t id) const {
  Items found = AllItems();
  std::erase_if(found, [&](const auto& item) { return item->ID() != id; });
  return found;
}

InventoryItemBase* ItemCollectionBase::FindByCategory(const ItemCategory& category) const {
  const Items found = FindAllByCategory(category);
  return found.empty() ? nullptr : found.front().get();
}

ItemCollectionBase::Items ItemCollectionBase::FindAllByCategory(const ItemCategory& category) const {
  Items found = AllItems();
  std::erase_if(found, [&](const auto& item) { return item->category != &category; });
  return found;
}

ItemCollectionBase::Items ItemCollectionBase::GetStacksSmallestToLargest(uint32_t itemID) const {
  Items stacks = FindAll(itemID);
  std::stable_sort(stacks.begin(), stacks.end(),
                   [](const auto& one, const auto& other) { return one->currentStackSize < other->currentStackSize; });
  return stacks;
}

ItemCollectionBase* ItemCollectionBase::FindByName(std::string_view collectionName) {
  for (ItemCollectionBase* collection : findEvery<ItemCollectionBase>(Inactive::Include)) {
    if (collection->collectionName == collectionName) return collection;
  }
  return nullptr;
}

// What fits

bool ItemCollectionBase::VerifyFilters(const InventoryItemBase& item) const {
  return filters.IsItemAbidingFilters(item);
}

bool ItemCollectionBase::VerifyCustomConditionals(const InventoryItemBase& item) const {
  return std::all_of(_canAddItemToCollectionConditionals.begin(), _canAddItemToCollectionConditionals.end(),
                     [&](const auto& allows) { return allows(item); });
}

bool ItemCollectionBase::Accepts(const InventoryItemBase& item) const {
  return canPutItemsInCollection && !useReferences && VerifyFilters(item) && VerifyCustomConditionals(item);
}

int ItemCollectionBase::FindFirstEmptySlot() const {
  return FindFirstEmptySlot(nullptr);
}

int ItemCollectionBase::FindFirstEmptySlot(const InventoryItemBase* item) const {
  for (uint32_t slot = 0; slot < collectionSize(); ++slot) {
    if (!itemAt(slot) && CanSetItem(slot, item)) return static_cast<int>(slot);
  }
  return -1;
}

bool ItemCollectionBase::CanSetItem(uint32_t slot, const InventoryItemBase* item) const {
  if (slot >= collectionSize()) return false;
  if (!item) return true;
  if (!canPutItemsInCollection || !VerifyFilters(*item)) return false;
  if (IsTooHeavy(*item)) return false;
  return ignoreItemLayoutSizes || ItemCollectionBaseAddCounter(*this).fits(slot, *item);
}

uint32_t ItemCollectionBase::CanAddItemCount(const InventoryItemBase& itemToAdd, uint32_t earlyBailAmount) const {
  if (!Accepts(itemToAdd)) return 0;
  float cap = kNoLimit;
  if (restrictByWeight && itemToAdd.weight > 0) {
    cap = std::max(std::floor((restrictMaxWeight - GetWeight()) / itemToAdd.weight), 0.0f);
  }
  const uint32_t count = ItemCollectionBaseAddCounter(*this).roomFor(itemToAdd, earlyBailAmount);
  return std::min(count, static_cast<uint32_t>(cap));
}

bool ItemCollectionBase::CanAddItem(const InventoryItemBase& item) const {
  return CanAddItemCount(item, item.currentStackSize) >= item.currentStackSize;
}

bool ItemCollectionBase::CanAddItems(const Items& items) const {
  ItemCollectionBaseAddCounter cells(*this);
  return std::all_of(items.begin(), items.end(), [&](const auto& item) { return Accepts(*item) && cells.take(*item); });
}

bool ItemCollectionBase::CanAddItems(const Rows& rows) const {
  ItemCollectionBaseAddCounter cells(*this);
  return std::all_of(rows.begin(), rows.end(),
                     [&](const auto& row) { return Accepts(*row.item) && cells.take(*row.item, row.amount); });
}

bool ItemCollectionBase::CanRemoveItems(const Rows& rows) const {
  ItemCollectionBaseAddCounter cells(*this);
  return std::all_of(rows.begin(), rows.end(), [&](const auto& row) { return cells.give(row.item->ID(), row.amount); });
}

// Adding

void ItemCollectionBase::Park(InventoryItemBase& item) {
  Object& body = item.object();
  body.setActive(false);
  Object* parent = InventoryManager::instance ? InventoryManager::instance->ObjectsParent(collectionName) : &object();
  if (body.parent() == parent) return;
  body.setParent(parent, Keep::Local);
  body.setLocalPosition({});
}

void ItemCollectionBase::Put(uint32_t slot, InventoryItemBase* item) {
  ICollectionItem& place = Item(slot);
  InventoryItemBase* before = place.item();
  place.SetItem(item);
  place.SetItemCollection(this);
  if (useReferences || (before == item && (!item || item->itemCollection == this))) return;
  // What lay here lies nowhere now, unless it has a new place already.
  if (before && before->itemCollection == this && before->index == slot) {
    before->itemCollection = nullptr;
    before->index = 0;
  }
  if (item) {
    item->itemCollection = this;
    item->index = slot;
  }
  SlotChanged(slot, before, item);
}

bool ItemCollectionBase::SetItem(uint32_t slot, InventoryItemBase* item) {
  if (!CanSetItem(slot, item)) return false;
  Put(slot, item);
  if (item && !useReferences) Park(*item);
  OnSetItem(slot, item);
  return true;
}

bool ItemCollectionBase::SetItem(uint32_t slot, InventoryItemBase* item, bool repaint) {
  const bool set = SetItem(slot, item);
  if (set && repaint) Item(slot).Repaint();
  return set;
}

uint32_t ItemCollectionBase::RoomInStacks(const InventoryItemBase& item) const {
  uint32_t room = 0;
  for (const auto& slot : _items) {
    const InventoryItemBase* stack = slot->item();
    if (stack && stack != &item && stack->ID() == item.ID()) room += roomOn(*stack);
  }
  return room;
}

void ItemCollectionBase::FillStacks(const InventoryItemBase& from, uint32_t& amount, Items& changed) {
  for (const auto& slot : _items) {
    InventoryItemBase* stack = slot->item();
    if (!amount) return;
    if (!stack || stack == &from || stack->ID() != from.ID() || !roomOn(*stack)) continue;
    const uint32_t moved = std::min(roomOn(*stack), amount);
    stack->currentStackSize += moved;
    amount -= moved;
    changed.emplace_back(stack);
  }
}

// Answers the item that lies there now: a copy when a template was given.
InventoryItemBase* ItemCollectionBase::PutIntoFreeSlot(InventoryItemBase& item) {
  InventoryItemBase* lying = &item;
  for (uint32_t slot = 0; slot < collectionSize(); ++slot) {
    if (itemAt(slot) || !CanSetItem(slot, &item)) continue;
    if (!lying->IsInstanceObject()) lying = &item.CreateCopy();
    if (SetItem(slot, lying)) return lying;
  }
  if (lying != &item) destroyNow(&lying->object());
  return nullptr;
}

bool ItemCollectionBase::AddItem(InventoryItemBase* item, Items* storedItems, bool repaint, bool fireEvents) {
  if (!item) return false;
  if (dynamic_cast<CurrencyInventoryItem*>(item)) return item->PickupItem();
  if (!canPutItemsInCollection) {
    logInfo("Tried to put item in collection, but setting - canPutItemsInCollection is false.");
    return false;
  }
  const uint32_t amount = item->currentStackSize;
  const bool cameFromCollection = item->itemCollection;
  Items changed;
  if (!Accepts(*item) || IsTooHeavy(*item) || !Place(*item, changed)) {
    TellWhyRefused(*item);
    return false;
  }

  if (storedItems) storedItems->insert(storedItems->end(), changed.begin(), changed.end());
  if (fireEvents) NotifyItemAdded(changed, amount, cameFromCollection);
  for (const auto& stack : changed) {
    if (repaint && stack && stack->itemCollection == this) Item(stack->index).Repaint();
  }
  const bool wentIntoOthers = !std::count(changed.begin(), changed.end(), item);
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
      if (!stack || stack == &item || stack->ID() != item.ID() || roomOn(*stack) < amount) continue;
      stack->currentStackSize += amount;
      changed.emplace_back(stack);
      return true;
    }
  }
  const bool isTooBig = canStackItemsInCollection && amount > item.maxStackSize;
  const bool othersTakeIt = canStackItemsInCollection && RoomInStacks(item) >= amount;
  if (!isTooBig || !othersTakeIt) {
    if (InventoryItemBase* lying = PutIntoFreeSlot(item)) {
      if (isTooBig) FillStacks(*lying, lying->currentStackSize, changed);
      changed.emplace_back(lying);
      return true;
    }
  }
  if (!othersTakeIt) return false;
  FillStacks(item, amount, changed);
  return true;
}

bool ItemCollectionBase::IsTooHeavy(const InventoryItemBase& item) const {
  return restrictByWeight && item.itemCollection != this &&
         GetWeight() + item.weight * static_cast<float>(item.currentStackSize) > restrictMaxWeight;
}

void ItemCollectionBase::TellWhyRefused(const InventoryItemBase& item) const {
  LangDatabase& says = InventoryManager::langDatabase();
  if (IsTooHeavy(item)) {
    says.collectionExceedingMaxWeight.Show({item.nameLocalize(), item.description(), collectionName});
  } else if (collectionName != "CapShopCollection") {
    says.collectionFull.Show({item.nameLocalize(), item.description(),
                              localisation().textOr("Inventory/IsFull_Inventories", "Inventories is full")});
  }
}

bool ItemCollectionBase::AddItems(const Items& items, Items* storedItems, bool repaint, bool fireEvents) {
  if (!CanAddItems(items)) return false;
  bool all = true;
  for (const auto& item : items) all = AddItem(item, storedItems, repaint, fireEvents) && all;
  return all;
}

bool ItemCollectionBase::AddItemAndRemove(InventoryItemBase* item, Items* storedItems, bool repaint) {
  if (!item) return false;
  const Ref<ItemCollectionBase> from = item->itemCollection;
  const uint32_t slot = item->index;
  const uint32_t amount = item->currentStackSize;
  const uint32_t id = item->ID();
  if (from == this) return true;
  // The old slot is emptied first, so that the item is never seen in two places.
  if (from && !CanAddItem(*item)) {
    TellWhyRefused(*item);
    return false;
  }
  if (!from) return AddItem(item, storedItems, repaint, true);
  from->SetItem(slot, nullptr);
  Items changed;
  const bool added = AddItem(item, &changed, repaint, false);
  if (added) {
    if (storedItems) storedItems->insert(storedItems->end(), changed.begin(), changed.end());
    if (!changed.empty()) NotifyItemAdded(changed, amount, true);
    from->NotifyItemRemoved(item, id, slot, amount);
  } else {
    from->Put(slot, item);
  }
  if (repaint && slot < from->collectionSize()) from->Item(slot).Repaint();
  return added;
}

bool ItemCollectionBase::RemoveItemsThenAdd(const Items& itemsToAdd, const Rows& itemsToRemoveFirst) {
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

// Removing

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
    const uint32_t taken = stack->currentStackSize;
    left -= taken;
    SetItem(slot, nullptr);
    NotifyItemRemoved(stack, itemID, slot, taken);
    if (slot < collectionSize()) Item(slot).Repaint();
    if (stack) destroyNow(&stack->object());
  }
  return amountToRemove - left;
}

bool ItemCollectionBase::RemoveItem(InventoryItemBase* item) {
  if (!item || itemAt(item->index) != item) return false;
  const uint32_t slot = item->index;
  SetItem(slot, nullptr);
  NotifyItemRemoved(item, item->ID(), slot, item->currentStackSize);
  if (slot < collectionSize()) Item(slot).Repaint();
  return true;
}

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
  currenciesGroup = {};
  for (const CurrencyDecorator& currency : held) {
    if (fireEvents) OnCurrencyChanged(currency.amount, 0);
  }
}

// Whole contents at once

void ItemCollectionBase::SetItems(const Items& toSet, bool setParent, bool repaint) {
  Resize(static_cast<uint32_t>(toSet.size()));
  for (uint32_t slot = 0; slot < collectionSize(); ++slot) {
    const Ref<InventoryItemBase> item = slot < toSet.size() ? toSet[slot] : nullptr;
    const Ref<InventoryItemBase> before = itemAt(slot);
    Put(slot, item);
    OnSetItem(slot, item);
    if (before) NotifyItemRemoved(before, before->ID(), slot, before->currentStackSize);
    if (item) {
      if (setParent) Park(*item);
      NotifyItemAdded(item, item->currentStackSize, true);
    }
    if (repaint) Item(slot).Repaint();
  }
}

void ItemCollectionBase::SetItemsExtended(const Items& toSet, bool setParent, bool repaint) {
  uint32_t cells = 0;
  for (const auto& item : toSet) cells += item ? item->layoutSize() : 1;
  Items extended = toSet;
  extended.resize(std::max<size_t>(cells, toSet.size()));
  SetItems(extended, setParent, repaint);
}

// What others are told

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
  NotifyItemAdded(Items{item}, amount, cameFromCollection);
}

void ItemCollectionBase::NotifyItemRemoved(InventoryItemBase* item, uint32_t itemID, uint32_t slot, uint32_t amount) {
  OnRemovedItem(item, itemID, slot, amount);
}

void ItemCollectionBase::NotifyItemUsed(InventoryItemBase* item, uint32_t itemID, uint32_t slot, uint32_t amountUsed) {
  const bool isUsedUp = item && item->currentStackSize == 0 && itemAt(slot) == item;
  if (isUsedUp) {
    SetItem(slot, nullptr);
    NotifyItemRemoved(item, itemID, slot, 0);
  }
  OnUsedItem(item, itemID, slot, amountUsed);
  if (amountUsed && slot < collectionSize()) Item(slot).Repaint();
  // Whoever uses it still needs it in this frame.
  if (isUsedUp) destroy(&item->object());
}

void ItemCollectionBase::NotifyItemDropped(InventoryItemBase* item, uint32_t itemID, uint32_t amount,
                                           Object* droppedObj) {
  const uint32_t slot = item->index;
  if (useReferences) return OnRemovedReference(item, slot);
  OnDroppedItem(item, slot, droppedObj);
  if (itemAt(slot) != item) return;
  SetItem(slot, nullptr);
  Item(slot).Repaint();
  NotifyItemRemoved(item, itemID, slot, amount);
}

void ItemCollectionBase::NotifyReferenceUsed(InventoryItemBase* actualItem, uint32_t itemID, uint32_t referenceSlot,
                                             uint32_t amountUsed) {
  OnUsedReference(actualItem, itemID, referenceSlot, amountUsed);
}

// Money

bool ItemCollectionBase::CanAddCurrency(uint32_t, float amount) const {
  return canContainCurrencies && amount >= 0;
}

bool ItemCollectionBase::CanRemoveCurrency(uint32_t id, float amount) const {
  return amount <= 0 || GetCurrencyByID(id) >= amount;
}

bool ItemCollectionBase::AddCurrency(CurrencyDefinition& currency, float amount) {
  if (CanAddCurrency(currency.ID, amount)) return SetCurrencyAmount(currency, GetCurrency(currency) + amount);
  logInfo("Can't add that currency to this colleciton...");
  return false;
}

bool ItemCollectionBase::RemoveCurrency(CurrencyDefinition& currency, float amount) {
  return CanRemoveCurrency(currency.ID, amount) && SetCurrencyAmount(currency, GetCurrency(currency) - amount);
}

bool ItemCollectionBase::SetCurrencyAmount(CurrencyDefinition& currency, float amount) {
  if (!canContainCurrencies) return false;
  const float before = GetCurrency(currency);
  currenciesGroup.SetAmount(currency, amount);
  if (amount != before) OnCurrencyChanged(before, amount);
  return true;
}

}  // namespace Framework::Inventory
