/*
 * Opens a terminal window for an object in the world and gives it the actions found on that
 * object. onCreate settles the names under which things are saved, collects the actions, and then
 * carries out a pending reset. The window is made at the first interaction and used again later.
 */
#include "game/environment/terminal/door_pc_lock.h"

#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "game/core/game_manager.h"
#include "game/core/saving/settings_extension.h"
#include "game/environment/terminal/pc_lock_controller.h"
#include "game/environment/terminal/terminal_actions.h"

REGISTER(DoorPCLock)

namespace {

constexpr const char* kClearSuffix = "Clear";

std::string canvasName() {
  const Ratio ratio = GameManager::GetRatio();
  return ratio == Ratio::_2n ? "PCTerminal21" : ratio == Ratio::_4x3 ? "PCTerminal43" : "PCTerminal169";
}

}  // namespace

DoorPCLock::DoorPCLock() {
  interactionType = InteractionType::Chest;
  ignoreAuto = true;
}

void DoorPCLock::onCreate() {
  if (TerminalName.empty()) TerminalName = "Terminal:" + scenes().active().name();
  // In a scene called Lab the first nameless action becomes "Terminal:Lab:1". Named actions count
  // too, so changing their order changes the saved names of nameless ones.
  for (TerminalAction* action : object().findAll<TerminalAction>()) {
    // Without a name all such actions of the game would be done at once.
    if (action->SaveName.empty()) action->SaveName = TerminalName + ":" + std::to_string(actionList.size() + 1);
    actionList.emplace_back(action);
  }
  resetIfAsked();
}

void DoorPCLock::resetIfAsked() {
  if (!SettingsExtension::GetBool(TerminalName + kClearSuffix)) return;
  for (const auto& action : actionList) action->forget();
  // The request is cleared once met, or progress would be lost at each load.
  SettingsExtension::SetBool(TerminalName + kClearSuffix, false);
  TerminalState::askForReset(TerminalName);
}

void DoorPCLock::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  if (canvasInstance && canvasInstance->isRunning()) return;
  if (!canvasInstance) {
    Object* stored = loadTemplate("TerminalPrefabs/" + canvasName());
    if (!stored) return;
    canvasInstance = instantiate(*stored).find<PCLockController>();
    // Done only when the window is made, so opening it again adds no action twice.
    canvasInstance->AddActions(actionList);
  }
  canvasInstance->object().setActive(true);
  canvasInstance->InitWindow(TerminalName, SkipStart, Hint, SecondHint);
}
