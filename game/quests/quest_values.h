#pragma once

#include "game/core/saving/stored_value.h"

// What the quests keep in the saved game, beside the journal.
namespace Stored {

constexpr StoredValue<bool> kFlagTrainingNeed{"FlagTrainingNeed", true};
constexpr StoredValue<std::string> kTempEventTier{"TempEventTier"};  // of the event that came last

// The date on which that timed event last began.
inline std::string eventSpawnKey(const std::string& event) {
  return "MiniQuests" + event + "Spawn";
}

}  // namespace Stored
