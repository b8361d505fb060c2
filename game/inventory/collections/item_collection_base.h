#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "game/core/names/short_names.h"
#include "game/inventory/collections/collection_item.h"
#include "game/inventory/collections/currency_holder.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/inventory_item_filters.h"

namespace Framework::Inventory {

// A row of places for items: the survivor's bag, what he wears, a box, a bench, a shop. It knows what fits where, and
// tells about every change; saving, quests and windows hang on that.
class ItemCollectionBase : public Component, public CurrencyHolder {
 public:
  using Items = std::vector<Ref<InventoryItemBase>>;
  using Rows = std::vector<ItemAmountRow>;

  // Items, how many units came, and whether from another collection.
  Event<const Items&, uint32_t, bool> OnAddedItem;
  Event<InventoryItemBase*, uint32_t, uint32_t, uint32_t> OnRemovedItem;  // item, its id, slot, amount
  Event<InventoryItemBase*, uint32_t, uint32_t, uint32_t> OnUsedItem;     // item, its id, slot, amount
  Event<InventoryItemBase*, uint32_t, Object*> OnDroppedItem;             // item, slot, what lies in the world
  Event<InventoryItemBase*, uint32_t, uint32_t, uint32_t> OnUsedReference;
  Event<InventoryItemBase*, uint32_t> OnRemovedReference;
  // From a collection and slot to another one.
  Event<ItemCollectionBase*, uint32_t, ItemCollectionBase*, uint32_t, uint32_t> OnUnstackedItem;  // and the amount
  Event<ItemCollectionBase*, uint32_t, ItemCollectionBase*, uint32_t> OnMergedSlots;
  Event<ItemCollectionBase*, uint32_t, ItemCollectionBase*, uint32_t> OnSwappedItems;
  Event<uint32_t, InventoryItemBase*> OnSetItem;
  Event<uint32_t, uint32_t> OnResized;
  Event<> OnSorted;

  // What it is and what it allows.
  std::string collectionName = "MyCollection";
  bool restrictByWeight = false;
  float restrictMaxWeight = 100;
  bool useReferences = false;  // shows items that lie elsewhere; nothing is ever put into it
  bool canDropFromCollection = false;
  bool canUseItemsFromReference = false;
  bool canUseFromCollection = false;
  bool canDragInCollection = true;
  bool canPutItemsInCollection = true;
  bool canStackItemsInCollection = true;
  bool canUnstackItemsInCollection = true;
  bool manuallyDefineCollection = false;  // its slots stand below the container already
  bool ignoreItemLayoutSizes = false;     // otherwise big items cover several slots
  InventoryItemFilters filters;
  std::vector<std::function<bool(const InventoryItemBase&)>> _canAddItemToCollectionConditionals;
  Ref<Object> container;     // whose children are the slots; by default its own object
  Ref<Object> slotTemplate;  // without one the slots are plain
  uint32_t _initialCollectionSize = 0;
  uint32_t _colsCount = 6;

  // What it holds.
  const std::vector<Ref<ICollectionItem>>& items() const { return _items; }
  ICollectionItem& Item(uint32_t slot) const { return *_items.at(slot); }
  InventoryItemBase* itemAt(uint32_t slot) const;  // none for an empty slot, or none such
  uint32_t collectionSize() const { return static_cast<uint32_t>(_items.size()); }
  virtual uint32_t initialCollectionSize() const { return _initialCollectionSize; }
  virtual bool isEmpty() const;
  uint32_t colsCount() const;
  uint32_t rowsCount() const;
  virtual float GetWeight() const;
  uint32_t GetItemCount(uint32_t id) const;
  uint32_t GetItemCountLike(const InventoryItemBase& item) const { return GetItemCount(item.ID()); }
  uint32_t GetEmptySlotsCount() const;
  InventoryItemBase* Find(uint32_t id) const;
  Items FindAll(uint32_t id) const;
  InventoryItemBase* FindLike(const InventoryItemBase& item) const { return Find(item.ID()); }
  Items FindAllLike(const InventoryItemBase& item) const { return FindAll(item.ID()); }
  InventoryItemBase* FindByCategory(const ItemCategory& category) const;
  Items FindAllByCategory(const ItemCategory& category) const;
  Items GetStacksSmallestToLargest(uint32_t itemID) const;
  Items AllItems() const;  // in the order of their slots
  static ItemCollectionBase* FindByName(std::string_view collectionName);

