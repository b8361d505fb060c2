/*
 * Reads and compares stat values that are stored as text, and tests them against a player's live
 * stats. The getters parse the text at each call and the setters write it back, so the text is the
 * only state. StatDecorator asks whether a player can afford a decrease, StatRequirement whether
 * his value or level passes a condition; both answer no without a player or a live stat.
 */
#include "game/inventory/items/stat_decorator.h"

#include "engine/text/numbers.h"
#include "game/inventory/survivor/inventory_player.h"

namespace Framework::Inventory {

int StatDecorator::intValue() const {
  // Text that is no number counts as 0; isSingleValue() tells such text from a real zero.
  return fromText<int>(value).value_or(0);
}

void StatDecorator::SetIntValue(int number) {
  value = toText(number);
}

float StatDecorator::floatValue() const {
  return fromText<float>(value).value_or(0);
}

void StatDecorator::SetFloatValue(float number) {
  value = toText(number);
}

bool StatDecorator::isSingleValue() const {
  return fromText<float>(value).has_value();
}

bool StatDecorator::boolValue() const {
  return fromText<bool>(value).value_or(false);
}

void StatDecorator::SetBoolValue(bool flag) {
  value = flag ? "true" : "false";
}

// Two decorators without a stat are equal whatever their values. Otherwise stats are matched by
// name and category, not by address, and values as text, so "1" and "1.0" differ.
bool StatDecorator::operator==(const StatDecorator& other) const {
  if (!stat || !other.stat) return !stat && !other.stat;
  return isOf(other.stat) && stat->category == other.stat->category && value == other.value &&
         isFactor == other.isFactor && actionEffect == other.actionEffect;
}

std::string StatDecorator::ToString() const {
  return stat ? stat->ToString(floatValue()) : value;
}

bool StatDecorator::isOf(const StatDefinition* definition) const {
  return definition && isOf(definition->statName);
}

bool StatDecorator::isOf(std::string_view statName) const {
  return stat && stat->statName == statName;
}

bool StatDecorator::CanDoDecrease(const InventoryPlayer* player) const {
  const IStat* live = player ? player->stats().Get(stat) : nullptr;
  // Having exactly enough will do: 5 held allows a decrease of 5.
  return live && live->currentValue() >= floatValue();
}

namespace {

// The first match counts and nothing is summed: entries of 3 and 4 for one stat give 3. A result
// of 0 may also mean that the stat isn't listed.
template <class Wanted>
float firstValue(const std::vector<StatDecorator>& stats, Wanted wanted) {
  for (const StatDecorator& stat : stats) {
    if (stat.isOf(wanted)) return stat.floatValue();
  }
  return 0;
}

}  // namespace

float statValue(const std::vector<StatDecorator>& stats, const StatDefinition* definition) {
  return firstValue(stats, definition);
}

float statValue(const std::vector<StatDecorator>& stats, std::string_view statName) {
  return firstValue(stats, statName);
}

bool StatRequirement::CanUse(const InventoryPlayer* player) const {
  const IStat* live = player ? player->stats().Get(stat) : nullptr;
  if (!live) return false;
  const float held =
      valueType == ValueType::Level ? static_cast<float>(live->currentLevelIndex()) : live->currentValue();
  // Both bounds are inclusive, so HigherThan with 5 accepts 5. For a level it is the index that is
  // compared, not the stat's value.
  switch (filterType) {
    case FilterType::HigherThan:
      return held >= value;
    case FilterType::LowerThan:
      return held <= value;
    case FilterType::ExactMatch:
      return held == value;
  }
  return false;
}

}  // namespace Framework::Inventory
