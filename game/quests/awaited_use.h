#pragma once

#include "game/core/names/short_names.h"

// Whether an open step of his quests, or one of his tasks, waits for him to use such a thing.
bool isUseAwaited(ItemName thing);
