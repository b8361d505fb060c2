/*
 * Ties a station to the upgrade window: using it hides the inventory windows and then shows that
 * one, leaving it hides it again, and a singleton that does not exist is skipped.
 */
#include "game/crafting/improving/upgrade_trigger.h"

#include "game/core/game_manager.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/improving/upgrade_ui.h"

REGISTER(Corvane::Inventory::UpgradeTrigger)

namespace Corvane::Inventory {

void UpgradeTrigger::ShowWindow() {
  if (GameManager::Instance) GameManager::Instance->HideInventoryWindows(true);
  if (UpgradeUI::Instance) UpgradeUI::Instance->window()->Show();
}

void UpgradeTrigger::OnTriggerUnUsed(Player*) {
  if (UpgradeUI::Instance) UpgradeUI::Instance->window()->Hide();
}

}  // namespace Corvane::Inventory
