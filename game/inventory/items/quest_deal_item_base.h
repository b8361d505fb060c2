#pragma once

#include "game/core/names/short_names.h"
#include "game/inventory/items/inventory_item_base.h"

// So many of an item, as somebody asks for them in a deal.
using QuestDealItemBase = ItemAmountRow;
