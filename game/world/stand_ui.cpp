/*
 * Decides which drags between the bag and a stand are allowed.
 */
#include "game/world/stand_ui.h"

#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/slots/slot_drag.h"

namespace Corvane::Inventory {

// Only weapons change places on their stand.
bool StandUI::AllowsDrag(const SlotDrag& drag) const {
  // An occupied bag slot is refused for things from the stand, since the exchange would put its
  // item there without asking CanPut.
  if (drag.toBag()) return drag.fromBag() || !drag.endItem;
  if (!dynamic_cast<Framework::Inventory::EquippableInventoryItem*>(drag.item.get())) return false;
  return drag.fromBag() ? CanPut(*drag.item, drag.model.endIndex) : standType == StandType::Shooting;
}

}  // namespace Corvane::Inventory
