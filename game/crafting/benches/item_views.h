#pragma once

#include <string>
#include <string_view>

#include "engine/core/component.h"
#include "engine/maths/colour.h"
#include "game/core/names/short_names.h"

// What all windows of the benches show alike. Any part of a window may be missing, and is then passed over.

namespace Corvane::Inventory {

void playSound(std::string_view path);  // of a window, from nowhere in the world

// So many of a kind of item, in a slot that only shows it.
void showKind(ItemCollectionSlotUI& slot, InventoryItemBase& kind, uint32_t amount);
// The same with a text in place of the amount.
void showKind(ItemCollectionSlotUI& slot, InventoryItemBase& kind, std::string_view amount, Colour colour);
// "3/5"
void showNeed(ItemCollectionSlotUI& slot, InventoryItemBase& kind, uint32_t owned, uint32_t needed, Colour enough,
              Colour tooFew);
// One row for each value of the item that has an icon, in the order of the stats, and with its parts counted in.
void showStats(Object* container, Object* rowTemplate, const InventoryItemBase* item);

std::string timeInWords(int seconds);  // "1 h 05 m 09 s"
std::string timeAsClock(int seconds);  // "1:05:09", and nothing for less than a second

}  // namespace Corvane::Inventory
