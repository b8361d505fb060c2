#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/content/asset.h"
#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"
#include "game/inventory/items/item_enums.h"
#include "game/inventory/items/item_name.h"
#include "game/inventory/items/stat_definition.h"

namespace Framework::Inventory {

// Food, weapons, resources.
class ItemCategory : public Asset {
 public:
  uint32_t ID = 0;  // an ItemNameCategory
  std::string name;
  std::string icon;
  float cooldownTime = 0;
  float lastUsageTime = 0;

  FIELDS(ID, name, icon, cooldownTime)
};

// The tier of an item: 0 for common things, 9 for the best there are.
class ItemRarity : public Asset {
 public:
  uint32_t ID = 0;
  std::string name;
  Colour color = Colour(1, 1, 1);

  FIELDS(ID, name, color)
};

// What kind of equipment a thing is, and so where it is worn.
class EquipmentType : public Asset {
 public:
  uint32_t ID = 0;
  std::string name;
  EquipmentName equipmentName = EquipmentName::Head;
  std::vector<std::string> blockTypes;  // what can't be worn beside it

  FIELDS(name, equipmentName, blockTypes)
};

// Money that collections hold. The survivor's own gold, caps and credits are kept by the game manager.
class CurrencyDefinition : public Asset {
 public:
  struct Conversion {
    Ref<CurrencyDefinition> currency;
    float factor = 1;  // how much of the other one this is worth

    FIELDS(currency, factor)
  };

  uint32_t ID = 0;
  std::string singleName;
  std::string pluralName;
  std::string icon;
  std::vector<Conversion> currencyConversions;

  FIELDS(ID, singleName, pluralName, icon, currencyConversions)
};

struct CurrencyDecorator {
  Ref<CurrencyDefinition> currency;
  float amount = 0;

  FIELDS(currency, amount)
};

// Everything that can be carried, worn, built, crafted or eaten. It is read from content/items when first asked for.
class ItemDatabase : public Asset {
 public:
  std::vector<InventoryItemBase*> items;  // templates, by their id
  std::vector<ItemRarity*> rarities;      // by their id
  std::vector<ItemCategory*> categories;  // by their id
  std::vector<StatDefinition*> statDefinitions;
  std::vector<EquipmentType*> equipmentTypes;
  std::vector<CurrencyDefinition*> currencies;
  std::vector<CraftingCategory*> craftingCategories;  // by BlueprintCategory

  InventoryItemBase* item(ItemName name) const { return item(static_cast<int64_t>(name)); }
  InventoryItemBase* item(int64_t id) const;  // none where there is no such item
  InventoryItemBase* item(std::string_view name) const;
  // By its own name, "Movement Speed", or that of the field that stands for it, "statMovementSpeed".
  StatDefinition* stat(std::string_view name) const;

 private:
  friend class ItemDatabaseReader;

  std::vector<std::unique_ptr<Referable>> owned_;
};

// Where the item database is to be found.
class ItemManager {
 public:
  static ItemDatabase* database();
  static void SetDatabase(ItemDatabase* database);  // another one, for this run
};

}  // namespace Framework::Inventory
