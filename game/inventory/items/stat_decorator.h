#pragma once

#include <string>
#include <vector>

#include "game/core/names/short_names.h"
#include "game/inventory/items/stat_definition.h"

namespace Framework::Inventory {

// One value that an item has of a stat, and how it acts on who uses or wears the item.
class StatDecorator {
 public:
  using ActionEffect = Framework::Inventory::ActionEffect;

  Ref<StatDefinition> stat;
  std::string value;      // a number, a flag, or a text such as "3-5"
  bool isFactor = false;  // 1.1 is 10 % more
  ActionEffect actionEffect = ActionEffect::Restore;

  int intValue() const;
  void SetIntValue(int number);
  float floatValue() const;
  void SetFloatValue(float number);
  bool isSingleValue() const;
  const std::string& stringValue() const { return value; }
  bool boolValue() const;
  void SetBoolValue(bool flag);

  bool operator==(const StatDecorator& other) const;
  std::string ToString() const;

  bool isOf(const StatDefinition* definition) const;  // by name; false where either is missing
  bool isOf(std::string_view statName) const;

  // Whether the player has as much of the stat as this takes away.
  bool CanDoDecrease(const InventoryPlayer* player) const;

  FIELDS(stat, value, isFactor, actionEffect)
};

// The value of the first one of that stat, 0 without one.
float statValue(const std::vector<StatDecorator>& stats, const StatDefinition* definition);
float statValue(const std::vector<StatDecorator>& stats, std::string_view statName);

// What a player's stat has to be before an item can be used or a thing be crafted.
class StatRequirement {
 public:
  MEMBER_ENUM(FilterType, HigherThan, LowerThan, ExactMatch)
  MEMBER_ENUM(ValueType, CurrentValue, Level)

  Ref<StatDefinition> stat;
  float value = 0;
  ValueType valueType = ValueType::CurrentValue;
  FilterType filterType = FilterType::HigherThan;  // or just as much

  bool CanUse(const InventoryPlayer* player) const;

  FIELDS(stat, value, valueType, filterType)
};

}  // namespace Framework::Inventory
