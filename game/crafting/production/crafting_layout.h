#pragma once

#include "game/crafting/benches/crafting_layout_trigger.h"

namespace Corvane::Inventory {

// A bench that makes things by itself, from what was put into it.
class CraftingLayout : public Framework::Inventory::CraftingLayoutTrigger {};

}  // namespace Corvane::Inventory
