#pragma once

#include "engine/core/component.h"
#include "game/core/names/tier.h"

// The three waves against which the survivor defends a cargo.
class ReflectionWaveControl : public Component {
 public:
  // How far he has come; the location's save keeps it.
  struct RefWaveData {
    bool DefendCompleted = false;
    int CurrentWave = 0;
    Tier EventTier = Tier::None;

    FIELDS(DefendCompleted, CurrentWave, EventTier)
  };
};
