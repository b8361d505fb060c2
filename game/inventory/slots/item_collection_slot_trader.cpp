/*
 * Paints a slot that waits for goods, filled or empty. It does not call the Repaint of
 * ItemCollectionSlot, so rarity, wear and cooldown are left alone here.
 */
#include "game/inventory/slots/item_collection_slot_trader.h"

#include "game/core/if_present.h"

REGISTER(Corvane::Inventory::ItemCollectionSlotTrader)

namespace Corvane::Inventory {

void ItemCollectionSlotTrader::Repaint() {
  const uint32_t held = item() ? item()->currentStackSize : 0;
  // An empty slot with amountInfo 5 reads 0/5.
  showText(amountText, std::to_string(held) + "/" + amountInfo);
  SetActive(amountText, true);
  if (itemName && item()) itemName->setText(item()->name());
  SetActive(itemName, item());
  if (item()) {
    if (icon) icon->setSprite(item()->icon());
    SetActive(icon, true);
    return;
  }
  if (auto* plate = object().find<Image>(); plate && !spriteBg1.empty()) plate->setSprite(spriteBg1);
  const bool shown = !disableIconWhenEmpty && !startIconSprite.empty();
  if (icon && shown) icon->setSprite(startIconSprite);
  // With iconInfo set, the icon stays visible even without a start sprite.
  SetActive(icon, shown || iconInfo);
}

}  // namespace Corvane::Inventory
