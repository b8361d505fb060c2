/*
 * Shows the info box for a cell, including the parts of a weapon, after a long press.
 */
#include "game/store/item_long_press.h"

#include "game/inventory/items/item_database.h"
#include "game/inventory/windows/info_box.h"
#include "game/store/item_cell.h"

REGISTER(ItemLongPress)

using Corvane::Inventory::InfoBox;

void ItemLongPress::onLongPress(PointerEvent&) {
  const Item* cell = object().find<Item>();
  // Read at each press, as the cell may have been filled anew. An empty cell gives -1, which the
  // next check turns away.
  if (cell) itemId = cell->itemID();
  if (itemId < 1 || !InfoBox::Instance) return;
  InfoBox::Instance->HandleInfoBoxPreview(ItemManager::database()->item(int64_t{itemId}),
                                          cell ? cell->weaponMods : std::vector<WeaponModification>(), true);
}
