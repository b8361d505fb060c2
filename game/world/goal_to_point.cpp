/*
 * Registers GoalToPoint, which adds nothing of its own to Component.
 */
#include "game/world/goal_to_point.h"

REGISTER(GoalToPoint)
