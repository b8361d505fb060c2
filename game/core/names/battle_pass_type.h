#pragma once

#include "engine/core/enumeration.h"

// Which season it is.
ENUM(BattlePassType, None, Default, Halloween, Christmas)
