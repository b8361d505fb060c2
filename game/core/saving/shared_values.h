#pragma once

#include "game/core/saving/stored_value.h"

// Values of the saved game that more than one subsystem reads. Those of one subsystem stand in its own room.
namespace Stored {

constexpr StoredValue<std::string> kPlayerName{"PlayerName"};

// The first hours of a new game.
constexpr StoredValue<bool> kFlagTutorial{"FlagTutorial", true};
constexpr StoredValue<bool> kFlagTutorialHome{"FlagTutorialHome"};

// Where the survivor is.
constexpr StoredValue<bool> kFlagTraining{"FlagTraining"};  // he has been on the map, and the game begins there
constexpr StoredValue<std::string> kNameNextScene{"NameNextScene", "MapScene"};
constexpr StoredValue<std::string> kNameNextSceneParent{"NameNextSceneParent"};
constexpr StoredValue<std::string> kCurrentLocation{"CurrentLocation"};  // on the map
constexpr StoredValue<bool> kIsUndergroundLocation{"IsUndergroundLocation"};
constexpr StoredValue<std::string> kBlockedSceneName{"BlockedSceneName"};
constexpr StoredValue<bool> kPrisonEventActive{"PrisonEventActive"};
constexpr StoredValue<bool> kNeedClearPrisonLocationSave{"NeedClearPrisonLocationSave"};

// The same as the older map keeps it.
constexpr StoredValue<std::string> kLocName{"LocName", "Home"};
constexpr StoredValue<std::string> kLocNameForeDie{"LocNameForeDie", "Home"};
constexpr StoredValue<bool> kContinueChimLab{"ContinueChimLab"};
constexpr StoredValue<int> kDieCounts{"DieCounts"};

}  // namespace Stored
