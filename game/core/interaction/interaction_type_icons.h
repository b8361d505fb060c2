#pragma once

#include "engine/core/enumeration.h"

// What the survivor would do with a thing; the game manager has a picture for each.
ENUM(InteractionTypeIcons, Hand_PickUp, Wrench_Craft, Dialoge_Talk, Fire_SetFire, Search)
