#pragma once

#include <functional>
#include <list>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/raid_factions.h"
#include "game/core/names/short_names.h"
#include "game/inventory/items/item_database.h"
#include "game/inventory/items/item_enums.h"
#include "game/inventory/items/item_name.h"
#include "game/inventory/items/stat_decorator.h"

namespace Framework::Inventory {

// An item and how many of it: what a recipe needs, what a reward brings.
struct ItemAmountRow {
  Ref<InventoryItemBase> item;
  uint32_t amount = 0;

  FIELDS(item, amount)
};

// One entry of an item's context menu.
struct ItemUsability {
  std::string actionName;
  std::function<void(InventoryItemBase*)> useItemCallback;
  bool isActive = false;
};

// One row of the panel that tells about an item.
struct ItemInfoRow {
  std::string title;
  std::string text;
  Ref<StatDefinition> stat;  // whose value it is, if any
};

// What a modification does to a weapon that accepts it.
struct WeaponModificationSettings {
  WeaponModification WeaponMod = WeaponModification::None;
  WeaponModificationSlot ModificationSlot = WeaponModificationSlot::Barrel;
  int Damage = 0;
  float AttackSpeed = 0;
  float Range = 0;
  int Durability = 0;
  bool SwitchWeaponType = false;
  std::string NewWeaponType;
  WeaponSubtype NewWeaponSubtype = WeaponSubtype::None;
  Vector3 NewWeaponRotation;

  // The values of a weapon with all the parts that it has.
  static int GetWeaponDamageStat(const InventoryItemBase& weapon);
  static float GetWeaponAttackSpeedStat(const InventoryItemBase& weapon);
  static float GetWeaponRangeStat(const InventoryItemBase& weapon);
  static int GetWeaponFlatDurabilityStat(const InventoryItemBase& weapon);

  FIELDS(WeaponMod, ModificationSlot, Damage, AttackSpeed, Range, Durability, SwitchWeaponType, NewWeaponType,
         NewWeaponSubtype, NewWeaponRotation)
};

// One stack of one kind of item. Each kind is a template in the item database; what somebody holds is a copy with its
// own stack, wear, repairs and modifications. Copies lie switched off under the inventory manager until they are used
// up.
class InventoryItemBase : public Component {
 public:
  using InfoRows = std::list<std::vector<ItemInfoRow>>;  // in blocks
  static constexpr int kRefused = -2;                    // what `Use` answers; other negative answers refuse too

  static inline PerRun<std::vector<std::function<bool(const InventoryItemBase&)>>> canUseItemConditionals;

  // Where it lies.
  uint32_t index = 0;
  Ref<ItemCollectionBase> itemCollection;

  // What it is.
  uint32_t ID() const { return _id; }
  bool Is(ItemName kind) const { return _id == static_cast<uint32_t>(kind); }
  bool Equals(const InventoryItemBase* other, bool checkLocation = true) const;
  const std::string& name() const { return _name; }  // the same in every language: "Raw Meat"
  std::string nameLocalize() const;
  std::string nameKeyLocalize() const { return "Items_Name/Item_" + std::to_string(_id); }
  std::string description() const;
  std::string descriptionKeyLocalize() const { return "Items_Desc/Item_" + std::to_string(_id); }
  std::string description2() const;
  std::string categoryName() const { return category ? category->name : ""; }
  std::string categoryNameLocalize() const;
  bool IsOf(ItemNameCategory kind) const { return category && category->ID == static_cast<uint32_t>(kind); }
  bool isRepairKit() const { return !mends.empty(); }
  uint32_t roomLeft() const { return maxStackSize > currentStackSize ? maxStackSize - currentStackSize : 0; }
  const std::string& icon() const { return iconResources; }
  uint32_t layoutSize() const { return layoutSizeCols * layoutSizeRows; }
  bool HasStat(const StatDecorator& stat) const;
  bool IsInstanceObject() const { return !object().isTemplate(); }
  // A new copy that is switched off, in the scene or under a parent. A template's modifications come with it.
  InventoryItemBase& CreateCopy(Object* parent = nullptr);

  Ref<ItemCategory> category;
  Ref<ItemRarity> rarity;
  std::string iconResources;
  Ref<Object> dropObject;  // what lies in the world when it is dropped
  uint32_t layoutSizeCols = 1;
  uint32_t layoutSizeRows = 1;
  float weight = 0;
  uint32_t requiredLevel = 0;
  std::vector<StatDecorator> stats;  // also its price, its maximum wear and its chances in the shops
  std::vector<StatRequirement> usageRequirement;
  CurrencyDecorator buyPrice;
  CurrencyDecorator sellPrice;
  bool isDroppable = true;
  bool isSellable = true;
  bool isStorable = true;
  RaidFactions ItemFaction = RaidFactions::None;
  ::WeaponType weaponType = ::WeaponType::None;
  ::MeleeType MeleeType = ::MeleeType::None;
  ::WeaponSubtype WeaponSubtype = ::WeaponSubtype::None;
  bool baseForCraft = false;
  bool fuel = false;
  bool isUniqueQuestItem = false;
  std::vector<BodyParts> UsedBodyParts;  // what clothes cover
  Ref<InventoryItemBase> leaves;         // an empty bottle stays where this was used up
  std::vector<Ref<ItemCategory>> mends;  // what a repair kit is for
  bool isCorePart = false;               // is always left of what is taken apart
  bool isTooGoodToMelt = false;          // benches list no recipe that would need it
  bool cutsOffLimbs = true;              // as most weapons do
  bool takesSticker = false;             // as the boxes at home do
  std::string unlocks;                   // the setting that becomes true when this is a reward

