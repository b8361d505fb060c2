#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/content/asset.h"
#include "engine/text/date_time.h"
#include "game/core/names/battle_pass_type.h"
#include "game/core/scene_name.h"
#include "game/liveops/tasks/game_task.h"

// One season, as it comes back every year: a file in `content/seasons/`.
class BattlePassConfig : public Asset {
 public:
  struct Day {
    int month = 1;
    int day = 1;

    FIELDS(month, day)
  };

  struct Level {
    int points = 0;  // from the level before it
    StoreItem free;
    StoreItem premium;

    FIELDS(points, free, premium)
  };

  // The season in one certain year.
  struct Term {
    std::string number;  // "Christmas2026", by the year in which it begins
    DateTime start, end;
  };

  // The first of the content whose days hold that time.
  static std::optional<Term> termAt(const DateTime& time);
  // The one that a number is named after, or else the one in whose days it starts; if neither, the first.
  static BattlePassConfig* of(const std::string& number, const DateTime& start);

  std::string titleTerm() const { return "BattlePass/" + name() + "_Title"; }
  std::string storyTerm() const { return "BattlePass/" + name() + "_Story"; }

  BattlePassType battlePassType = BattlePassType::Default;
  SceneName showBattlepassLocation = SceneName::BattlepassVillage;
  std::string icon;
  Day firstDay, lastDay;
  std::vector<GameTasks::TaskTemplate> mainLine;  // one after the other
  std::vector<GameTasks::TaskTemplate> dailyTasks, premiumDailyTasks;
  std::vector<Level> levels;

  FIELDS(battlePassType, showBattlepassLocation, icon, firstDay, lastDay, mainLine, dailyTasks, premiumDailyTasks,
         levels)

 private:
  std::optional<Term> termHolding(const DateTime& time) const;
};
