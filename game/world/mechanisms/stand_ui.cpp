/*
 * Shows the contents of whichever stand is open and decides what may lie in which slot. The stand
 * sets the size, items, name and type before the window is shown, because arrange reads them at
 * that moment. Things coming from the bag by drag, tap or GiveAll have to pass CanPut, which takes
 * ranged weapons anywhere on a rack but a piece of armour only at its own part of a dummy.
 */
#include "game/world/mechanisms/stand_ui.h"

#include "engine/localisation/localisation.h"
#include "engine/widgets/rectangle.h"
#include "engine/widgets/translation.h"
#include "game/core/if_present.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/inventory/slots/slot_drag.h"
#include "game/ui/helpers/tap_sounds.h"

REGISTER(Corvane::Inventory::StandUI)

namespace Corvane::Inventory {

namespace {

// The index is the slot, in the same order as posItemsArmor.
constexpr std::string_view kPartsOfADummy[] = {"Head", "Body", "Legs", "Boots"};

}  // namespace

void StandUI::onCreate() {
  Instance = this;
  ItemCollectionBase::onCreate();
  if (auto* window = Framework::General::UI::windowOf(*this)) window->OnShow.add(this, &StandUI::arrange);
}

void StandUI::arrange() {
  if (title) title->setParameter("value", standName);
  setShown(weaponBackground, standType == StandType::Shooting);
  setShown(armorBackground, standType == StandType::Armor);
  const auto& places = standType == StandType::Armor ? posItemsArmor : posItemsShooting;
  // Stops at the shorter of the two: with eight places, a ninth slot stays where it was.
  for (uint32_t slot = 0; slot < collectionSize() && slot < places.size(); ++slot) {
    const auto* widget = dynamic_cast<Component*>(&Item(slot));
    if (!widget) continue;
    Rectangle& place = needRectangle(widget->object());
    place.setAnchor({0, 0});
    place.setOffset(places[slot]);
  }
}

bool StandUI::CanPut(const InventoryItemBase& item, int indexTo) const {
  const auto* worn = dynamic_cast<const EquippableInventoryItem*>(&item);
  if (!worn) return false;
  if (standType == StandType::Shooting) return item.weaponType == WeaponType::Range;
  // The index is checked before it reaches the table. A stand of type None takes nothing.
  const bool isOnDummy = standType == StandType::Armor && indexTo >= 0 && indexTo < std::ssize(kPartsOfADummy);
  return isOnDummy && worn->equipmentType && worn->equipmentType->name == kPartsOfADummy[indexTo];
}

// Only weapons change places on their stand.
bool StandUI::AllowsDrag(const SlotDrag& drag) const {
  // From the stand only onto a free slot of the bag, since what came back in exchange would not
  // have passed CanPut.
  if (drag.toBag()) return drag.fromBag() || !drag.endItem;
  if (!dynamic_cast<EquippableInventoryItem*>(drag.item.get())) return false;
  return drag.fromBag() ? CanPut(*drag.item, drag.model.endIndex) : standType == StandType::Shooting;
}

bool StandUI::SendTapped(InventoryItemBase& item) {
  return item.itemCollection == this ? InventoryManager::AddItemAndRemove(&item) : putOnShow(item);
}

// Takes the first free slot that accepts the item and displaces nothing: boots go to slot 3 even
// if slots 0 to 2 are free.
bool StandUI::putOnShow(InventoryItemBase& item) {
  for (uint32_t slot = 0; slot < collectionSize(); ++slot) {
    if (itemAt(slot) || !CanPut(item, static_cast<int>(slot))) continue;
    return item.itemCollection->SwapOrMerge(item.index, this, slot, true);
  }
  return false;
}

void StandUI::GiveAll() {
  bool isAnyPutUp = false;
  for (ItemCollectionBase* bag : InventoryManager::GetLootToCollections()) {
    // The |= still calls putOnShow after a success, so one item that finds a place doesn't end the
    // search for the others.
    for (const auto& item : bag->AllItems()) isAnyPutUp |= putOnShow(*item);
    fillStacksWith(bag->AllItems());
  }
  if (isAnyPutUp) return;
  TapSounds::refuse();
  InventoryManager::langDatabase().collectionFull.Show(
      {"", "", localisation().textOrTerm("Inventory/NothingForTheStand_Label")});
}

void StandUI::TakeAll() {
  for (const auto& item : AllItems()) {
    // Only what could not be put on goes to the bag.
    if (!PutOnByItself(*item)) InventoryManager::AddItemAndRemove(item);
  }
}

}  // namespace Corvane::Inventory
