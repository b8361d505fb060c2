#pragma once

#include "game/core/saving/shared_values.h"
#include "game/core/transport.h"
#include "game/events/raid_factions.h"

// Values of the saved game that several rooms of the map read. Times are those of `currentDate`.
namespace MapValues {

constexpr StoredValue<int> kBridgeRepaired{"Bridge1Repaired"};
inline bool isBridgeWhole() {
  return kBridgeRepaired.get() == 1;
}

constexpr StoredValue<Transport> kTransport{"TravelTransport"};
constexpr StoredValue<int> kSceneOfBoat{"TravelTransportScene_1"};

// Scenes by their numbers: where the survivor died, and where his bag lies.
constexpr int kNowhere = -100;
constexpr StoredValue<int> kSceneOfDeath{"LocationNameLastDie", kNowhere};
constexpr StoredValue<int> kSceneOfBag{"LocationNameBackpackDie", kNowhere};
constexpr StoredValue<int> kInnerSceneOfBag{"LocationSubNameBackpackDie", kNowhere};

constexpr StoredValue<RaidFactions> kCampFaction{"RaiderLocationFaction", RaidFactions::None};
constexpr StoredValue<bool> kCampIsDue{"NeedShowRaiderCamp"};
constexpr StoredValue<int> kCampEnd{"RaiderCampDeathTime"};
constexpr StoredValue<RaidFactions> kRobberyFaction{"RobberyLocationFaction", RaidFactions::Smuggler};
constexpr StoredValue<bool> kRobberyIsDue{"NeedShowTipOffFromRaiders"};
constexpr StoredValue<int> kRobberyEnd{"TipOffFromRaidersDeathTime"};

constexpr StoredValue<int> kFreeEnergyEnd{"FreeEnergyTimeLife"};
constexpr StoredValue<bool> kFreeEnergyWasTold{"FreeEnergyPopupShowed"};
constexpr StoredValue<bool> kEnergyWasBought{"CoinBuyEnergy"};

}  // namespace MapValues
