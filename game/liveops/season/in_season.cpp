/*
 * Switches its things on at creation if a season of its type is active, and otherwise off.
 */
#include "game/liveops/season/in_season.h"

#include "game/liveops/season/battle_pass_controller.h"

REGISTER(InSeason)

void InSeason::onCreate() {
  const BattlePassController* running = BattlePassController::Instance;
  things->setActive(running && running->GetBattlePassState() == BattlePassState::Active &&
                    running->battlePassType == type);
}
