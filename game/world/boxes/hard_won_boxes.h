#pragma once

#include "game/core/names/short_names.h"

// What lies behind a lock, or beside somebody who guards it, is worth the work: such a box holds at least one thing that
// the recipes of his chapter need and that does not lie about everywhere.

void makeHardWonBoxesWorthIt();     // all of a place that has just been filled
void makeWorthIt(BoxTrigger& box);  // one that is filled only when it gives way
