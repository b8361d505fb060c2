#pragma once

#include "game/core/names/short_names.h"
#include "game/inventory/slots/item_collection_slot.h"

namespace Framework::Inventory {

// A pocket, from which things are used at once, also by a key.
class ItemCollectionSlotUIKeyTrigger : public ItemCollectionSlot {
 public:
  Ref<Label> keyCombinationText;

  std::string keyCombination() const { return keyCombinationText ? keyCombinationText->text() : ""; }
  void SetKeyCombination(const std::string& keys);

  void TriggerUse() override;
  void Repaint() override;

  FIELDS(keyCombinationText)
};

}  // namespace Framework::Inventory
