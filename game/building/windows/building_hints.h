#pragma once

#include <optional>
#include <string>

#include "game/core/names/short_names.h"

// What building mode tells the player, in his language.
namespace BuildingHints {

std::string whereToPut(const Framework::Inventory::CraftingBlueprint& thing);  // and how much room it takes
std::string notEnough();
std::string cellIsTaken();
std::string nothingComesBack();
std::string ladderNeedsFloor();
std::string floorNeedsLadder();
std::string isBlocked();
std::string isNotEmpty();
std::string bagIsFull();
std::string floorCarriesSomething();
std::string floorIsTooPlain(const Framework::Inventory::CraftingBlueprint& improved);
std::string isAtItsBest();
std::string liesInRuins();
std::string isAssembled();

// Shows a refusal, if there is one, with its sound; answers whether there was.
bool refuse(const std::optional<std::string>& reason);

}  // namespace BuildingHints
