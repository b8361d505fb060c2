#pragma once

#include <string>
#include <vector>

#include "game/inventory/collections/object_saver_loader.h"

// The boxes and benches of the home as a thief finds them. One that stands in the loaded scene is read and changed
// itself, and saved at once; any other through its saved contents.
namespace HomeStores {

using Stacks = std::vector<Corvane::Inventory::ItemsLooting>;

// Thieves leave a home alone that has fewer stacks than this.
constexpr int kStacksWorthRobbing = 20;

// All but what only a quest needs.
Stacks stacksIn(const std::string& uniqueName, bool isBox);

// Takes a fifth to a half of a stack, and at least one piece. The record then tells what was taken, and no longer from
// where. False where there is no such stack.
bool takeShareOf(Corvane::Inventory::ItemsLooting& stack);

}  // namespace HomeStores
