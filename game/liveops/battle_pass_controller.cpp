#include "game/liveops/battle_pass_controller.h"

#include "game/core/saving/player_prefs_extend.h"

namespace {

constexpr const char* kSeasonKeys[] = {"BP_Level",
                                       "BP_Points",
                                       "BP_tasks",
                                       "BP_reward",
                                       "BP_SeasonNumber",
                                       "BP_StartDate",
                                       "BP_EndDate",
                                       "BP_premium",
                                       "BP_DateEndDailyTasks",
                                       "BP_StartMessageIsShown",
                                       "BP_BeforeEndMessageIsShown",
                                       "BP_EndMessageIsShown",
                                       "BP_tasks_history",
                                       "BP_daily_tasks_history",
                                       "BP_currentOrderIndexMainLine"};

}  // namespace

void BattlePassController::ClearSave() {
  for (const char* key : kSeasonKeys) PlayerPrefsExtend::DeleteKey(key);
}
