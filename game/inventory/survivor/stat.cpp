/*
 * Works out one stat from a raw value and a raw maximum, each with a factor of its own. Apart from
 * Reset(), whatever sets one of these four goes through change(), which applies it, cuts the value
 * down to the maximum and fires the event. The variants that take a difference add it to what is
 * there and hand on to the setters. Experience can raise the level, and a new level can bring a
 * new maximum.
 */
#include "game/inventory/survivor/stat.h"

#include <algorithm>

#include "game/inventory/items/stat_definition.h"

namespace Framework::Inventory {

IStat::IStat(StatDefinition& definition) : definition_(&definition) {
  Reset();
}

float IStat::currentValueNormalized() const {
  return currentMaxValue() > 0 ? currentValue() / currentMaxValue() : 0;
}

void IStat::Reset() {
  // Written straight into the fields, so a reset tells no listener.
  currentFactor_ = 1;
  currentFactorMax_ = 1;
  currentMaxValueRaw_ = definition_->maxValue;
  currentValueRaw_ = std::min(definition_->baseValue, definition_->maxValue);
  currentExperience_ = 0;
  currentLevelIndex_ = definition_->startLevel;
}

template <class Change>
void IStat::change(bool fireEvents, Change change) {
  // Who shows 90 of 100 wants to know of a new maximum, too.
  const std::pair before(currentValue(), currentMaxValue());
  change();
  // The value is raw times factor, so the limit has to be divided by the factor: with a maximum of
  // 100 and a factor of 2, a raw 80 becomes 50. The check also keeps out a division by 0.
  if (currentFactor_ > 0) currentValueRaw_ = std::min(currentValueRaw_, currentMaxValue() / currentFactor_);
  if (fireEvents && before != std::pair(currentValue(), currentMaxValue())) OnValueChanged(this);
}

void IStat::SetCurrentValueRaw(float value, bool fireEvents) {
  change(fireEvents, [&] { currentValueRaw_ = value; });
}

void IStat::ChangeCurrentValueRaw(float value, bool fireEvents) {
  SetCurrentValueRaw(currentValueRaw_ + value, fireEvents);
}

void IStat::SetMaxValueRaw(float value, bool andIncreaseCurrentValue, bool fireEvents) {
  change(fireEvents, [&] {
    // Needs the old maximum, so it comes first: 80 of 100 becomes 100 of 120.
    if (andIncreaseCurrentValue) currentValueRaw_ += value - currentMaxValueRaw_;
    currentMaxValueRaw_ = value;
  });
}

void IStat::ChangeMaxValueRaw(float value, bool andIncreaseCurrentValue, bool fireEvents) {
  SetMaxValueRaw(currentMaxValueRaw_ + value, andIncreaseCurrentValue, fireEvents);
}

void IStat::SetFactor(float value, bool fireEvents) {
  change(fireEvents, [&] { currentFactor_ = value; });
}

void IStat::ChangeFactor(float value, bool fireEvents) {
  SetFactor(currentFactor_ + value, fireEvents);
}

void IStat::SetFactorMax(float value, bool andIncreaseCurrentValue, bool fireEvents) {
  change(fireEvents, [&] {
    if (andIncreaseCurrentValue) currentFactor_ += value - currentFactorMax_;
    currentFactorMax_ = value;
  });
}

void IStat::ChangeFactorMax(float value, bool andIncreaseCurrentValue, bool fireEvents) {
  SetFactorMax(currentFactorMax_ + value, andIncreaseCurrentValue, fireEvents);
}

void IStat::SetLevel(int index, bool setMaxValueToLevelMaxValue, bool fireEvents) {
  const int last = static_cast<int>(definition_->levels.size()) - 1;
  const int level = std::clamp(index, 0, std::max(last, 0));
  if (level == currentLevelIndex_) return;
  currentLevelIndex_ = level;
  // Without any levels, last is -1 and level is 0, so this check keeps levels[0] from being read.
  if (setMaxValueToLevelMaxValue && level <= last)
    SetMaxValueRaw(definition_->levels[level].maxValue, false, fireEvents);
  if (fireEvents) OnLevelChanged(this);
}

void IStat::IncreaseLevel(bool setMaxValueToLevelMaxValue, bool fireEvents) {
  SetLevel(currentLevelIndex_ + 1, setMaxValueToLevelMaxValue, fireEvents);
}

void IStat::DecreaseLevel(bool setMaxValueToLevelMaxValue, bool fireEvents) {
  SetLevel(currentLevelIndex_ - 1, setMaxValueToLevelMaxValue, fireEvents);
}

void IStat::SetExperience(float experience, bool fireEvents) {
  if (experience == currentExperience_) return;
  currentExperience_ = experience;
  if (fireEvents) OnExperienceChanged(this);
  if (!definition_->autoProgressLevels) return;

  int reached = 0;
  // Goes through all levels without stopping, and the last one whose demand is met wins: with 0,
  // 100 and 250 required, 120 reaches level 1.
  for (int level = 0; level < static_cast<int>(definition_->levels.size()); ++level) {
    if (experience >= definition_->levels[level].experienceRequired) reached = level;
  }
  // Only upwards: losing experience takes no level away.
  if (reached > currentLevelIndex_) SetLevel(reached, true, fireEvents);
}

void IStat::ChangeExperience(float experience, bool fireEvents) {
  SetExperience(currentExperience_ + experience, fireEvents);
}

}  // namespace Framework::Inventory
