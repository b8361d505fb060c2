#include "game/crafting/production/crafting_layout.h"

REGISTER(Corvane::Inventory::CraftingLayout)
