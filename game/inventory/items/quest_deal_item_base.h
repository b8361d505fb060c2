#pragma once

#include "game/inventory/items/inventory_item_base.h"

// So many of an item, as somebody asks for them in a deal.
using QuestDealItemBase = Framework::Inventory::ItemAmountRow;
