#pragma once

#include <optional>
#include <string>

// What building mode tells the player, in his language.
namespace BuildingHints {

std::string notEnough();
std::string cellIsTaken();
std::string ladderNeedsFloor();
std::string floorNeedsLadder();
std::string isBlocked();
std::string isNotEmpty();
std::string bagIsFull();
std::string floorCarriesSomething();
std::string isAtItsBest();
std::string isAssembled();

// Shows a refusal, if there is one, with its sound; answers whether there was.
bool refuse(const std::optional<std::string>& reason);

}  // namespace BuildingHints
