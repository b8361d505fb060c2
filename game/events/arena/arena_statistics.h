#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/text/date_time.h"

namespace Arena {

// How one round went.
struct RoundStatistic {
  int stageIndex = 0;
  int roundIndex = 0;
  TimeSpan time;  // from its first enemy to the fall of its last; zero until then
  int enemyCount = 0;
  int totalEnemyHP = 0;
  int enemyKilledByTrapCount = 0;
  int enemyKilledByTrapHP = 0;
};

// The score sheet of the running battle, from which the rewards are worked out. It is never saved.
class ArenaStatistics : public Component {
 public:
  void Clear() { roundStatisticList.clear(); }
  void ClearStage(int stageIndex);
  void ClearRound(int stageIndex, int roundIndex);

  std::vector<RoundStatistic> GetStageStatistic(int stageIndex) const;
  RoundStatistic* GetRoundStatistic(int stageIndex, int roundIndex, bool createDefault);

  void AddEnemy(int stageIndex, int roundIndex, int count, int hp);
  void SetEnemyKilledByTrap(int stageIndex, int roundIndex, int count, int hp);  // adds them, too
  void SetRoundTime(int stageIndex, int roundIndex, TimeSpan roundTime);

  int GetEnemyKilledByTrapCount(int stageIndex) const {
    return sum(stageIndex, &RoundStatistic::enemyKilledByTrapCount);
  }
  int GetEnemyKilledByTrapHP(int stageIndex) const { return sum(stageIndex, &RoundStatistic::enemyKilledByTrapHP); }
  int GetStageEnemyTotalHP(int stageIndex) const { return sum(stageIndex, &RoundStatistic::totalEnemyHP); }
  TimeSpan GetStageTotalTime(int stageIndex) const { return sum(stageIndex, &RoundStatistic::time); }

  std::vector<RoundStatistic> roundStatisticList;

 private:
  template <class Number>
  Number sum(int stageIndex, Number RoundStatistic::*field) const {
    Number total{};
    for (const RoundStatistic& round : roundStatisticList) {
      if (round.stageIndex == stageIndex) total = total + round.*field;
    }
    return total;
  }
};

}  // namespace Arena
