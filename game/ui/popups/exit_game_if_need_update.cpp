/*
 * Shows the message it was given in place of the usual one. Exit only ends the run; the store page
 * is opened from onQuit.
 */
#include "game/ui/popups/exit_game_if_need_update.h"

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/platform/device.h"
#include "engine/widgets/translation.h"
#include "game/ui/popups/outside_links.h"

REGISTER(ExitGameIfNeedUpdate)

void ExitGameIfNeedUpdate::onEnable() {
  if (msg_text.empty() || !msgLabel) return;
  // A Translation left enabled could put its own text back over the message.
  if (auto* localised = msgLabel->object().find<Translation>()) localised->setEnabled(false);
  // It comes from outside: whatever it holds is shown as it is.
  msgLabel->setTags(false);
  msgLabel->setText(msg_text);
}

void ExitGameIfNeedUpdate::Exit() {
  logInfo("Quit game.");
  Run::current().quit();
}

void ExitGameIfNeedUpdate::onQuit() {
  openLink(url_app_store.empty() ? outsideLinks().storePage : url_app_store);
}
