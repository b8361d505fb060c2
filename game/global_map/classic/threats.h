#pragma once

#include <optional>

#include "game/global_map/classic/classic_values.h"

// What threatens the home from the land around it. All of it goes by the clock, also while the older map stays shut.
namespace Classic {

// The radio's raiders, as `RadioRaiders::kStatus` has them. Those who were cheated set off when their camp ends, and
// rob the home unless they are paid.
namespace Raiders {

constexpr int kSecondsOfWay = 3 * 3600;
constexpr const char* kCampPositionKey = "RaidersVector3Position";

void breakCamp(int secondsAgo);    // he has agreed to a raid, and they never saw their share
std::optional<int> secondsLeft();  // none unless they are on their way
bool callOff(int price);

}  // namespace Raiders

// The dead, who need a day to cross the map. The home's zombie wave hears of them through stored flags.
namespace Horde {

constexpr int kSecondsOfWay = 24 * 3600;

// The map has opened, or the game has woken. One that fell due meanwhile has passed, and the next sets off.
void takeUp();
std::optional<int> secondsLeft();  // none while none is on its way
void arrive();
bool isAtHome();             // it has arrived, or its day is over
void holdOff();              // it is an hour away at least, even if it had arrived
void leave(bool hasKilled);  // and the next one sets off

}  // namespace Horde

// Somebody whom the survivor has robbed returns the visit at some hour of the next day.
namespace Theft {

void threaten();
std::optional<int> secondsLeft();  // of that day; none without a threat
bool payOff(int price);

// Whether raiders or a thief have reached the home since this was last asked. Whoever robs the boxes asks.
bool takeOwed();

}  // namespace Theft

// Lets raiders and thieves who are due arrive.
void settleThreats();

}  // namespace Classic
