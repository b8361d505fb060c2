#pragma once

#include <optional>
#include <span>
#include <string>

#include "game/core/saving/shared_values.h"

// What the parts of the older map share. Its dates are those of the local clock that a player can't set.
namespace Classic {

// Icons that the rules know by name.
constexpr const char* kHome = "Home";
constexpr const char* kLaboratory = "Suburbs";
constexpr const char* kTrader = "VENDOR";
constexpr const char* kRaiderCamp = "Raider";
constexpr const char* kRobberyTarget = "Event";

constexpr StoredValue<bool> kIsMapMoving{"IsMapMoving"};
constexpr StoredValue<std::string> kPlaceHeLeaves{"LockNameWhereRun"};  // it stays until he has arrived elsewhere
constexpr StoredValue<bool> kHasDriven{"WeDrive"};
constexpr StoredValue<std::string> kLaboratoryFloor{"ChimLabFloor"};
constexpr StoredValue<std::string> kLastNeighbour{"NairborLast"};

// The house that the raiders tell of.
constexpr StoredValue<std::string> kNameOfRobberyTarget{"currentName", "Default3"};
constexpr StoredValue<int> kLookOfRobberyTarget{"RandModelMassive"};
constexpr StoredValue<int> kBuildingOfRobberyTarget{"BuildingNumberEvent", -1};

// He has broken in: at a neighbour's, by name, or without one at the house that the raiders have told of.
constexpr StoredValues<bool> kRaidHasBegun{"isPlayerBeganRaiding"};

// A moment of the past that a timer counts from.
struct Stamp {
  void set(int secondsAgo = 0) const;
  std::optional<int> secondsSince() const;  // none without a readable date; negative for one that lies ahead
  int secondsSinceOrBegin() const;          // in both those cases the timer begins now
  void remove() const { PlayerPrefsExtend::DeleteKey(key); }

  std::string key;
};

// A point of the sheet in the saved game; none where it is missing or can't be read.
std::optional<Vector3> storedPoint(std::string_view key);

// The laboratory begins at its first floor again.
void forgetLaboratoryFloor();
// Two or three syllables, with a capital.
std::string drawName(std::span<const char* const> syllables);
// False, with the store opened at its gold, when he has not got it.
bool payGold(int price);
// "03:20:00", and from one day on "06:03:20:00".
std::string countdownText(int seconds);

}  // namespace Classic
