#pragma once

#include "engine/core/event.h"
#include "game/core/names/short_names.h"

namespace Framework::Inventory {

// Raised once after every change of what a collection holds, however it came about: also when a part of a stack has
// come or gone. It is raised later in the same frame, when the change is complete.
Event<>& changesOf(ItemCollectionBase& collection);

}  // namespace Framework::Inventory
