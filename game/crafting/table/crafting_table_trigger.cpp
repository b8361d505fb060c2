/*
 * Links a desk in the world to the shared blueprint window: using the desk opens the window with
 * the desk's settings, and letting go closes it, provided it is still showing this desk.
 */
#include "game/crafting/table/crafting_table_trigger.h"

#include "game/core/game_manager.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/table/crafting_window_standard.h"
#include "game/inventory/items/item_shape.h"

REGISTER(Corvane::Inventory::CraftingTableTrigger)

namespace Corvane::Inventory {

CraftingCategory* CraftingTableTrigger::category() const {
  // A name that is no BlueprintCategory gives a null category instead of an error.
  const auto id = parseEnum<BlueprintCategory>(_category);
  return id ? ItemManager::database()->craftingCategories[static_cast<size_t>(*id)] : nullptr;
}

int CraftingTableTrigger::itemID() const {
  const auto* shape = object().find<ItemShape>();
  return shape && shape->item ? static_cast<int>(shape->item->ID()) : -1;
}

void CraftingTableTrigger::ShowWindow() {
  if (!CraftingWindowStandard::Instance) return;
  upgradeBox = false;
  GameManager::Instance->HideInventoryWindows(true);
  CraftingWindowStandard::Instance->ShowAt(*this);
}

void CraftingTableTrigger::OnTriggerUnUsed(Player*) {
  // The flag spares the window once and is cleared in the same step, so the next letting go closes
  // it again.
  if (std::exchange(upgradeBox, false)) return;
  CraftingWindowStandard* shown = CraftingWindowStandard::Instance;
  if (shown && shown->isAt(*this)) shown->window()->Hide();
}

}  // namespace Corvane::Inventory
