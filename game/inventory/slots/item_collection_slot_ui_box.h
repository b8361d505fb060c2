#pragma once

#include "game/core/names/short_names.h"
#include "game/inventory/slots/item_collection_slot.h"

namespace Framework::Inventory {

// A slot of a chest: a tap takes the thing out, or puts it on where there is a free place for it.
class ItemCollectionSlotUIBox : public ItemCollectionSlot {
 public:
  void TriggerUse() override;
  virtual void PickupItem();
};

}  // namespace Framework::Inventory
