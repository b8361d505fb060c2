/*
 * The one place through which other code counts, finds, adds and removes the survivor's things and
 * money, across all the collections registered here. Three shared lists hold the loot, equipment
 * and bank collections; the order of registration decides which one is asked first. Larger
 * exchanges are first played through on a Trial, which works on counters, and only then carried
 * out on the real collections. The manager object itself holds the parents for item objects, the
 * sounds and the windows made on demand.
 */
#include "game/inventory/inventory_manager.h"

#include <algorithm>

#include "engine/audio/sound_source.h"
#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "game/crafting/improving/modification_window_ui.h"
#include "game/inventory/collections/item_collection_add_counter.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/items/currency_inventory_item.h"
#include "game/inventory/items/inventory_item_utility.h"
#include "game/inventory/windows/lang_database.h"
#include "game/npcs/slot_machine/slot_machine_ui.h"

REGISTER(Framework::Inventory::InventoryManager)

namespace Framework::Inventory {

namespace {

template <class T>
using Registered = PerRun<std::vector<Ref<T>>>;

Registered<ItemCollectionBase> _lootToCollections;
Registered<CharacterUI> _equipToCollections;
Registered<ItemCollectionBase> _bankCollections;

// Those that still exist, in the order of their registration.
template <class T>
std::vector<T*> existing(std::vector<Ref<T>>& registered) {
  // Dead entries are erased from the registered list itself. What is returned is a separate list,
  // so a caller can loop over it while collections come and go, as long as those in it still
  // exist.
  std::erase_if(registered, [](const auto& one) { return !one; });
  return {registered.begin(), registered.end()};
}

template <class T>
void add(std::vector<Ref<T>>& registered, T& collection) {
  // Registering twice changes nothing; a second entry would make each count include the same items
  // twice.
  if (!std::count(registered.begin(), registered.end(), &collection)) registered.emplace_back(&collection);
}

template <class T>
void remove(std::vector<Ref<T>>& registered, const T& collection) {
  std::erase_if(registered, [&](const auto& one) { return one == &collection; });
}

// Loot collections come before the bank, so searches find what he carries first.
InventoryManager::Collections lootAndBank(bool withBank) {
  auto all = InventoryManager::GetLootToCollections();
  if (withBank) {
    const auto banks = InventoryManager::GetBankCollections();
    all.insert(all.end(), banks.begin(), banks.end());
  }
  return all;
}

void tellThatAllIsFull(const InventoryItemBase& item, const char* fallback) {
  InventoryManager::langDatabase().collectionFull.Show(
      {item.nameLocalize(), item.description(), localisation().textOr("Inventory/IsFull_Inventories", fallback)});
}

// A big thing finds no room any more where small ones lie about.
InventoryManager::Items bigFirst(InventoryManager::Items items) {
  // The sort is stable: things of the same size keep the order in which they were given.
  std::stable_sort(items.begin(), items.end(),
                   [](const auto& one, const auto& other) { return one->layoutSize() > other->layoutSize(); });
  return items;
}

// What the survivor's bags would look like after some taking and giving.
class Trial {
 public:
  // Each counter stands at the same position as its collection, and the methods below rely on
  // that. Only counters are changed, so the real collections stay as they are. After a refusal the
  // counters may be half changed, so a Trial that said no is of no further use.
  Trial() : collections_(InventoryManager::GetLootToCollections()) {
    for (const ItemCollectionBase* collection : collections_) counters_.emplace_back(*collection);
  }

  bool take(const InventoryItemBase& item, uint32_t amount) {
    // It would come in stacks of at most its maximum.
    while (amount) {
      // An amount of 25 with a maximum of 10 is tried as 10, 10 and 5, and each part may go to a
      // different collection.
      const uint32_t part = std::min(amount, item.maxStackSize);
      if (!takeStack(item, part)) return false;
      amount -= part;
    }
    return true;
  }

  bool give(uint32_t itemID, uint32_t amount) {
    for (size_t place = 0; place < collections_.size() && amount; ++place) {
      // Taken from the collections in turn: if 5 are wanted and the first holds 3 and the second
      // 4, they give 3 and 2. Anything still left at the end means that there was not enough.
      const uint32_t part = std::min(amount, collections_[place]->GetItemCount(itemID));
      if (part && !counters_[place].give(itemID, part)) return false;
      amount -= part;
    }
    return !amount;
  }

