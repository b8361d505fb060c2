/*
 * Makes the perks window from its template on demand; the skills button and the new level button
 * both go through PerksInit. While the window reference is set, a further call to open does
 * nothing.
 */
#include "game/crafting/perks/perks_init.h"

#include "engine/core/scene.h"
#include "engine/widgets/controls/control.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/perks/perks.h"
#include "game/crafting/perks/perks_window.h"
#include "game/inventory/inventory_manager.h"

REGISTER(PerksInit)
REGISTER(SkillsButton)
REGISTER(ButtonPerksNewLevel)

using Framework::General::UI::windowOf;

void PerksInit::onCreate() {
  // A second instance destroys itself, so Instance stays with the first.
  if (Instance) return destroy(this);
  Instance = this;
}

void PerksInit::OpenPerksWindow() {
  const auto* windows = InventoryManager::instance.get();
  if (window || !windowTemplate || !Perks::Instance || !windows) return;
  window = &instantiate(*windowTemplate, windows->uiRoot);
  // PerksWindow sets its Instance in onCreate, so the template must be instantiated before this
  // line.
  windowOf(*PerksWindow::Instance)->Show();
}

void SkillsButton::onCreate() {
  object().find<Button>()->tapped.add(this, [] {
    GameManager::Instance->HideInventoryWindows(true);
    if (PerksInit::Instance) PerksInit::Instance->OpenPerksWindow();
  });
}

void SkillsButton::onFrame() {
  setShown(badge, Perks::Instance && Perks::Instance->canImproveAny());
}

void ButtonPerksNewLevel::Show() {
  if (PerksInit::Instance) PerksInit::Instance->OpenPerksWindow();
  object().setActive(false);
}
