#pragma once

#include "engine/core/enumeration.h"

// Whom raiders belong to.
ENUM(RaidFactions, None = -1, AGR, Institute, Rebel, Smuggler)
