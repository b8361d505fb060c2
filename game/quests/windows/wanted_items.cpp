/*
 * Fills the cards that show an item with its amount, and writes the coloured count of what is held
 * out of what is needed.
 */
#include "game/quests/windows/wanted_items.h"

#include "engine/core/object.h"
#include "engine/text/numbers.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/core/string_extension.h"
#include "game/inventory/items/inventory_item_base.h"

void showItemCard(Object& card, const InventoryItemBase& kind, const std::string& amount) {
  card.descendant("icon")->find<Image>()->setSprite(kind.icon());
  card.descendant("itemName")->find<Label>()->setText(kind.nameLocalize());
  card.descendant("amountText")->find<Label>()->setText(amount);
}

std::string heldOfNeeded(uint32_t held, uint32_t needed) {
  // Only the first number takes the colour, and having exactly enough counts as enough: 5 of 5 is
  // green.
  return StringExtension::Color(toText(held), held < needed ? "red" : "green") + "/" + toText(needed);
}
