#pragma once

#include "engine/core/component.h"

// The arrow that shows a new player where to go.
class PointerHandler : public Component {
 public:
  virtual void ToSwitchPointer(Object* target) = 0;  // none hides it
};
