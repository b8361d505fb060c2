#pragma once

#include "engine/core/enumeration.h"

// The kinds of enemy by which quests and tasks count kills.
ENUM(Classification, None, Animal, Kadavr, AGR, Cultist, Smuggler, Wildman, Marauder, Crawling, Shaman, Runner, Big,
     Fat, Miniboss, Slimmy, Crocodile = 25, Behemoth, Insect, Rat, Robot)
