/*
 * Shows or hides a note when an event names this component's own quest line; events for other
 * lines leave it as it is, and it listens only while enabled.
 */
#include "game/quest_scenes/vavo_vizudoz_controller.h"

#include "game/core/event_manager.h"
#include "game/core/if_present.h"
#include "game/quest_scenes/npc_events.h"

REGISTER(VavoVizudozController)

void VavoVizudozController::onEnable() {
  EventManager::StartListening(NpcEvents::TOGGLE_EXCLAMATION_NOTE, this, &VavoVizudozController::toggleNote);
}

void VavoVizudozController::onDisable() {
  EventManager::StopListening(NpcEvents::TOGGLE_EXCLAMATION_NOTE, this, &VavoVizudozController::toggleNote);
}

void VavoVizudozController::toggleNote(std::string line, bool shown) {
  if (line == questLineName) setShown(exclamationNote, shown);
}
