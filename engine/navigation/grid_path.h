#pragma once

#include <functional>
#include <vector>

#include "engine/maths/vector2.h"

enum class GridSteps { Straight, Diagonal };

// The shortest way over the cells of a grid that can be entered, from start to goal, both included; empty when there is
// none. Diagonal steps don't squeeze between two closed cells.
std::vector<GridPoint> findGridPath(GridPoint size, const std::function<bool(GridPoint)>& isOpen, GridPoint start,
                                    GridPoint goal, GridSteps steps = GridSteps::Straight);
