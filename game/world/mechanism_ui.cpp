/*
 * Decides which drags the repair window allows: a trader slot takes only the item wanted there,
 * and other slots take nothing that comes from a trader slot.
 */
#include "game/world/mechanism_ui.h"

#include "game/inventory/slots/item_collection_slot_trader.h"
#include "game/inventory/slots/slot_drag.h"

REGISTER(Corvane::Inventory::MechanismUI)

namespace Corvane::Inventory {

// What was built in stays in.
bool MechanismUI::AllowsDrag(const SlotDrag& drag) const {
  if (!drag.endsOn<ItemCollectionSlotTrader>()) return !drag.startsOn<ItemCollectionSlotTrader>();
  const CurrentBlueprintItems* wanted = wantedIn(drag.end());
  if (!wanted || wanted->ID != drag.item->ID()) return false;
  // With 5 wanted, a stack of 4 still takes more and a stack of 5 does not.
  return !drag.endItem || drag.endItem->currentStackSize < static_cast<uint32_t>(wanted->amount);
}

}  // namespace Corvane::Inventory
