/*
 * Shows a single wanted item as held against needed, and hides the whole dialog when the database
 * does not know the id. Each Show() returns the earlier row to the pool and fills one again.
 */
#include "game/quests/windows/give_supplies_dialog_ui.h"

#include <fmt/format.h>

#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/quests/belongings.h"
#include "game/store/item_cell.h"

REGISTER(GiveSuppliesDialogUI)

void GiveSuppliesDialogUI::Show(uint32_t itemId, uint32_t count) {
  item = {ItemManager::database()->item(int64_t{itemId}), count};
  object().setActive(item.item);
  if (!item.item) return;

  if (!RequiredItemsPool) RequiredItemsPool = {*rowTemplate, container};
  RequiredItemsPool.giveBackAll();
  Item& row = RequiredItemsPool.get();
  row.show(static_cast<int>(itemId), static_cast<int>(count));

  const uint32_t held = countAtHand(static_cast<ItemName>(itemId));
  row.itemIcon->setColour(itemsAvailableColor);
  // Holding 2 of 5 gives "2/5" in the unavailable colour; 5 of 5 counts as enough.
  row.itemNumber->setColour(held < count ? itemsNotAvailableColor : itemsAvailableColor);
  row.itemNumber->setText(fmt::format("{}/{}", held, count));
}
