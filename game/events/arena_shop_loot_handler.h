#pragma once

#include <cstdint>

#include "game/core/not_built.h"

// Draws what the arena's shop offers.
class ArenaShopLootHandler {
 public:
  static float GetProbabilityArenaCreditShop(uint32_t) {
    notBuilt("ArenaShopLootHandler::GetProbabilityArenaCreditShop");
    return 10;
  }
};
