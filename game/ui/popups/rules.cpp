/*
 * Reports the tap, if analytics are there, and opens the rules popup.
 */
#include "game/ui/popups/rules.h"

#include "game/services/game_analitics_manager.h"
#include "game/ui/popups/popup.h"

void openRules() {
  if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->RulesTap();
  Popup::open("popups/Rules");
}
