/*
 * Compares a copy of the list with the container on the same object and adds what is lacking;
 * without a container it does nothing.
 */
#include "game/events/bosses/chest_restock.h"

#include "game/world/boxes/box_trigger.h"

REGISTER(ChestRestock)

void ChestRestock::onStart() {
  auto* chest = object().find<BoxTrigger>();
  if (!chest) return;
  std::vector<ItemName> addItems = Items;
  std::erase_if(addItems, [&](ItemName kind) { return chest->ExistItem(static_cast<uint32_t>(kind)); });
  for (const ItemName kind : addItems) chest->AddItem(static_cast<uint32_t>(kind), 1, 0);
}
