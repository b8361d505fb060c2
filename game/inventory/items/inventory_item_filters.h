#pragma once

#include <string>
#include <vector>

#include "game/inventory/items/inventory_item_base.h"

namespace Framework::Inventory {

// One condition on an item: that it is food, that it weighs less than something.
class ItemFilter {
 public:
  MEMBER_ENUM(RestrictionType, Type, Category, Rarity, Stat, Droppable, Sellable, Storable, Weight)
  MEMBER_ENUM(FilterType, Equal, NotEqual, GreatherThan, LessThan)

  RestrictionType restrictionType = RestrictionType::Type;
  FilterType filterType = FilterType::Equal;
  Ref<ItemCategory> categoryValue;
  Ref<StatDefinition> statDefinitionValue;
  Ref<ItemRarity> rarityValue;
  std::string stringValue;  // the class of items
  bool boolValue = false;
  float floatValue = 0;

  bool IsItemAbidingFilter(const InventoryItemBase& item) const;

  FIELDS(restrictionType, filterType, categoryValue, statDefinitionValue, rarityValue, stringValue, boolValue,
         floatValue)
};

// What a collection or a slot accepts.
class InventoryItemFilters {
 public:
  MEMBER_ENUM(FiltersMatchType, MatchAll, MatchAny)

  std::vector<ItemFilter> filters;
  FiltersMatchType matchType = FiltersMatchType::MatchAll;

  bool IsItemAbidingFilters(const InventoryItemBase& item) const;

  FIELDS(filters, matchType)
};

}  // namespace Framework::Inventory
