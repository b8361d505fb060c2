#pragma once

#include "engine/core/event.h"
#include "engine/core/ref.h"
#include "game/core/names/short_names.h"

namespace Framework::Inventory {

// One live value of a character: health, armour, a perk. It never passes its maximum, but may fall below 0: whoever
// listens decides what that means. Listeners hear only of values that really changed.
class IStat : public Referable {
 public:
  explicit IStat(StatDefinition& definition);

  StatDefinition* definition() const { return definition_; }
  float currentValue() const { return currentValueRaw_ * currentFactor_; }
  float currentValueRaw() const { return currentValueRaw_; }
  float currentValueNormalized() const;
  float currentMaxValue() const { return currentMaxValueRaw_ * currentFactorMax_; }
  float currentFactor() const { return currentFactor_; }
  float currentFactorMax() const { return currentFactorMax_; }
  float currentExperience() const { return currentExperience_; }
  int currentLevelIndex() const { return currentLevelIndex_; }

  Event<IStat*> OnValueChanged;
  Event<IStat*> OnLevelChanged;
  Event<IStat*> OnExperienceChanged;

  void Reset();  // to what its definition says

  void SetCurrentValueRaw(float value, bool fireEvents);
  void ChangeCurrentValueRaw(float value, bool fireEvents);
  void SetMaxValueRaw(float value, bool andIncreaseCurrentValue, bool fireEvents);
  void ChangeMaxValueRaw(float value, bool andIncreaseCurrentValue, bool fireEvents);
  void SetFactor(float value, bool fireEvents);
  void ChangeFactor(float value, bool fireEvents);
  void SetFactorMax(float value, bool andIncreaseCurrentValue, bool fireEvents);
  void ChangeFactorMax(float value, bool andIncreaseCurrentValue, bool fireEvents);

  void SetLevel(int index, bool setMaxValueToLevelMaxValue, bool fireEvents);
  void IncreaseLevel(bool setMaxValueToLevelMaxValue, bool fireEvents);
  void DecreaseLevel(bool setMaxValueToLevelMaxValue, bool fireEvents);
  void SetExperience(float experience, bool fireEvents);
  void ChangeExperience(float experience, bool fireEvents);

 private:
  // Runs a change, keeps the value below its maximum, and tells who listens when it is another one now.
  template <class Change>
  void change(bool fireEvents, Change change);

  Ref<StatDefinition> definition_;
  float currentValueRaw_ = 0;
  float currentMaxValueRaw_ = 0;
  float currentFactor_ = 1;
  float currentFactorMax_ = 1;
  float currentExperience_ = 0;
  int currentLevelIndex_ = 0;
};

}  // namespace Framework::Inventory
