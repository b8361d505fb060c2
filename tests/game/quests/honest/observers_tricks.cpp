// What the observers' station asks of him that no line of a lesson can say.

#include "engine/widgets/controls/control.h"
#include "game/characters/devices/turret_boss.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/windows/box_ui.h"
#include "game/locations/location_settings.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/interaction/container_object.h"
#include "tests/game/quests/honest/story_player.h"

namespace Observers {
namespace {

constexpr auto kWanted = static_cast<uint32_t>(ItemName::Trash_Screwdriver);

// The next box of the place into which he has not looked yet, or from which he was called away.
void searchABox(StoryPlayer& he) {
  const auto isWanted = [](const auto& item) { return item && item->ID() == kWanted; };
  he.makeRoom(1);
  for (const auto& thing : std::vector(LocationSettings::Instance->Interactables)) {
    auto* box = dynamic_cast<ContainerObject*>(thing.get());
    if (!box || dynamic_cast<MonsterLootObject*>(box)) continue;
    if (box->IsCheked && (!box->boxTrigger || std::ranges::none_of(box->boxTrigger->items(), isWanted))) continue;
    he.use(*box);
    he.live(box->InteractionTime + 1);
    // What he has come for goes before all else.
    auto* wanted = Framework::General::UI::isOpen<BoxUI>() ? BoxUI::Instance->Find(kWanted) : nullptr;
    if (wanted) InventoryManager::AddItemAndRemove(wanted);
    he.closeWindows();
    return he.loot(box->object());
  }
}

bool tap(const std::string& name) {
  const std::vector<Button*> buttons = findEvery<Button>();
  const auto named = std::ranges::find_if(buttons, [&](Button* button) { return button->object().name() == name; });
  if (named == buttons.end()) return false;
  (*named)->tap();
  return true;
}

// At a terminal that he has just switched on: past the password, and then the menu's first line.
void logIn(StoryPlayer& he) {
  he.live(3);
  if (tap("LogIn")) he.live(3);
  if (tap("RightWord")) he.live(4);
  tap("ToggleDoorPrefab(Clone)");
  he.live(3);
  he.closeWindows();
}

// It takes its time to rise. Nobody fells it with his fists.
void fellTheTower(StoryPlayer& he) {
  if (!PlayerMainCharacterController::Instance->currentInventoryWeapon)
    return he.obtain({{ItemName::Weapons_BoneAx, 1}});
  TurretBossCharacterController& tower = *TurretBossCharacterController::Instance;
  he.walkTo(tower.object().position(), 1);
  he.live(PlayerPrefsExtend::GetInt(tower.UniqName) == 0 ? 16 : 1);
  he.fight(tower);
}

const Lessons::Trick tricks[] = {{"searchABox", &searchABox}, {"logIn", &logIn}, {"fellTheTower", &fellTheTower}};

}  // namespace
}  // namespace Observers
