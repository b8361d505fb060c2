#pragma once

#include "game/liveops/paid_days.h"

// What the saved game holds of a season, beside its number and dates.
namespace SeasonValues {

constexpr StoredValue<int> kLevel{"BP_Level"};
constexpr StoredValue<int> kPoints{"BP_Points"};
constexpr StoredValue<bool> kPremium{"BP_premium"};
constexpr StoredValue<int> kMainLineIndex{"BP_currentOrderIndexMainLine"};
constexpr StoredValue<std::string> kTasks{"BP_tasks"};
constexpr StoredValue<std::string> kTaken{"BP_reward"};
constexpr DailyTurn kTurn{{"BP_DateEndDailyTasks"}, "BP_daily_tasks_history"};
constexpr StoredValue<bool> kStartWasTold{"BP_StartMessageIsShown"};
constexpr StoredValue<bool> kNearEndWasTold{"BP_BeforeEndMessageIsShown"};
constexpr StoredValue<bool> kEndWasTold{"BP_EndMessageIsShown"};

// These two outlive it.
constexpr StoredValue<std::string> kOwed{"BP_Owed"};           // rewards that were earned and not taken
constexpr StoredValue<std::string> kBegun{"BP_SeasonsBegun"};  // the numbers of those that have begun by themselves

}  // namespace SeasonValues