  // What would fit.
  virtual int FindFirstEmptySlot() const;  // −1 without one
  virtual int FindFirstEmptySlot(const InventoryItemBase* item) const;
  virtual bool CanSetItem(uint32_t slot, const InventoryItemBase* item) const;
  // How many more pieces of that a slot takes. It is the one question for every way in: a drag, a parted stack, an
  // exchange, a tap, a button.
  uint32_t RoomAt(uint32_t slot, const InventoryItemBase& item) const;
  virtual uint32_t CanAddItemCount(const InventoryItemBase& itemToAdd, uint32_t earlyBailAmount = 99999) const;
  virtual bool CanAddItem(const InventoryItemBase& item) const;
  bool CanAddItems(const Items& items) const;
  bool CanAddItems(const Rows& rows) const;
  bool CanRemoveItems(const Rows& rows) const;
  virtual bool VerifyFilters(const InventoryItemBase& item) const;
  virtual bool VerifyCustomConditionals(const InventoryItemBase& item) const;
  bool Accepts(const InventoryItemBase& item) const;  // apart from its room

  // Adding. A template is copied; a stack that finds no slot of its own fills up others. It goes in whole or not at
  // all. Whoever wants to know where the units are now passes `storedItems`.
  virtual bool AddItem(InventoryItemBase* item, Items* storedItems = nullptr, bool repaint = true,
                       bool fireEvents = true);
  virtual bool AddItems(const Items& items, Items* storedItems = nullptr, bool repaint = true, bool fireEvents = true);
  virtual bool AddItemAndRemove(InventoryItemBase* item, Items* storedItems = nullptr, bool repaint = true);
  bool RemoveItemsThenAdd(const Items& itemsToAdd, const Rows& itemsToRemoveFirst);

  // Removing: units of a kind, from the smallest stack up, which are gone then; or one item, which lives on.
  virtual uint32_t RemoveItem(uint32_t itemID, uint32_t amountToRemove);
  virtual bool RemoveItem(InventoryItemBase* item);
  void RemoveUnits(InventoryItemBase& stack, uint32_t amount);  // of that very stack
  void Clear(bool fireEvents = true);

  // Slots.
  virtual bool SetItem(uint32_t slot, InventoryItemBase* item);
  bool SetItem(uint32_t slot, InventoryItemBase* item, bool repaint);
  virtual void SetItems(const Items& toSet, bool setParent, bool repaint = true);
  void SetItemsExtended(const Items& toSet, bool setParent, bool repaint = true);  // with room for big items
  virtual bool UnstackSlot(uint32_t slot, uint32_t amount, bool repaint = true);
  virtual bool UnstackSlot(uint32_t slot, ItemCollectionBase* toCollection, uint32_t toSlot, uint32_t amount,
                           bool repaint = true);
  virtual bool MoveItem(InventoryItemBase* item, uint32_t fromSlot, ItemCollectionBase* toCollection, uint32_t toSlot,
                        bool clearOld, bool doRepaint = true);
  virtual bool SwapSlots(uint32_t fromSlot, ItemCollectionBase* toCollection, uint32_t toSlot, bool repaint = true,
                         bool fireEvents = true);
  virtual bool CanMergeSlots(uint32_t slot1, ItemCollectionBase* collection2, uint32_t slot2) const;
  virtual bool MergeSlots(uint32_t slot1, ItemCollectionBase* collection2, uint32_t slot2, bool repaint = true,
                          bool fireEvents = true);
  // Fills up the other stack, and keeps what is too much for it, or so many pieces at the least.
  bool CanMergeAddSlots(uint32_t slot1, ItemCollectionBase* collection2, uint32_t slot2, uint32_t kept = 0) const;
  virtual bool MergeAddSlots(uint32_t slot1, ItemCollectionBase* collection2, uint32_t slot2, bool repaint = true,
                             bool fireEvents = true);
  void fillUp(uint32_t slot1, ItemCollectionBase& collection2, uint32_t slot2, bool repaint, bool fireEvents);
  // Whoever has put a part of a stack elsewhere lets everybody know.
  void tellOfMove(uint32_t slot1, ItemCollectionBase& collection2, uint32_t slot2, InventoryItemBase& moved,
                  uint32_t amount, bool repaint, bool fireEvents);
  virtual bool SwapOrMerge(uint32_t slot1, ItemCollectionBase* handler2, uint32_t slot2, bool repaint = true);
  // The same, but swaps only when the moved stack is the bigger one.
  bool SwapOrMerge2(uint32_t slot1, ItemCollectionBase* handler2, uint32_t slot2, bool repaint = true);
  void fillStacksWith(const Items& items);  // with those that have found no slot of their own here
  virtual bool SortCollection();

