#pragma once

#include "engine/content/asset.h"
#include "engine/core/event.h"

namespace Framework::Inventory {

class StatDefinition;

// One live value of a character, such as health or a perk.
class IStat {
 public:
  virtual ~IStat() = default;
  virtual float currentValue() const = 0;
  virtual float currentMaxValue() const = 0;

  Event<IStat*> OnValueChanged;
};

}  // namespace Framework::Inventory
