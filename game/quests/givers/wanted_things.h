#pragma once

#include <cstdint>

// Whether somebody's errand asks the survivor for such a thing now. Boxes that hold one are marked.
bool isWantedForErrand(uint32_t item);
