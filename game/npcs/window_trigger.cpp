/*
 * Ties a trigger in the scene to a window. Using it runs ShowWindow, through which a subclass
 * reaches open, and open remembers the window and listens for its hiding. Whatever closes the
 * window, onWindowHidden then forgets it and releases the trigger, which is why close only hides.
 */
#include "game/npcs/window_trigger.h"

#include "engine/core/log.h"
#include "engine/scenery/particles.h"
#include "game/core/game_manager.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/windows/ui_window.h"

REGISTER(Corvane::Inventory::WindowTrigger)
REGISTER(Corvane::Inventory::PointedOutTrigger)

namespace Corvane::Inventory {

void WindowTrigger::warnOfMissing(const char* name) {
  logWarning("No {0} window set, yet there's a {0} object in the scene", name);
}

void WindowTrigger::OnTriggerUsed(Player*) {
  ShowWindow();
  // He may have had nothing to show, and can be asked again.
  if (!window) releaseTrigger();
}

void WindowTrigger::open(const Component& content) {
  UIWindow* const wanted = Framework::General::UI::windowOf(content);
  if (!wanted || wanted == window) return;
  // Traders share their windows: one that is still open for the neighbour has to begin anew.
  wanted->Hide();
  if (GameManager::Instance) GameManager::Instance->HideInventoryWindows(true);
  window = wanted;
  // Listens only from here, so the Hide above does not release this trigger.
  window->OnHide.add(this, &WindowTrigger::onWindowHidden);
  window->Show();
}

void WindowTrigger::close() {
  if (window) window->Hide();
}

void WindowTrigger::onWindowHidden() {
  // The window is shared: if this went on listening, a neighbour's closing would call it while
  // window is null.
  window->OnHide.remove(this);
  window = nullptr;
  releaseTrigger();
}

void WindowTrigger::releaseTrigger() {
  if (auto* trigger = object().find<TriggerBase>()) trigger->UnUse();
}

void PointedOutTrigger::ShowHint() {
  auto* sparkle = object().findBelow<Particles>();
  if (!sparkle) return;
  // The stored number stays 0 until endHint writes 1, and from then on the sparkle is stopped.
  PlayerPrefsExtend::GetInt(hintKey()) == 0 && isIntroduced() ? sparkle->play() : sparkle->stop();
}

void PointedOutTrigger::endHint() {
  PlayerPrefsExtend::SetInt(hintKey(), 1);
  if (auto* sparkle = object().findBelow<Particles>()) sparkle->stop();
}

}  // namespace Corvane::Inventory
