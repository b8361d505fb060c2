#pragma once

#include "engine/core/component.h"

namespace Corvane::Inventory {

// Opens the window of the raiders' man.
class RaiderTrigger : public Component {
 public:
  virtual void ShowWindow() = 0;
};

}  // namespace Corvane::Inventory
