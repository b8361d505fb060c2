#pragma once

#include "game/core/not_built.h"

// Some days running on the map costs no energy.
class FreeEnergyController {
 public:
  static void EnableFreeEnergyForNewPlayers() { notBuilt("FreeEnergyController::EnableFreeEnergyForNewPlayers"); }
};
