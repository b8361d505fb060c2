#pragma once

#include "game/core/names/short_names.h"
#include "game/inventory/slots/item_collection_slot.h"

namespace Corvane::Inventory {

// Something that lies there to be taken: a tap picks it up, and its slot goes with it.
class ItemCollectionSlotLoot : public ItemCollectionSlot {
 public:
  static inline PerRun<bool> hideWhenEmpty = true;

  virtual void PickupItem();

  void Repaint() override;
  void onRelease(PointerEvent& event) override;
};

// Picks up what a slot shows; true when the player has it now. The next button below, or else above, is chosen then.
bool PickUpFrom(ItemCollectionSlotUI& slot);

}  // namespace Corvane::Inventory
