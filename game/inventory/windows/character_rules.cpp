/*
 * Decides how CharacterUI treats drags and taps on items, with extra rules for changing one bag
 * for another. AllowsDrag says whether a drag may happen at all, CarryOutDrag may settle one
 * itself and then returns true, and UseChosen serves a single chosen item. The two helpers above
 * them pick out the cases that concern bags.
 */
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/slots/item_collection_slot_ui_key_trigger.h"
#include "game/inventory/slots/slot_drag.h"

// What drags and taps do while the survivor is seen beside his bag.

namespace Framework::Inventory {

using Corvane::Inventory::MayLeaveItsPlace;
using Corvane::Inventory::TellIfBroken;

namespace {

const EquippableInventoryItem* asBag(const InventoryItemBase* item) {
  const auto* equippable = dynamic_cast<const EquippableInventoryItem*>(item);
  return equippable && equippable->extendBySlots ? equippable : nullptr;
}

bool putsOnBagFromPocket(const SlotDrag& drag) {
  return drag.startsOn<ItemCollectionSlotUIKeyTrigger>() && !drag.endsOn<ItemCollectionSlotUIKeyTrigger>() &&
         asBag(drag.item) && asBag(drag.endItem) && !drag.toBag();
}

}  // namespace

bool CharacterUI::AllowsDrag(const SlotDrag& drag) const {
  if (!drag.suitsMedicinePocket()) return false;
  const EquippableInventoryItem* there = asBag(drag.endItem);
  if (!there || (drag.fromBag() && drag.toBag())) return true;
  const EquippableInventoryItem* dragged = asBag(drag.item);
  if (!dragged || dragged == there) return false;
  // || binds tighter than ?:, so a drag from the bag and one from a key slot onto a bag both pass
  // the item at the end first. Other drags pass the dragged one first.
  return drag.fromBag() || putsOnBagFromPocket(drag) ? BagInventoryItem::CanChange(*there, *dragged)
                                                     : BagInventoryItem::CanChange(*dragged, *there);
}

bool CharacterUI::CarryOutDrag(const SlotDrag& drag) {
  if (drag.fromBag() && !drag.toBag() && TellIfBroken(*drag.item)) return true;
  if (putsOnBagFromPocket(drag)) {
    drag.item->Use();
    return true;
  }
  // MayLeaveItsPlace is asked only when the drag ends on an empty place; over another item the
  // result is false.
  return !drag.endItem && !MayLeaveItsPlace(*drag.item, drag.toBag());
}

void CharacterUI::UseChosen(InventoryItemBase& item) {
  if (Corvane::Inventory::LiesInBag(item) && TellIfBroken(item)) return;
  if (MayLeaveItsPlace(item, true)) item.Use();
}

}  // namespace Framework::Inventory
