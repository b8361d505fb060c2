#pragma once

#include "engine/core/enumeration.h"

// Who somebody is: the survivor, the people of the story, kinds of strangers. Texts, portraits and the markers of who
// speaks in a quest go by these names.
ENUM(TypeCharacter, None, Hero, Alchemist = 18, Medic = 38, Owen = 100, Jill, Johnny, Carpenter, Tollman)