  // What shops and thieves make of it.
  CreditShelf creditShelf = CreditShelf::None;
  uint32_t shopPieces = 0;  // that are sold together; 0: one to five
  int creditPrice = 0;      // 0: by its coins
  bool isSoldAsNew = false;
  bool isOnBarMenu = false;
  bool isSparedByThieves = false;
  bool isSparedByGuards = false;

  // How many.
  uint32_t maxStackSize = 1;
  uint32_t currentStackSize = 1;

  // Wear counts up from 0; at the maximum the item is broken.
  int durability() const { return _durability; }
  virtual void SetDurability(int wear) { _durability = wear; }
  int MaxDurability() const;
  float DurabilityPercentage() const;  // 1 for a new one, 0 for a broken one
  bool IsBroken() const { return _durability >= MaxDurability(); }
  // Callers pass the wear as a negative number. Answers whether the item is broken now.
  bool ChangeDurability(int value);
  int RepairCount() const { return static_cast<int>(statValue(stats, "Repair Count")); }
  int repair = 0;
  int maxRepair = 100;

  // Modifications, one in each slot of the weapon.
  std::vector<WeaponModificationSlot> AvailableWeaponModificationSlots;
  std::vector<WeaponModificationSettings> WeaponModifications;           // those it accepts
  WeaponModification WeaponModificationType = WeaponModification::None;  // the one that a part is
  const std::vector<WeaponModification>& InstalledWeaponModifications() const { return _installedWeaponModifications; }
  void SetInstalledWeaponModifications(
      const std::vector<WeaponModification>& modifications);  // adds; an empty list clears
  bool CanInstallWeaponModification(WeaponModification mod) const;
  bool AddWeaponModification(WeaponModification mod);
  void InstallAllMods();
  int AdditionalDurability() const;

  // A pause between two uses, shared by the category or not.
  float cooldownTime() const;
  float lastUsageTime() const;
  void SetLastUsageTime(float time);
  bool isInCooldown() const { return isInCooldown(cooldownTime()); }
  float cooldownFactor() const;
  bool isInCooldown2() const { return isInCooldown(1); }
  float cooldownFactor2() const;
  bool useCategoryCooldown = true;
  float ownCooldownTime = 0;

  // Prices, derived from its coins, its kind, its wear and the trader's offers.
  float Coins() const;
  int ReputationCoins() const { return static_cast<int>(statValue(stats, "Reputation Coins")); }
  int CapCoins() const { return CoinsValueCalculation("Probability CapShop"); }
  int CoinsValueCalculation(std::string_view statName) const;
  int CreditCoins() const;
  int CalculateValueCreditCoins(int itemNameCategory) const;
  int ArenaCreditCoins() const { return CreditCoins(); }
  int Arena2CreditCoins() const;
  float ProbabilityCapShop() const;  // how often a shop has it
  float ProbabilityCreditShop() const { return statValue(stats, "Probability CreditShop"); }
  float ProbabilityArenaCreditShop() const;

  // What can be done with it.
  virtual std::vector<ItemUsability> GetUsabilities();
  virtual bool VerifyCustomUseConditionals() const;
  virtual bool CanUse();  // tells the player why not
  virtual int Use();      // 0 or more: used
  virtual void NotifyItemUsed(uint32_t amount, bool alsoNotifyCollection);
  virtual bool CanPickupItem() const;
  virtual bool PickupItem();
  virtual void NotifyItemPickedUp() {}
  // Leaves it at the player's feet, or at a place; answers what lies there then, if anything does.
  virtual Object* Drop();
  virtual Object* Drop(Vector3 position, Rotation rotation);
  void NotifyItemDropped(Object* dropObj, bool notifyCollection = true);
  virtual bool UnstackItem(uint32_t amount);
  virtual bool UnstackItem(ItemCollectionBase* toCollection, uint32_t toSlot, uint32_t amount);

  // The panels that tell about it.
  virtual InfoRows GetInfo();
  virtual InfoRows GetInfo2();
  InfoRows GetInfo2(const std::vector<WeaponModification>& previewWeaponMods);

  std::string ToString() const { return "#" + std::to_string(_id) + " " + _name; }

  FIELDS(_id, _name, category, rarity, iconResources, dropObject, layoutSizeCols, layoutSizeRows, weight, requiredLevel,
         stats, usageRequirement, buyPrice, sellPrice, isDroppable, isSellable, isStorable, ItemFaction, weaponType,
         MeleeType, WeaponSubtype, baseForCraft, fuel, isUniqueQuestItem, UsedBodyParts, leaves, mends, isCorePart,
         isTooGoodToMelt, cutsOffLimbs, takesSticker, unlocks, creditShelf, shopPieces, creditPrice, isSoldAsNew,
         isOnBarMenu, isSparedByThieves, isSparedByGuards, maxStackSize, currentStackSize, _durability, _maxDurability,
         repair, maxRepair, AvailableWeaponModificationSlots, WeaponModifications, WeaponModificationType,
         _installedWeaponModifications, useCategoryCooldown, ownCooldownTime)

 protected:
  virtual void onBroken() {}
  void repaintSlot();

 private:
  friend class ItemDatabaseReader;

  bool isInCooldown(float seconds) const;
  const WeaponModificationSettings* settingsOf(WeaponModification mod) const;

  uint32_t _id = 0;
  std::string _name;
  int _durability = 0;
  int _maxDurability = 100;  // where no stat says another
  std::vector<WeaponModification> _installedWeaponModifications;
};

}  // namespace Framework::Inventory
