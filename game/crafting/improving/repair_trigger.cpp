/*
 * Hands its recipe number, icon and quest names to the shared RepairUI and opens it; letting go of
 * the thing hides it.
 */
#include "game/crafting/improving/repair_trigger.h"

#include "engine/core/log.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/improving/repair_ui.h"

REGISTER(Corvane::Inventory::RepairTrigger)

namespace Corvane::Inventory {

void RepairTrigger::Show() {
  RepairUI* repairUI = RepairUI::Instance;
  if (!repairUI) return logWarning("No Repair window set, yet there's a Repair object in the scene");
  // All four are set before Show(), because the window reads them as it opens.
  repairUI->blueprintID = static_cast<int>(repairOptions);
  repairUI->icon = icon;
  repairUI->questID = questID;
  repairUI->uniqueName = uniqueName;
  repairUI->window()->Show();
}

void RepairTrigger::OnTriggerUnUsed(Player*) {
  if (RepairUI::Instance) RepairUI::Instance->window()->Hide();
}

}  // namespace Corvane::Inventory
