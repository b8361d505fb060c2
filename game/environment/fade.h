#pragma once

#include <functional>

#include "engine/core/routine.h"

// Calls `apply` once a frame with a part that grows from `from` to 1 in the given game time. The last call is with
// exactly 1, however long a frame takes.
Routine fade(float seconds, std::function<void(float part)> apply, float from = 0);
