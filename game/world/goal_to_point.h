#pragma once

#include "engine/core/component.h"

// A mark on the way of a new player. It goes out when the survivor steps on it.
class GoalToPoint : public Component {};
