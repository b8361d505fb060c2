// What he does with his hands on the way to the bridge.

#include "game/core/interaction/interaction_object.h"
#include "game/core/saving/shared_values.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/improving/repair_kit_ui.h"
#include "game/crafting/improving/repair_ui.h"
#include "game/inventory/inventory_manager.h"
#include "game/world/mechanisms/mechanism_trigger.h"
#include "game/world/mechanisms/mechanism_ui.h"
#include "game/world/mechanisms/transport_ui.h"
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

// The year on the winding tower opens the foreman's door.
void fetchHandlebars(StoryPlayer& he) {
  he.setOutFor("AbandonedMinersVillage");
  he.hunt("");
  if (he.findThing("Keys")) {  // or it stands open since his last visit
    he.use("Keys");
    for (const int key : {1, 9, 6, 8, 14}) findObject(fmt::format("Key{}", key))->find<Button>()->tap();
    he.live(2);
  }
  he.lootAllOf(*findObject("ForemansChest"));
}

// The hut in the quarry has no power, and its generator wants one of three sets of parts.
void fetchExhaust(StoryPlayer& he) {
  using enum ItemName;
  he.obtain({{Resources_ScrapMetal, 4},
             {Resources_Rope, 1},
             {Resources_Nails, 3},
             {Resources_CopperWire, 2},
             {Resources_DuctTape, 1}});
  he.setOutFor("Stone_Quarry");
  he.hunt("");
  // Whoever works in the quarry may call him away from either.
  for (int tries = 0; tries < 4 && he.thingCalled("Generator").canInteract; ++tries) {
    he.use("Generator");
    Corvane::Inventory::RepairUI::Instance->Repair();
    he.live(3);
    he.closeWindows();
  }
  for (int tries = 0; tries < 4 && he.owned(Resources_ATVExhaust) == 0; ++tries) he.lootAllOf(*findObject("HutChest"));
}

// The next thing that there is to do about it: to make it run, or to make it better.
void improveATV(StoryPlayer& he) {
  const bool runs = Stored::kATVRepaired.get() != 0;
  const std::string works = fmt::format("ATVWorks{}", runs ? Stored::kATVUpgrade.get() + 2 : 1);
  if (!runs && he.owned(ItemName::Resources_SteeringWheelATV) == 0) fetchHandlebars(he);
  if (Stored::kATVUpgrade.get() == 1 && he.owned(ItemName::Resources_ATVExhaust) == 0) fetchExhaust(he);
  he.setOutFor("Home");
  HonestPlayer::Things parts;
  for (const auto* trigger : findEvery<Corvane::Inventory::MechanismTrigger>(Inactive::Include)) {
    if (trigger->object().name() != works) continue;
    for (const auto& [part, amount] : trigger->mechanismBlueprint->requiredItems)
      parts[static_cast<ItemName>(part->ID())] = static_cast<int>(amount);
  }
  he.obtain(parts);
  he.visit("Home", runs ? "Handlebars" : works);
  if (runs) Corvane::Inventory::TransportUI::Instance->OnUpgradeButtonClicked();
  Corvane::Inventory::MechanismUI::Instance->OnFillButtonClicked();
  Corvane::Inventory::MechanismUI::Instance->OnCraftButtonClicked();
  he.live(6);
  he.closeWindows();
}

const Lessons::Trick tricks[] = {{"mendWeapon", &mendWeapon}, {"improveATV", &improveATV}};

}  // namespace
}  // namespace Bridge
