#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/ref.h"
#include "game/core/names/short_names.h"

class Label;
class Slider;

// Mending worn things, with a kit or at a bench. Each repair takes a step of the thing's best condition for good.

namespace Corvane::Inventory {

// Whether it would be better afterwards than it is now.
bool gainsByRepair(const InventoryItemBase& item, int step);
// Answers whether it was done.
bool repairItem(InventoryItemBase& item, int step);
// Of the `amount` that making it takes; a thing that is quite worn out costs `share` of that.
uint32_t repairCost(uint32_t amount, float share, const InventoryItemBase& item);

// After a change of a thing that the survivor carries: its slot, his figure and his fists follow.
void showChangeOf(InventoryItemBase& item);

// Four bars with their numbers: what is lost and the condition now, and both after a repair.
void showRepairBars(const InventoryItemBase& item, int step, const std::vector<Ref<Slider>>& bars,
                    const std::vector<Ref<Label>>& numbers);

}  // namespace Corvane::Inventory
