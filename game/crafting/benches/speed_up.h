#pragma once

#include <string>

#include "game/core/names/short_names.h"

// Time and gold at the benches.

namespace Corvane::Inventory {

// Whole seconds of the clock that all devices share; all work that goes on in the survivor's absence counts by it.
int benchClock();

// Gold for finishing at once.
int speedUpPrice(float duration, float secondsLeft);
// Without enough gold the store opens.
bool payForSpeedUp(int price);

// For the analytics.
void reportWork(const std::string& machine, const InventoryItemBase& product, const std::string& act = "create");
void reportSpeedUp(const std::string& machine, const InventoryItemBase& product, int price);

}  // namespace Corvane::Inventory
