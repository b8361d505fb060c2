#pragma once

#include <optional>
#include <span>
#include <string>

#include "game/core/saving/shared_values.h"

// What the parts of the older map share. Its dates are those of the local clock that a player can't set.
namespace Classic {

constexpr const char* kHome = "Home";
constexpr const char* kLaboratory = "Suburbs";
constexpr const char* kRaiderCamp = "Raider";
constexpr const char* kRobberyTarget = "Event";

constexpr StoredValue<bool> kIsMapMoving{"IsMapMoving"};
constexpr StoredValue<std::string> kLastRandomLocation{"LastLocalName"};
constexpr StoredValue<std::string> kLastNeighbour{"NairborLast"};
constexpr StoredValue<std::string> kNameOfRobberyTarget{"currentName", "Default3"};

constexpr StoredValue<std::string> kLaboratoryFloor{"ChimLabFloor"};
constexpr StoredValue<int> kLookOfRobberyTarget{"RandModelMassive"};
constexpr StoredValues<bool> kRaidHasBegun{
    "isPlayerBeganRaiding"};  // by neighbour; without a name, on the robbery's target

// Of each random location, by its name.
constexpr StoredValues<bool> kIsOnTheMap{"ActiveLockSave"};
constexpr StoredValues<float> kLifetime{"OnceSaveTime"};
constexpr StoredValues<std::string> kPosition{"Position"};

// The story of the raiders.
constexpr const char* kRaidersPositionKey = "RaidersVector3Position";
constexpr StoredValue<int> kRaiderStatus{"RaiderStatus"};
constexpr int kRaidersWereCheated = 30;
constexpr int kRaidersAreComing = 40;
constexpr int kRaidersAreDone = 60;

void stampNow(std::string_view key);
std::optional<int> secondsSince(std::string_view key);  // negative for a date that lies ahead

// The laboratory begins at its first floor again.
void forgetLaboratoryFloor();
// Two or three syllables, with a capital.
std::string drawName(std::span<const char* const> syllables);
// False, with the store opened at its gold, when he has not got it.
bool payGold(int price);

}  // namespace Classic
