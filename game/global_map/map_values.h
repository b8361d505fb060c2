#pragma once

#include "game/core/names/raid_factions.h"
#include "game/core/saving/shared_values.h"

// Values of the saved game that several rooms of the map read. Times are those of `currentDate`.
namespace MapValues {

inline bool isBridgeWhole() {
  return Stored::kBridgeRepaired.get() == 1;
}

constexpr StoredValue<RaidFactions> kCampFaction{"RaiderLocationFaction", RaidFactions::None};
constexpr StoredValue<bool> kCampIsDue{"NeedShowRaiderCamp"};
constexpr StoredValue<int> kCampEnd{"RaiderCampDeathTime"};
constexpr StoredValue<RaidFactions> kRobberyFaction{"RobberyLocationFaction", RaidFactions::Smuggler};
constexpr StoredValue<bool> kRobberyIsDue{"NeedShowTipOffFromRaiders"};
constexpr StoredValue<int> kBuildingOfRobbery{"BuildingNumberRaiders"};
constexpr StoredValue<int> kRobberyEnd{"TipOffFromRaidersDeathTime"};

constexpr StoredValue<int> kFreeEnergyEnd{"FreeEnergyTimeLife"};
constexpr StoredValue<bool> kFreeEnergyWasTold{"FreeEnergyPopupShowed"};
constexpr StoredValue<bool> kEnergyWasBought{"CoinBuyEnergy"};

}  // namespace MapValues
