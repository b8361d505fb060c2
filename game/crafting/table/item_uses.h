#pragma once

#include <string>

#include "game/core/names/short_names.h"

// What a thing is good for, in the player's language. It is read from the recipes and from his journal, so it is never
// out of date.

namespace Corvane::Inventory {

// What can be made with it: first what he is able to make by now, the newest of it, then what comes next.
std::string goodFor(const InventoryItemBase& kind);

// His quests that ask for it at this moment; empty when none does.
std::string wantedFor(const InventoryItemBase& kind);

// What matters most of both, with its heading: "Good for: Rope, Bandages".
std::string lineOfUse(const InventoryItemBase& kind);

}  // namespace Corvane::Inventory
