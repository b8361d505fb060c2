#include "game/npcs/npc_ui.h"

#include "game/inventory/slots/slot_drag.h"

namespace Corvane::Inventory {

// Once he is armed, he only takes medicine.
bool NpcUI::AllowsDrag(const SlotDrag& drag) const {
  return !inventoryWeapon() || !drag.fromBag() || drag.toBag() || drag.to().collectionName == "MedicineCollection";
}

}  // namespace Corvane::Inventory