  // Its size.
  virtual void FillUI();
  virtual void IndexManuallyDefinedCollection();
  virtual bool Resize(uint32_t newSize, bool force = false);
  virtual bool AddSlots(uint32_t amount, bool fireEvents = true);
  virtual bool CanRemoveSlots(uint32_t amount) const;
  virtual bool RemoveSlots(uint32_t amount, bool force = false, bool fireEvents = true);

  // What items tell their collection, and what it makes of them.
  virtual bool OverrideUseMethod(InventoryItemBase* item);  // true: using it here does something else
  virtual std::vector<ItemUsability> GetExtraItemUsabilities(std::vector<ItemUsability> basic);
  virtual void NotifyItemAdded(const Items& items, uint32_t amount, bool cameFromCollection);
  void NotifyItemAdded(InventoryItemBase* item, uint32_t amount, bool cameFromCollection);
  virtual void NotifyItemRemoved(InventoryItemBase* item, uint32_t itemID, uint32_t slot, uint32_t amount);
  void NotifyItemUsed(InventoryItemBase* item, uint32_t itemID, uint32_t slot, uint32_t amountUsed);
  void NotifyItemDropped(InventoryItemBase* item, uint32_t itemID, uint32_t amount, Object* droppedObj);
  void NotifyReferenceUsed(InventoryItemBase* actualItem, uint32_t itemID, uint32_t referenceSlot, uint32_t amountUsed);

  void onCreate() override;

  FIELDS(collectionName, restrictByWeight, restrictMaxWeight, useReferences, canDropFromCollection,
         canUseItemsFromReference, canUseFromCollection, canDragInCollection, canPutItemsInCollection,
         canStackItemsInCollection, canUnstackItemsInCollection, manuallyDefineCollection, ignoreItemLayoutSizes,
         filters, container, slotTemplate, _initialCollectionSize, _colsCount)

 protected:
  bool fillsUpStacks = false;  // with a part of one that doesn't fit whole, where others would change places

  // The object of an item lies switched off where those of this collection do.
  void park(InventoryItemBase& item);
  // At the end; a plain slot where there is no widget.
  void addSlot(ICollectionItem* widget);
  // After every change of a slot, however it came about.
  virtual void slotChanged(uint32_t slot, InventoryItemBase* before, InventoryItemBase* now) {
    (void)slot, (void)before, (void)now;
  }

 private:
  class PlainSlot;

  // Sets a slot without asking whether the item may lie there.
  void Put(uint32_t slot, InventoryItemBase* item);
  bool Place(InventoryItemBase& item, Items& changed);
  InventoryItemBase* putIntoFreeSlot(InventoryItemBase& item);
  void fillStacks(const InventoryItemBase& from, uint32_t& amount, Items& changed);
  uint32_t roomInStacks(const InventoryItemBase& item) const;
  bool canSwap(uint32_t fromSlot, ItemCollectionBase& toCollection, uint32_t toSlot) const;
  bool isTooHeavy(const InventoryItemBase& item) const;
  void tellWhyRefused(const InventoryItemBase& item) const;
  ICollectionItem* makeSlotWidget();

  std::vector<Ref<ICollectionItem>> _items;
  std::vector<std::shared_ptr<ICollectionItem>> plainSlots_;
};

}  // namespace Framework::Inventory
