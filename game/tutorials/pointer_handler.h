#pragma once

#include "engine/core/component.h"

class GoalToPoint;

// The arrow that shows a new player where to go.
class PointerHandler : public Component {
 public:
  virtual void ToSwitchPointer(Object* target) = 0;  // none hides it
  virtual void OnPointTriggerEnter(GoalToPoint&) {}  // it moves on to the next point of its path
};
