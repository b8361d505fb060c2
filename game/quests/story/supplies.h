#pragma once

#include <cstdint>

#include "game/inventory/items/item_name.h"

namespace QuestRuntime {
class Quest;
}

// What a quest gives as often as the survivor comes for it. He is never without the parts of a step, and nobody makes a
// living of them: at first he gets all of it, then what he has lost or used up, and whoever has had it a few times and
// put it away at home is told to use that.

// How many of a whole load there are for him now; 0 or less: none.
int64_t suppliesLeft(const QuestRuntime::Quest& quest, ItemName thing, int64_t wholeLoad);
void countAsSupplied(QuestRuntime::Quest& quest, ItemName thing);
