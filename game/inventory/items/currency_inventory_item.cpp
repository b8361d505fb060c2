/*
 * Picking up money credits the inventory manager and removes the live object, while using an
 * unusable item runs the base checks, shows a notice and refuses.
 */
#include "game/inventory/items/currency_inventory_item.h"

#include "engine/core/scene.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/windows/lang_database.h"

REGISTER(Framework::Inventory::CurrencyInventoryItem)
REGISTER(Framework::Inventory::UnusableInventoryItem)

namespace Framework::Inventory {

bool CurrencyInventoryItem::PickupItem() {
  if (!InventoryManager::AddCurrency({currency, amount})) return false;
  // Reached only once the amount is booked; a template is spared.
  if (IsInstanceObject()) destroyNow(&object());
  return true;
}

int UnusableInventoryItem::Use() {
  InventoryItemBase::Use();
  InventoryManager::langDatabase().itemCannotBeUsed.Show({nameLocalize(), description()});
  return kRefused;
}

}  // namespace Framework::Inventory
