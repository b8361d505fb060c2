/*
 * Keeps one record for each pair of stage and round in a flat list, which the sums for a stage run
 * over. Whatever reports a number goes through GetRoundStatistic with `createDefault` set, so a
 * round comes into being with its first report, whichever kind that is.
 */
#include "game/events/arena/arena_statistics.h"

REGISTER(Arena::ArenaStatistics)

namespace Arena {

void ArenaStatistics::ClearStage(int stageIndex) {
  std::erase_if(roundStatisticList, [=](const RoundStatistic& round) { return round.stageIndex == stageIndex; });
}

void ArenaStatistics::ClearRound(int stageIndex, int roundIndex) {
  std::erase_if(roundStatisticList, [=](const RoundStatistic& round) {
    return round.stageIndex == stageIndex && round.roundIndex == roundIndex;
  });
}

// The copies come in the order in which the rounds were first reported, not sorted by number.
std::vector<RoundStatistic> ArenaStatistics::GetStageStatistic(int stageIndex) const {
  std::vector<RoundStatistic> rounds = roundStatisticList;
  std::erase_if(rounds, [=](const RoundStatistic& round) { return round.stageIndex != stageIndex; });
  return rounds;
}

RoundStatistic* ArenaStatistics::GetRoundStatistic(int stageIndex, int roundIndex, bool createDefault) {
  for (RoundStatistic& round : roundStatisticList) {
    if (round.stageIndex == stageIndex && round.roundIndex == roundIndex) return &round;
  }
  // The pointer leads into the vector, so it is good only until a round is added or cleared.
  return createDefault ? &roundStatisticList.emplace_back(RoundStatistic{stageIndex, roundIndex}) : nullptr;
}

void ArenaStatistics::AddEnemy(int stageIndex, int roundIndex, int count, int hp) {
  RoundStatistic& round = *GetRoundStatistic(stageIndex, roundIndex, true);
  round.enemyCount += count;
  // `hp` is the health of the whole group: it is added as it is, not multiplied by `count`.
  round.totalEnemyHP += hp;
}

void ArenaStatistics::SetEnemyKilledByTrap(int stageIndex, int roundIndex, int count, int hp) {
  RoundStatistic& round = *GetRoundStatistic(stageIndex, roundIndex, true);
  round.enemyKilledByTrapCount += count;
  round.enemyKilledByTrapHP += hp;
}

void ArenaStatistics::SetRoundTime(int stageIndex, int roundIndex, TimeSpan roundTime) {
  // The time replaces the earlier one, whereas the counts above add up.
  GetRoundStatistic(stageIndex, roundIndex, true)->time = roundTime;
}

}  // namespace Arena
