// What he does with his hands on the way to the bridge.

#include "game/core/windows/ui_window.h"
#include "game/crafting/improving/repair_kit_ui.h"
#include "game/inventory/inventory_manager.h"
#include "tests/game/quests/honest/story_player.h"

namespace Bridge {
namespace {

// A kit helps only what has seen some use.
void mendWeapon(StoryPlayer& he) {
  using Corvane::Inventory::RepairKitUI;
  he.obtain({{ItemName::Resources_WeaponRepairKit, 1}});
  RepairKitUI& window = *RepairKitUI::Instance;
  window.repairItem = InventoryManager::FindItemInventory(ItemName::Resources_WeaponRepairKit);
  Framework::General::UI::windowOf(window)->Show();
  const bool isWorn = window.CanRepair();
  window.Repair();
  he.live(1);
  he.closeWindows();
  if (!isWorn) he.more(ItemName::Resources_Wood, 10);
}

const Lessons::Trick trick("mendWeapon", &mendWeapon);

}  // namespace
}  // namespace Bridge
