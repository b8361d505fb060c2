#pragma once

#include "game/core/saving/stored_value.h"

// What the quests keep in the saved game, beside the journal.
namespace Stored {

constexpr StoredValue<int> kTutorialVersion{"TutorialVersion"};
constexpr StoredValue<bool> kFlagTrainingNeed{"FlagTrainingNeed", true};
constexpr StoredValue<std::string> kTempEventTier{"TempEventTier"};  // of the event that came last
constexpr StoredValue<std::string> kLocationsEvents{"LocationsEvents"};

}  // namespace Stored
