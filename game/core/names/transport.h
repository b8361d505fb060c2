#pragma once

#include "engine/core/enumeration.h"

// What the survivor travels with; none on foot.
ENUM(Transport, None, Boat, JohnysBoat, ATV)
