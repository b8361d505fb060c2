#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/windows/lang_database.h"

class Sound;

namespace Corvane::Inventory {
class ModificationWindowUI;
class SlotMachineUI;
}  // namespace Corvane::Inventory

namespace Framework::Inventory {

class ConfirmationDialog;
class IntValDialog;
class InventoryContextMenu;

// The one way to everything that the survivor carries: it counts, finds, adds and removes items over all his
// collections, and knows what he wears. It also keeps the objects of all items that lie in some collection.
class InventoryManager : public Component {
 public:
  using Items = ItemCollectionBase::Items;
  using Rows = ItemCollectionBase::Rows;
  using Collections = std::vector<ItemCollectionBase*>;

  static inline PerRun<Ref<InventoryManager>> instance;
  static inline PerRun<bool> wasInventoryLoaded;  // what the survivor carried is back from the saved game
  static LangDatabase& langDatabase();            // what the inventory says to the player

  // The survivor's collections, tried in the order of their registration: where loot goes, what he wears, his bank.
  static void AddInventoryCollection(ItemCollectionBase& collection);
  static void RemoveInventoryCollection(ItemCollectionBase& collection);
  static bool IsInventoryCollection(const ItemCollectionBase* collection);
  static void AddEquipCollection(CharacterUI& collection);
  static void RemoveEquipCollection(CharacterUI& collection);
  static bool IsEquipToCollection(const ItemCollectionBase* collection);
  static void AddBankCollection(ItemCollectionBase& collection);
  static void RemoveBankCollection(ItemCollectionBase& collection);
  static Collections GetLootToCollections();
  static std::vector<CharacterUI*> GetEquipToCollections();
  static Collections GetBankCollections();
  static ItemCollectionBase* GetBestLootCollectionForItem(const InventoryItemBase& item);

  // Counting and finding.
  static uint32_t GetItemCount(int64_t itemID, bool checkBank);
  static uint32_t GetItemCount(ItemName item, bool checkBank) {
    return GetItemCount(static_cast<int64_t>(item), checkBank);
  }
  static uint32_t GetItemCountLike(const InventoryItemBase& item, bool checkBank) {
    return GetItemCount(static_cast<int64_t>(item.ID()), checkBank);
  }
  static InventoryItemBase* Find(uint32_t itemID, bool checkBank);
  static InventoryItemBase* FindLike(const InventoryItemBase& item, bool checkBank) {
    return Find(item.ID(), checkBank);
  }
  static Items FindAll(uint32_t itemID, bool checkBank);
  static Items FindAllLike(const InventoryItemBase& item, bool checkBank) { return FindAll(item.ID(), checkBank); }
  static Items GetItemInventory();
  static InventoryItemBase* FindItemInventory(uint32_t itemID) { return Find(itemID, false); }
  static InventoryItemBase* FindItemInventory(ItemName item) { return Find(static_cast<uint32_t>(item), false); }
  static InventoryItemBase* FindItemInventory(const std::vector<uint32_t>& ids);
  static InventoryItemBase* FindItemNotBrokenInventory(uint32_t itemID);
  static uint32_t GetCountSlotsInventory();
  static uint32_t GetCountFillSlotsInventory();  // a big item fills two
  static uint32_t GetCountEmptySlotsInventory() { return GetCountSlotsInventory() - GetCountFillSlotsInventory(); }

  // Adding. Whole or not at all; a refusal tells the player that his bag is full.
  static bool CanAddItem(const InventoryItemBase& item);
  static bool CanAddItem(const ItemAmountRow& row) { return CanAddItems(Rows{row}); }
  static bool CanAddItems(const Items& items);
  static bool CanAddItems(const Rows& rows);
  static bool AddItem(InventoryItemBase* item, Items* storedItems = nullptr, bool repaint = true);
  static bool AddItem(ItemName item);
  static bool AddItems(const Items& items, Items* storedItems = nullptr, bool repaint = true);
  static bool AddItemAndRemove(InventoryItemBase* item, Items* storedItems = nullptr, bool repaint = true);

