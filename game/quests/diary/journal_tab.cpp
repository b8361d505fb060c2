/*
 * Ties a toggle to its window: switching it on shows the window, calls the derived tab's opened()
 * and hides the other windows.
 */
#include "game/quests/diary/journal_tab.h"

#include "engine/widgets/controls/control.h"
#include "game/core/if_present.h"

REGISTER(JournalTab)

void JournalTab::onEnable() {
  auto* toggle = object().find<Toggle>();
  toggle->changed.add(this, &JournalTab::showWindow);
  if (toggle->isOn()) showWindow(true);
}

void JournalTab::onDisable() {
  if (auto* toggle = object().find<Toggle>()) toggle->changed.remove(this);
}

void JournalTab::choose() {
  auto* toggle = object().find<Toggle>();
  // When the toggle is on already, opened() is called directly, so choosing the tab again still
  // refreshes its content.
  if (toggle->isOn()) return opened();
  toggle->setOn(true);
}

void JournalTab::showWindow(bool isChosen) {
  window->setActive(isChosen);
  if (!isChosen) return;
  opened();
  setShown(windowsToDeactivate, false);
}
