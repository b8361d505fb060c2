#pragma once

#include "engine/core/enumeration.h"

namespace Corvane::Inventory {

// What the radio can pick up; the game manager remembers which of it is on the air.
ENUM(RadioWave, Trader = 1, Adventure, Humanitarian, CarAccident, PlaneCrash, BunkerPassword, Raider)

}  // namespace Corvane::Inventory
