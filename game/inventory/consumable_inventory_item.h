#pragma once

#include "game/inventory/inventory_item_base.h"

namespace Framework::Inventory {

// Something that is eaten, drunk or put on a wound.
class ConsumableInventoryItem : public InventoryItemBase {};

}  // namespace Framework::Inventory
