#pragma once

#include <vector>

#include "engine/core/reflection.h"

// A point where a moving trap turns, and those it may go on to.
struct TrapMovePoint {
  Ref<Object> Point;
  std::vector<int> LinkedPointsIndex;

  FIELDS(Point, LinkedPointsIndex)
};
