#include "game/world/transport_ui.h"

#include "game/inventory/inventory_manager.h"
#include "game/inventory/slots/slot_drag.h"

REGISTER(Corvane::Inventory::TransportUI)

namespace Corvane::Inventory {

namespace {

constexpr int kTwoRowsOfBaggage = 8;  // of four each
constexpr int kEndOfFirstRow = 3;

}  // namespace

bool TransportUI::isEndOfRow(int index) const {
  return index == baggageSize - 1 || (baggageSize == kTwoRowsOfBaggage && index == kEndOfFirstRow);
}

// A big item must not stand over the end of a row, neither the dragged one nor the one that comes in exchange.
bool TransportUI::AllowsDrag(const SlotDrag& drag) const {
  if (&drag.to() == mainItemsCollection) return drag.item->layoutSize() < 2 || !isEndOfRow(drag.model.endIndex);
  const bool takesBigOne = &drag.from() == mainItemsCollection && drag.endItem && drag.endItem->layoutSize() >= 2;
  return !takesBigOne || !isEndOfRow(drag.model.startIndex);
}

bool TransportUI::SendTapped(Framework::Inventory::InventoryItemBase& item) {
  if (LiesInBag(item)) return mainItemsCollection && mainItemsCollection->AddItemAndRemove(&item);
  return Framework::Inventory::InventoryManager::AddItemAndRemove(&item);
}

}  // namespace Corvane::Inventory
