/*
 * Stores a repair's stage under the key that the script's SaveName text gives.
 */
#include "game/quest_scenes/cargo_ship_repair_quest_helper.h"

#include "game/core/saving/player_prefs_extend.h"

REGISTER(CargoShipRepairQuestHelper)

void CargoShipRepairQuestHelper::SetSaveInfo(int stage) {
  PlayerPrefsExtend::SetInt(textFor("SaveName"), stage);
}
