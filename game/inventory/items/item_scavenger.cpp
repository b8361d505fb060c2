/*
 * Lets the player choose a stack and set its amount with plus and minus buttons. The toggle leads
 * to Choose() or Cancel(), which connect and disconnect the buttons; each change of amount goes
 * through Show(), which keeps stack size, label and shopPrice in step.
 */
#include "game/inventory/items/item_scavenger.h"

#include "game/core/if_present.h"
#include "game/inventory/slots/item_collection_slot.h"

REGISTER(Corvane::Inventory::ItemScavenger)

namespace Corvane::Inventory {

void ItemScavenger::onStart() {
  itemSlot = object().find<ItemCollectionSlot>();
  toggle = object().find<Toggle>();
  if (!toggle) return;
  toggle->setGroup(nullptr);  // several things can be chosen at once
  toggle->changed.add(this, &ItemScavenger::OnToggle);
}

void ItemScavenger::OnToggle(bool on) {
  // The methods below use the slot's item unchecked, so an empty slot has to stop here.
  if (itemSlot && itemSlot->item()) on ? Choose() : Cancel();
}

void ItemScavenger::Choose() {
  for (const auto& [button, operation] :
       {std::pair{plusButton, &ItemScavenger::Plus}, {minusButton, &ItemScavenger::Minus}}) {
    if (!button) continue;
    button->object().setActive(true);
    button->tapped.add(this, operation);
  }
  Show(itemSlot->item()->currentStackSize);
}

void ItemScavenger::Cancel() {
  for (const auto& button : {plusButton, minusButton}) {
    if (!button) continue;
    // Without this, choosing again would add the handler a second time.
    button->tapped.remove(this);
    button->object().setActive(false);
  }
  itemSlot->item()->currentStackSize = 1;
  showText(itemSlot->amountText, "");
  shopPrice = 0;
}

void ItemScavenger::Show(uint32_t amount) {
  auto& item = *itemSlot->item();
  item.currentStackSize = amount;
  if (itemSlot->amountText) {
    itemSlot->amountText->setText(std::to_string(amount));
    itemSlot->amountText->object().setActive(true);
  }
  // With 2.5 coins apiece, 4 of them make 10.
  shopPrice = item.Coins() * static_cast<float>(amount);
}

void ItemScavenger::Plus() {
  const auto& item = *itemSlot->item();
  Show(std::min(item.currentStackSize + 1, item.maxStackSize));
}

void ItemScavenger::Minus() {
  const uint32_t amount = itemSlot->item()->currentStackSize;
  if (amount > 2) return Show(amount - 1);
  // Reached at 2 or less. Switching off is meant to reach Cancel() through the changed event,
  // which also resets the stack to 1.
  toggle->setOn(false);
}

}  // namespace Corvane::Inventory
