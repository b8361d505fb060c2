#pragma once

#include "engine/core/enumeration.h"

// How far the survivor has come; loot, enemies and quests follow it.
ENUM(Tier, T0 = -1, None, T1, T2, T3, T4, T5, T6, T7)