  bool give(const InventoryManager::Rows& rows) {
    return std::all_of(rows.begin(), rows.end(), [&](const auto& row) { return give(row.item->ID(), row.amount); });
  }
  bool take(InventoryManager::Rows rows) {
    // The rows are a copy, so sorting them does not disturb the caller's order.
    std::stable_sort(rows.begin(), rows.end(), [](const auto& one, const auto& other) {
      return one.item->layoutSize() > other.item->layoutSize();
    });
    return std::all_of(rows.begin(), rows.end(), [&](const auto& row) { return take(*row.item, row.amount); });
  }
  bool take(const InventoryManager::Items& items) {
    const auto sorted = bigFirst(items);
    return std::all_of(sorted.begin(), sorted.end(),
                       [&](const auto& item) { return take(*item, item->currentStackSize); });
  }

 private:
  bool takeStack(const InventoryItemBase& item, uint32_t amount) {
    for (size_t place = 0; place < collections_.size(); ++place) {
      // Accepts asks whether the collection takes this kind of thing at all, the counter whether
      // there is still room after the earlier steps. The first collection that passes both gets
      // the whole stack.
      if (collections_[place]->Accepts(item) && counters_[place].take(item, amount)) return true;
    }
    return false;
  }

  InventoryManager::Collections collections_;
  std::vector<ItemCollectionBaseAddCounter> counters_;
};

// It stands beside the bag, and is laid out for every shape of screen.
template <class Window>
Window* windowOnDemand(const char* layout, bool isNeeded) {
  const InventoryManager* manager = InventoryManager::instance;
  // The window is made once and then found through Instance. The result is null if there is none
  // yet and it isn't needed, or if the manager, its uiRoot or the layout is missing, so callers
  // have to check it.
  if (!Window::Instance && isNeeded && manager && manager->uiRoot) {
    Object* stored = loadTemplate(layout);
    if (stored) Window::Instance = instantiate(*stored, manager->uiRoot).template findBelow<Window>(Inactive::Include);
  }
  return Window::Instance;
}

// Quest items may be kept.
std::vector<uint32_t> slotsToEmpty(const ItemCollectionBase& collection, bool doNotDeleteQuestItems) {
  // The slots are gathered before anything is removed, so emptying them can't upset the walk
  // through the collection.
  std::vector<uint32_t> slots;
  for (uint32_t slot = 0; slot < collection.collectionSize(); ++slot) {
    const InventoryItemBase* item = collection.itemAt(slot);
    if (item && !(doNotDeleteQuestItems && item->isUniqueQuestItem)) slots.push_back(slot);
  }
  return slots;
}

}  // namespace

void InventoryManager::onCreate() {
  // The first manager stays, and a later one removes its own object before it touches anything
  // else.
  if (instance) return destroy(&object());
  instance = this;
  keepAcrossScenes(object().root());
  for (auto [parent, name] : {std::pair{&collectionObjectsParent, "__COLLECTION_OBJECTS"},
                              {&inventoryObjectsParent, "__INVENTORY_OBJECTS"},
                              {&battlePassObjectsParent, "__BATTLE_PASS_OBJECTS"},
                              {&craftFromBoxObjectsParent, "__CRAFT_FROM_BOX_OBJECTS"}}) {
    // A parent that is already set is kept; only missing ones are created below the manager.
    if (!*parent) *parent = &createObject(name, &object());
  }
}

LangDatabase& InventoryManager::langDatabase() {
  static PerRun<Ref<LangDatabase>> database;
  static PerRun<std::shared_ptr<LangDatabase>> silent;
  if (!database) database = loadAsset<LangDatabase>("inventory/messages");
  if (database) return *database;
  // If the messages can't be loaded, an empty database stands in, so callers get a reference in
  // either case. Loading is tried again at the next call.
  if (!silent) silent = std::make_shared<LangDatabase>();
  return *silent;
}

Object* InventoryManager::ObjectsParent(std::string_view collectionName) const {
  // The three collections of the survivor share one parent, the two special ones have their own,
  // and any other name falls to the common parent.
  if (collectionName == "Inventory" || collectionName == "Character" || collectionName == "Skillbar")
    return inventoryObjectsParent;
  if (collectionName == "BattlePass") return battlePassObjectsParent;
  if (collectionName == "CraftFromBox") return craftFromBoxObjectsParent;
  return collectionObjectsParent;
}

Corvane::Inventory::ModificationWindowUI* InventoryManager::GetModificationWindowUI(bool needCreateIfDoesntExist) {
  return windowOnDemand<Corvane::Inventory::ModificationWindowUI>("windows/ModificationWindow",
                                                                  needCreateIfDoesntExist);
}

Corvane::Inventory::SlotMachineUI* InventoryManager::GetSlotMachineWindowUI(bool needCreateIfDoesntExist) {
  return windowOnDemand<Corvane::Inventory::SlotMachineUI>("windows/SlotMachineWindow", needCreateIfDoesntExist);
}

void InventoryManager::PlaySound(Sound* sound) {
  if (!instance || !sound) return;
  // The sound source is added at the first sound and used again afterwards.
  auto* source = instance->object().find<SoundSource>();
  (source ? *source : instance->object().add<SoundSource>()).playOnce(sound);
}

void InventoryManager::AddInventoryCollection(ItemCollectionBase& collection) {
  add(_lootToCollections, collection);
}

void InventoryManager::RemoveInventoryCollection(ItemCollectionBase& collection) {
  remove(_lootToCollections, collection);
}

bool InventoryManager::IsInventoryCollection(const ItemCollectionBase* collection) {
  // Reads the list without clearing out dead entries; a null collection is turned away first,
  // since it would match one of those.
  return collection && std::count(_lootToCollections.begin(), _lootToCollections.end(), collection);
}

void InventoryManager::AddEquipCollection(CharacterUI& collection) {
  add(_equipToCollections, collection);
}

void InventoryManager::RemoveEquipCollection(CharacterUI& collection) {
  remove(_equipToCollections, collection);
}

bool InventoryManager::IsEquipToCollection(const ItemCollectionBase* collection) {
  return collection && std::count(_equipToCollections.begin(), _equipToCollections.end(), collection);
}

void InventoryManager::AddBankCollection(ItemCollectionBase& collection) {
  add(_bankCollections, collection);
}

void InventoryManager::RemoveBankCollection(ItemCollectionBase& collection) {
  remove(_bankCollections, collection);
}

InventoryManager::Collections InventoryManager::GetLootToCollections() {
  return existing(_lootToCollections);
}

std::vector<CharacterUI*> InventoryManager::GetEquipToCollections() {
  return existing(_equipToCollections);
}

InventoryManager::Collections InventoryManager::GetBankCollections() {
  return existing(_bankCollections);
}

ItemCollectionBase* InventoryManager::GetBestLootCollectionForItem(const InventoryItemBase& item) {
  for (ItemCollectionBase* collection : GetLootToCollections()) {
    // The first collection in order of registration that has room wins; nothing is weighed beyond
    // that.
    if (collection->CanAddItem(item)) return collection;
  }
  return nullptr;
}

uint32_t InventoryManager::GetItemCount(int64_t itemID, bool checkBank) {
  uint32_t count = 0;
  // A negative ID counts as no item. Without this check the cast below would turn -1 into a very
  // large valid number.
  if (itemID < 0) return count;
  for (const ItemCollectionBase* collection : lootAndBank(checkBank)) {
    count += collection->GetItemCount(static_cast<uint32_t>(itemID));
  }
  return count;
}

InventoryItemBase* InventoryManager::Find(uint32_t itemID, bool checkBank) {
  for (const ItemCollectionBase* collection : lootAndBank(checkBank)) {
    if (InventoryItemBase* item = collection->Find(itemID)) return item;
  }
  return nullptr;
}

InventoryManager::Items InventoryManager::FindAll(uint32_t itemID, bool checkBank) {
  Items all;
  for (const ItemCollectionBase* collection : lootAndBank(checkBank)) {
    const Items found = collection->FindAll(itemID);
    all.insert(all.end(), found.begin(), found.end());
  }
  return all;
}

InventoryManager::Items InventoryManager::GetItemInventory() {
  Items all;
  for (const ItemCollectionBase* collection : GetLootToCollections()) {
    const Items held = collection->AllItems();
    all.insert(all.end(), held.begin(), held.end());
  }
  return all;
}

InventoryItemBase* InventoryManager::FindItemInventory(const std::vector<uint32_t>& ids) {
  // The order of the slots decides which item is found, not the order of the ids.
  for (const auto& item : GetItemInventory()) {
    if (std::count(ids.begin(), ids.end(), item->ID())) return item;
  }
  return nullptr;
}

InventoryItemBase* InventoryManager::FindItemNotBrokenInventory(uint32_t itemID) {
  // The bank is left out, so a whole one lying there does not help.
  for (const auto& item : FindAll(itemID, false)) {
    if (!item->IsBroken()) return item;
  }
  return nullptr;
}

uint32_t InventoryManager::GetCountSlotsInventory() {
  uint32_t slots = 0;
  for (const ItemCollectionBase* collection : GetLootToCollections()) slots += collection->collectionSize();
  return slots;
}

uint32_t InventoryManager::GetCountFillSlotsInventory() {
  uint32_t slots = 0;
  // A thing of layout size 2 fills two slots and any other just one: three items, one of them big,
  // fill 4.
  for (const auto& item : GetItemInventory()) slots += item->layoutSize() == 2 ? 2 : 1;
  return slots;
}

bool InventoryManager::CanAddItem(const InventoryItemBase& item) {
  return GetBestLootCollectionForItem(item);
}

bool InventoryManager::CanAddItems(const Items& items) {
  // All items are tried together, since each might fit alone while there is no room for all of
  // them. CanAddItem answers only for a single one.
  return Trial().take(items);
}

bool InventoryManager::CanAddItems(const Rows& rows) {
  return Trial().take(rows);
}

bool InventoryManager::AddItem(InventoryItemBase* item, Items* storedItems, bool repaint) {
  if (!item) return false;
  // Currency takes no slot; it is picked up in its own way, without a search for a collection.
  if (dynamic_cast<CurrencyInventoryItem*>(item)) return item->PickupItem();
  ItemCollectionBase* collection = GetBestLootCollectionForItem(*item);
  if (!collection) {
    tellThatAllIsFull(*item, "Inventories is full");
    return false;
  }
  // The collection is chosen once, for the item as a whole, and all its stacks go there. The first
  // stack that is refused ends the loop, and those added before it stay.
  for (const auto& stack : InventoryItemUtility::EnforceMaxStackSize(item)) {
    if (!collection->AddItem(stack, storedItems, repaint)) return false;
  }
  return true;
}

bool InventoryManager::AddItem(ItemName item) {
  return AddItem(ItemManager::database()->item(item));
}

bool InventoryManager::AddItems(const Items& items, Items* storedItems, bool repaint) {
  // Sorted the same way as in the trial, so that the real adding follows the order that was found
  // to fit.
  const Items sorted = bigFirst(items);
  if (!CanAddItems(sorted)) return false;
  bool all = true;
  // AddItem stands before the && so that it is still called for the remaining items after one has
  // failed.
  for (const auto& item : sorted) all = AddItem(item, storedItems, repaint) && all;
  return all;
}

bool InventoryManager::AddItemAndRemove(InventoryItemBase* item, Items* storedItems, bool repaint) {
  if (!item) return false;
  // Having no collection at all is only logged; the player gets the message about full bags only
  // where there are bags.
  if (GetLootToCollections().empty()) {
    logInfo("Can't add item, no collectionso attached to this player");
    return false;
  }
  if (ItemCollectionBase* collection = GetBestLootCollectionForItem(*item)) {
    return collection->AddItemAndRemove(item, storedItems, repaint);
  }
  tellThatAllIsFull(*item, "Inventories");
  return false;
}

uint32_t InventoryManager::RemoveItem(uint32_t itemID, uint32_t amount, bool checkBank) {
  // The bank gives first and the bags only what is then missing, the reverse of the order in which
  // things are found.
  auto collections = checkBank ? GetBankCollections() : Collections();
  const auto loot = GetLootToCollections();
  collections.insert(collections.end(), loot.begin(), loot.end());
  uint32_t left = amount;
  for (ItemCollectionBase* collection : collections) {
    if (left) left -= collection->RemoveItem(itemID, left);
  }
  // Gives the number really removed, which can be less than asked: 3 when 5 were wanted and only 3
  // were there.
  return amount - left;
}

bool InventoryManager::CanRemoveItems(const Rows& rows) {
  return Trial().give(rows);
}

bool InventoryManager::CanRemoveItemsThenAdd(const Items& itemsToAdd, const Rows& itemsToRemoveFirst) {
  Trial trial;
  // Both steps use the same Trial, so room freed by what is given away counts for what comes in.
  return trial.give(itemsToRemoveFirst) && trial.take(itemsToAdd);
}

bool InventoryManager::RemoveItemsThenAdd(const Items& itemsToAdd, const Rows& itemsToRemoveFirst) {
  if (!CanRemoveItemsThenAdd(itemsToAdd, itemsToRemoveFirst)) return false;
  // Taken without the bank, because the check before it looks only at the loot collections.
  for (const ItemAmountRow& row : itemsToRemoveFirst) RemoveItem(row.item->ID(), row.amount, false);
  return AddItems(itemsToAdd);
}

bool InventoryManager::RemoveItemsThenAdd(const Rows& itemsToAdd, const Rows& itemsToRemoveFirst) {
  Trial trial;
  // Checked on the rows first, so that no items are made from them when the exchange can't happen.
  // The overload called below checks once more with the items themselves.
  if (!trial.give(itemsToRemoveFirst) || !trial.take(itemsToAdd)) return false;
  return RemoveItemsThenAdd(InventoryItemUtility::RowsToItems(itemsToAdd, true), itemsToRemoveFirst);
}

void InventoryManager::discard(ItemCollectionBase& collection, uint32_t slot) {
  // The reference is taken before the removal, because afterwards the slot no longer leads to the
  // item that has to be destroyed.
  const Ref<InventoryItemBase> item = collection.itemAt(slot);
  collection.RemoveItem(item);
  if (item) destroyNow(&item->object());
}

void InventoryManager::RemoveAllItemsInventory(bool doNotDeleteQuestItems) {
  for (ItemCollectionBase* collection : GetLootToCollections()) {
    for (const uint32_t slot : slotsToEmpty(*collection, doNotDeleteQuestItems)) discard(*collection, slot);
  }
}

float InventoryManager::GetCurrencyCount(uint32_t currencyID, bool checkBank) {
  float count = 0;
  for (const ItemCollectionBase* collection : lootAndBank(checkBank)) count += collection->GetCurrencyByID(currencyID);
  return count;
}

bool InventoryManager::CanAddCurrency(const CurrencyDecorator& currency) {
  const auto collections = GetLootToCollections();
  // One collection has to take the whole amount; room spread over several does not count.
  // AddCurrency goes by the same rule.
  return currency.currency && std::any_of(collections.begin(), collections.end(), [&](const auto* collection) {
           return collection->CanAddCurrency(currency.currency->ID, currency.amount);
         });
}

bool InventoryManager::CanRemoveCurrency(const CurrencyDecorator& currency, bool checkBank) {
  // Nothing, or less than nothing, can be removed even without a currency. For a real amount a
  // missing currency means no.
  return currency.amount <= 0 ||
         (currency.currency && GetCurrencyCount(currency.currency->ID, checkBank) >= currency.amount);
}

bool InventoryManager::AddCurrency(const CurrencyDecorator& currency) {
  for (ItemCollectionBase* collection : GetLootToCollections()) {
    if (currency.currency && collection->CanAddCurrency(currency.currency->ID, currency.amount)) {
      return collection->AddCurrency(*currency.currency, currency.amount);
    }
  }
  return false;
}

bool InventoryManager::RemoveCurrency(const CurrencyDecorator& currency, bool checkBank) {
  if (!CanRemoveCurrency(currency, checkBank)) return false;
  float left = currency.amount;
  for (ItemCollectionBase* collection : lootAndBank(checkBank)) {
    // Each collection gives what it has until the amount is reached: for 50, with 30 in the bag
    // and 40 in the bank, 30 and then 20 are taken. A negative amount passes the check above but
    // gives no positive part, so nothing is removed.
    const float part = currency.currency ? std::min(left, collection->GetCurrency(*currency.currency)) : 0;
    if (part > 0) collection->RemoveCurrency(*currency.currency, part);
    left -= std::max(part, 0.0f);
  }
  return true;
}

}  // namespace Framework::Inventory
