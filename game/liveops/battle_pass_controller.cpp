/*
 * Wipes what is stored about a season by deleting a fixed list of keys. It works on the stored
 * values alone, so fields of a running controller, such as BP_Level, stay as they are.
 */
#include "game/liveops/battle_pass_controller.h"

#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/shared_values.h"

namespace {

// A stored value of the season that is not listed here lives on into the next one, so a new key
// has to be added. The keys from Stored follow their shared definitions if those are renamed.
constexpr std::string_view kSeasonKeys[] = {"BP_Level",
                                            "BP_Points",
                                            "BP_tasks",
                                            "BP_reward",
                                            Stored::kSeasonNumber.key,
                                            Stored::kSeasonStart.key,
                                            Stored::kSeasonEnd.key,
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
  for (std::string_view key : kSeasonKeys) PlayerPrefsExtend::DeleteKey(key);
}