  // Removing answers how many units it took; the bank's go first.
  static uint32_t RemoveItem(uint32_t itemID, uint32_t amount, bool checkBank);
  static uint32_t RemoveItem(ItemName item, uint32_t amount, bool checkBank) {
    return RemoveItem(static_cast<uint32_t>(item), amount, checkBank);
  }
  static bool CanRemoveItems(const Rows& rows);
  static bool CanRemoveItemsThenAdd(const Items& itemsToAdd, const Rows& itemsToRemoveFirst);
  static bool RemoveItemsThenAdd(const Items& itemsToAdd, const Rows& itemsToRemoveFirst);
  static bool RemoveItemsThenAdd(const Rows& itemsToAdd, const Rows& itemsToRemoveFirst);
  static void RemoveAllItemsInventory(bool doNotDeleteQuestItems);
  static void RemoveAllItemsInventoryWithoutQuestItems() { RemoveAllItemsInventory(true); }

  // What he wears, and the pockets of his skill bar.
  static InventoryItemBase* GetCurrentEquippableItem(EquipmentName equipment, int index);
  static InventoryItemBase* GetCurrentEquippableItem(std::string_view equipmentName, int index);
  static InventoryItemBase* GetCurrentSkillbarItem(int index);
  static Items GetAllSkillbarItems();
  static Items GetAllCurrentEquippableItemsInventory();
  static void RemoveAllCurrentEquippableItems(bool doNotDeleteQuestItems);
  static void RemoveAllCurrentEquippableItemsWithoutQuestItems() { RemoveAllCurrentEquippableItems(true); }
  static void SetCurrentEquippableItem(InventoryItemBase* item);
  static void SetCurrentSkillbarItem(InventoryItemBase* item);
  static void SetCurrentSkillbarItem(InventoryItemBase* item, uint32_t slot);
  static void SetCurrentSkillbarItem(ItemName item, uint32_t slot, uint32_t amount);
  static void EquipItemVisually();
  static void PlaySound(Sound* sound);  // of the inventory itself, from nowhere in the world

  // Blueprints.
  static std::vector<CraftingBlueprint*> GetBlueprints(BlueprintCategory category);
  static std::vector<CraftingBlueprint*> GetBuildingBlueprints();
  static std::vector<CraftingBlueprint*> GetBuildingBlueprints(int level);
  static std::vector<CraftingBlueprint*> GetFurnitureBlueprints();
  static std::vector<CraftingBlueprint*> GetMechanismBlueprints();
  static std::vector<CraftingBlueprint*> GetAllBuildingBlueprints();
  static CraftingBlueprint* GetBuildingBlueprint(std::string_view name);

  // The framework's own money.
  static float GetCurrencyCount(uint32_t currencyID, bool checkBank);
  static bool CanAddCurrency(const CurrencyDecorator& currency);
  static bool CanRemoveCurrency(const CurrencyDecorator& currency, bool checkBank);
  static bool AddCurrency(const CurrencyDecorator& currency);
  static bool RemoveCurrency(const CurrencyDecorator& currency, bool checkBank);

  // The windows that the inventory itself turns to; each other window is found through its own class.
  Ref<NoticeUI> notice;
  Ref<ConfirmationDialog> confirmationDialog;
  Ref<IntValDialog> unstackDialog;
  Ref<InventoryContextMenu> contextMenu;
  Ref<UIWindow> playerDamageTaken;  // warns him while he looks into his bag
  Ref<Object> uiRoot;               // the canvas with all of them

  // These two are made when they are first needed; none before, unless it is to be made now.
  static Corvane::Inventory::ModificationWindowUI* GetModificationWindowUI(bool needCreateIfDoesntExist);
  static Corvane::Inventory::SlotMachineUI* GetSlotMachineWindowUI(bool needCreateIfDoesntExist);

  // Where the objects of a collection's items lie, switched off.
  Object* ObjectsParent(std::string_view collectionName) const;
  Ref<Object> collectionObjectsParent;
  Ref<Object> inventoryObjectsParent;
  Ref<Object> battlePassObjectsParent;
  Ref<Object> craftFromBoxObjectsParent;

  void onCreate() override;

 private:
  static void discard(ItemCollectionBase& collection, uint32_t slot);
};

}  // namespace Framework::Inventory
