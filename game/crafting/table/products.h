#pragma once

#include <string>
#include <vector>

#include "game/core/names/short_names.h"
#include "game/inventory/items/inventory_item_base.h"

// How what was made reaches the survivor: on his body where its place there is free, else in his bag.

namespace Corvane::Inventory {

using ItemRows = std::vector<ItemAmountRow>;

// Once the bag has given its share of `paid`.
bool hasRoomFor(const ItemRows& made, const ItemRows& paid = {});
void handOver(const ItemRows& made);
void handOver(InventoryItemBase& made);
void tellBagIsFull(const std::string& name, const std::string& description);

// Tells the quests that so many of it were made.
void announceCraft(Component& maker, const InventoryItemBase& product, uint32_t amount = 1);

}  // namespace Corvane::Inventory
