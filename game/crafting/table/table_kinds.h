#pragma once

#include "engine/core/enumeration.h"

namespace Corvane::Inventory {

// What is done at a desk.
ENUM(TableType, Craft, Disassemble, Modify, UniversalAssembly, Repair)

// A desk makes things up to the tier of its level, on one line fewer than that.
ENUM(LevelTable, Level0, Level1, Level2, Level3, Level4, Level5)

}  // namespace Corvane::Inventory
