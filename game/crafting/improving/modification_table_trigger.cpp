/*
 * Using the table shows the modification window and letting go hides it. The lookup is given true
 * for opening and false for closing, and a null answer leaves nothing to do.
 */
#include "game/crafting/improving/modification_table_trigger.h"

#include "game/core/windows/ui_window.h"
#include "game/crafting/improving/modification_window_ui.h"
#include "game/inventory/inventory_manager.h"

REGISTER(Corvane::Inventory::ModificationTableTrigger)

namespace Corvane::Inventory {

void ModificationTableTrigger::ShowWindow() {
  if (auto* content = InventoryManager::GetModificationWindowUI(true)) content->window()->Show();
}

void ModificationTableTrigger::OnTriggerUnUsed(Player*) {
  if (auto* content = InventoryManager::GetModificationWindowUI(false)) content->window()->Hide();
}

}  // namespace Corvane::Inventory
