/*
 * Decides whether an item passes a list of conditions. The list joins the answers of its filters
 * by all or by any; each filter picks the property by restrictionType and the comparison by
 * filterType, and reads only the value fields that belong to its restriction.
 */
#include "game/inventory/items/inventory_item_filters.h"

#include <algorithm>

namespace Framework::Inventory {

bool InventoryItemFilters::IsItemAbidingFilters(const InventoryItemBase& item) const {
  // Without filters everything is accepted. any_of gives false for an empty list, so MatchAny
  // would refuse every item without this line.
  if (filters.empty()) return true;
  const auto accepts = [&](const ItemFilter& filter) { return filter.IsItemAbidingFilter(item); };
  return matchType == FiltersMatchType::MatchAll ? std::all_of(filters.begin(), filters.end(), accepts)
                                                 : std::any_of(filters.begin(), filters.end(), accepts);
}

bool ItemFilter::IsItemAbidingFilter(const InventoryItemBase& item) const {
  // Knows only Equal and NotEqual. GreatherThan and LessThan give false here, so a rarity or flag
  // filter with either of them refuses every item.
  const auto matches = [&](bool same) {
    return (filterType == FilterType::Equal && same) || (filterType == FilterType::NotEqual && !same);
  };
  switch (restrictionType) {
    case RestrictionType::Type:
      return matches(item.classInfo().shortName() == stringValue);
    case RestrictionType::Category:
      return matches(item.category == categoryValue);
    case RestrictionType::Rarity:
      return matches(item.rarity == rarityValue);
    case RestrictionType::Stat: {
      const auto found = std::find_if(item.stats.begin(), item.stats.end(),
                                      [&](const StatDecorator& stat) { return stat.isOf(statDefinitionValue); });
      const bool has = found != item.stats.end();
      if (filterType == FilterType::GreatherThan) return has && found->floatValue() > floatValue;
      // A missing stat counts as less than whatever floatValue is, but never as greater.
      if (filterType == FilterType::LessThan) return !has || found->floatValue() < floatValue;
      // Equal and NotEqual ask only whether the item has the stat; its value is not compared.
      return matches(has);
    }
    case RestrictionType::Droppable:
      return matches(item.isDroppable == boolValue);
    case RestrictionType::Sellable:
      return matches(item.isSellable == boolValue);
    case RestrictionType::Storable:
      return matches(item.isStorable == boolValue);
    case RestrictionType::Weight:
      if (filterType == FilterType::GreatherThan) return item.weight > floatValue;
      if (filterType == FilterType::LessThan) return item.weight < floatValue;
      return matches(item.weight == floatValue);
  }
  return false;
}

}  // namespace Framework::Inventory
