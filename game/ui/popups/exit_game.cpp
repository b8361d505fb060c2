/*
 * Turns the back key into closing what lies on top, and leaves the place before the game ends.
 * ExitGame tries the journal first, then the BackPressed listeners, then MenuExit, and asks
 * whether to quit only when none of them had a use for the press. The menus keep no list of
 * themselves: topmost() searches for them anew each time, so whatever opens or closes counts at
 * once. Exits through DelayedQuit unload the active scene first and end the run when that is done.
 */
#include "game/ui/popups/exit_game.h"

#include <algorithm>
#include <ranges>

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/platform/input.h"
#include "engine/storage/stored_settings.h"
#include "engine/widgets/translation.h"
#include "game/core/names/quest_names.h"
#include "game/core/saving/saved_game.h"
#include "game/core/scene_files.h"
#include "game/core/windows/ui_window.h"
#include "game/services/game_analitics_manager.h"
#include "game/ui/helpers/tap_sounds.h"
#include "game/ui/hud/status.h"
#include "quest_runtime/messages.h"
#include "quest_runtime/windows/journal_window.h"

REGISTER(MenuExit)
REGISTER(PopupExit)
REGISTER(DelayedQuit)
REGISTER(ExitGame)
REGISTER(Farewell)
REGISTER(ESCBtnInit)
REGISTER(ExitGameNoInternet)

namespace {

constexpr double kSecondsToMeanTheBox = 2.5;

// The open menus with the highest index, the last one found first.
std::vector<Ref<MenuExit>> topmost() {
  std::vector<Ref<MenuExit>> top;
  for (MenuExit* menu : findEvery<MenuExit>()) {
    // With indices 1, 3, 3, 2 in the order found, the 1 is dropped at the first 3, the second 3
    // goes in front of it, and the 2 is passed over.
    if (!menu->isVisible() || (!top.empty() && menu->index < top.front()->index)) continue;
    if (!top.empty() && menu->index > top.front()->index) top.clear();
    top.emplace(top.begin(), menu);
  }
  return top;
}

bool takeBackKey() {
  if (!input().wasPressed(Key::Escape)) return false;
  input().take(Key::Escape);
  TapSounds::accept();
  return true;
}

void report(const char* decision) {
  if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->ExitTap(decision);
}

}  // namespace

bool MenuExit::isVisible() const {
  const auto* window = object().find<UIWindow>();
  return isRunning() && (!window || window->isVisible());
}

bool MenuExit::isOnTop() const {
  return isVisible() && topmost().front()->index == index;
}

bool MenuExit::isAnyOpen() {
  return !topmost().empty() || QuestRuntime::QuestWindow::isAnyVisible();
}

// The order matters: a menu with a PopupExit closes by its own calls, a window hides, and only a
// plain object is switched off.
void MenuExit::close() {
  if (auto* own = object().find<PopupExit>()) return own->Close();
  if (auto* window = object().find<UIWindow>()) return window->Hide();
  object().setActive(false);
}

void MenuExit::closeAllWindows() {
  const std::vector<MenuExit*> found = findEvery<MenuExit>();
  // Closing one may close or destroy others.
  for (MenuExit* menu : std::vector<Ref<MenuExit>>(found.begin(), found.end())) {
    if (menu && !menu->outlasts && menu->isVisible()) menu->close();
  }
  if (Status::Instance) Status::Instance->HideBuildingMode();
}

// Menus that share the highest index close together until one with a PopupExit has been closed;
// the rest wait for the next press. The result tells whether something was open, not whether it
// has gone.
bool MenuExit::closeTopmost() {
  const std::vector<Ref<MenuExit>> top = topmost();
  for (MenuExit* menu : top) {
    if (!menu) continue;
    const bool closesAlone = menu->object().find<PopupExit>();
    menu->close();
    if (closesAlone) break;
  }
  return !top.empty();
}

void MenuExit::noteClosedByItself() {
  closedByItselfAt_ = time().realNow();
}

bool MenuExit::hasJustClosedByItself() {
  return closedByItselfAt_ && time().realNow() - *closedByItselfAt_ < kSecondsToMeanTheBox;
}

void DelayedQuit::quitSoon(const char* logLine) {
  logInfo("{}", logLine);
  // A second call while the scene unloads must not add another listener or start another unload.
  if (std::exchange(shuttingDown, true)) return;

  Scene* const lasting = scenes().find(SceneFiles::kLoadingScreen);
  const Ref<Scene> place = &scenes().active();
  // Without the loading screen, or with it as the active scene, there is no other scene to stay in
  // while this one unloads.
  if (!lasting || lasting == place) return Run::current().quit();
  // Once the place is gone, nobody can ask it for what it has not written yet.
  SavedGame::writeMemory();
  scenes().setActive(*lasting);
  // This component goes with its scene, and can't wait for that itself.
  scenes().sceneUnloaded.add([](Scene&) { Run::current().quit(); });
  scenes().unload(place->name());
}

void ExitGame::onFrame() {
  if (!takeBackKey()) return;
  if (auto* journal = findFirst<QuestRuntime::JournalWindow>()) return journal->hide();

  // A question or a popup lies over the building mode, too.
  const std::vector<Ref<MenuExit>> top = topmost();
  bool isTaken = false;
  // A menu of index 1 or 2 still lets the listeners go first; from kQuestions on, the menu takes
  // the key.
  if (top.empty() || top.front()->index < MenuExit::kQuestions) BackPressed(isTaken);
  if (!isTaken && !MenuExit::closeTopmost() && !MenuExit::hasJustClosedByItself()) AskToExit();
}

void ExitGame::AskToExit() {
  Exit_popup->setActive(true);
  QuestRuntime::send(Exit_popup, QuestMessages::kPause);
}

void ExitGame::Exit() {
  logInfo("Quit game.");
  ApplicationQuit();
  Quitting();
  report("Exit");
}

void ExitGame::CancelExitWnd() {
  QuestRuntime::send(Exit_popup, QuestMessages::kUnpause);
  Exit_popup->setActive(false);
  report("Cancel");
}

void Farewell::onEnable() {
  SavedGame::askForSave();
}

void Farewell::onFrame() {
  // Chosen anew each frame, so that the line follows a change while the question is open.
  object().find<Translation>()->setTerm(storedSettings().reachesDisk() ? "Exit_Popup/Text" : "Exit_Popup/NotSaved");
}

void ESCBtnInit::onFrame() {
  if (takeBackKey()) MenuExit::closeTopmost();
}

void ExitGameNoInternet::Exit() {
  logInfo("Quit game.");
  ApplicationQuit();
}
