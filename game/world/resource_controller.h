#pragma once

#include "engine/core/component.h"

// Something in a location that can be used up: ore, a bush, a box of loot.
class ResourceController : public Component {
 public:
  virtual void SetOff() = 0;
};
