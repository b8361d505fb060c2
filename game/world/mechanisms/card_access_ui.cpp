/*
 * Runs a window with one slot, in which a card is held up to a door. SetAccessCardID has to name
 * the card and the door first; drags and taps then go through hold, which refreshes slot, expected
 * picture and button together. CheckCard spends the card and opens the door, and closing the
 * window forgets the door.
 */
#include "game/world/mechanisms/card_access_ui.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/widgets/controls/control.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/items/item_database.h"
#include "game/inventory/slots/slot_drag.h"
#include "game/quests/belongings.h"
#include "game/world/interaction/door_object.h"
#include "game/world/scene_effects.h"

REGISTER(Framework::Inventory::CardAccessUI)

namespace Framework::Inventory {

using Framework::General::UI::windowOf;

CardAccessUI::CardAccessUI() : WindowBesideBag(*this, {.drag = 100, .tap = 100}) {
  useReferences = true;
  ignoreItemLayoutSizes = true;
  _initialCollectionSize = 1;
}

void CardAccessUI::onCreate() {
  Instance = this;
  ItemCollectionBase::onCreate();
  OpenButton->tapped.add(this, &CardAccessUI::CheckCard);
  windowOf(*this)->OnHide.add(this, &CardAccessUI::OnCloseWindow);
}

void CardAccessUI::SetAccessCardID(const InventoryItemBase* cardItem, DoorObject& door) {
  if (!cardItem) return;
  correctID = cardItem->ID();
  interactedDoor = &door;
  Item_icon->setSprite(cardItem->icon());
  const std::string* place = locationsPreview.find(scenes().active().name());
  if (Preview && place) Preview->setSprite(*place);
  hold(nullptr);
}

void CardAccessUI::hold(InventoryItemBase* card) {
  SetItem(0, card, true);
  Item_icon->object().setActive(!card);
  OpenButton->setInteractive(isRightCard());
}

bool CardAccessUI::isRightCard() const {
  return currentItem() && currentItem()->ID() == correctID;
}

bool CardAccessUI::AllowsDrag(const SlotDrag& drag) const {
  // Drags that end elsewhere pass; one into the slot must start from a place at hand.
  return &drag.to() != this || std::ranges::count(placesAtHand(), &drag.from()) > 0;
}

bool CardAccessUI::CarryOutDrag(const SlotDrag& drag) {
  if (&drag.to() != this && &drag.from() != this) return false;
  hold(&drag.to() == this ? drag.item.get() : nullptr);
  return true;
}

bool CardAccessUI::SendTapped(InventoryItemBase& item) {
  hold(&item == currentItem() ? nullptr : &item);
  return true;
}

void CardAccessUI::CheckCard() {
  if (!isRightCard() || !interactedDoor) return;
  hold(nullptr);
  // The slot was only a reference and is empty by now, so the card is looked up by its ID and
  // counted again before one is taken.
  const InventoryItemBase& card = *ItemManager::database()->item(static_cast<int64_t>(correctID));
  if (countAtHand(card) == 0) return;
  takeAtHand(card, 1);
  interactedDoor->OpenDoor();
  // The door opens before the window hides, because OnCloseWindow asks it whether it is open and
  // otherwise reports a missing card.
  windowOf(*this)->Hide();
}

void CardAccessUI::OnCloseWindow() {
  // Taking the door out first makes a second close do nothing.
  const Ref<DoorObject> door = std::exchange(interactedDoor, nullptr);
  if (!door) return;
  hold(nullptr);
  if (!door->IsOpen()) tellPlayer("EventShowMessage/Message_NoCard");
}

}  // namespace Framework::Inventory
