/*
 * Uses the slot's item on the spot, clears the slot when the stack is spent, and refits the weapon
 * display after each repaint.
 */
#include "game/inventory/slots/item_collection_slot_ui_key_trigger.h"

#include "game/core/if_present.h"

REGISTER(Framework::Inventory::ItemCollectionSlotUIKeyTrigger)

namespace Framework::Inventory {

void ItemCollectionSlotUIKeyTrigger::SetKeyCombination(const std::string& keys) {
  showText(keyCombinationText, keys);
}

void ItemCollectionSlotUIKeyTrigger::TriggerUse() {
  if (!item() || !itemCollection() || !itemCollection()->canUseFromCollection) return;
  // Held in a reference of its own, because the slot may point elsewhere once Use() returns.
  const Ref<InventoryItemBase> used = item();
  const bool wasUsed = used->Use() >= 0;
  // A negative result means not used. A stack at 0 is cleared only while the slot still holds that
  // same item.
  if (wasUsed && used && !used->currentStackSize && item() == used) SetItem(nullptr);
  if (used && itemCollection()->useReferences) itemCollection()->NotifyReferenceUsed(used, used->ID(), index(), 1);
  Repaint();
}

void ItemCollectionSlotUIKeyTrigger::Repaint() {
  ItemCollectionSlot::Repaint();
  fitToWeapon();
}

}  // namespace Framework::Inventory
