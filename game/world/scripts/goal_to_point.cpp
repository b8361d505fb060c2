/*
 * Tells the pointer handler first, then switches its own object off.
 */
#include "game/world/scripts/goal_to_point.h"

#include "game/tutorials/pointer_handler.h"

REGISTER(GoalToPoint)

void GoalToPoint::heroEntered() {
  if (pointerHandler) pointerHandler->OnPointTriggerEnter(*this);
  object().setActive(false);
}
