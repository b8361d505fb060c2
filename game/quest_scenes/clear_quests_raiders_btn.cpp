/*
 * Passes one button on to QuestOld, if there is one, and lets the other overwrite the town's
 * stored entry.
 */
#include "game/quest_scenes/clear_quests_raiders_btn.h"

#include "game/core/saving/player_prefs_extend.h"
#include "game/quests/radio/quest_old.h"

REGISTER(ClearQuestsRaidersBtn)

void ClearQuestsRaidersBtn::Clear() {
  if (QuestOld::Instance) QuestOld::Instance->ClearQuestsRaiders();
}

void ClearQuestsRaidersBtn::ClearTaun_City() {
  PlayerPrefsExtend::SetString("LocationSaveTaun_City", "");
}
