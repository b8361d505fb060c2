#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/content/asset.h"

namespace Arena {

// The nine traps of a ring. A stage names those that are switched on.
ENUM(TypeTrap, None, ToxicGasTrap_1, RotatingTrap_2, One_of_Trap_3, Bunker_FireFloorTrap_4, One_of_Trap_5, FireTrap_6,
     RotatingTrap_7, RotatingTrap_8, Bunker_FireFloorTrap_9)

// One kind of enemy in a round.
struct EnemiesData {
  // The catalogue: a label for the designer, and what `prefabPath` says for it.
  static std::vector<std::pair<std::string, std::string>> GetEnemyData();

  std::string prefabPath;
  int countSpawnPoints = 1;  // multiplies the drawn count
  int minCount = 1;
  int maxCount = 1;

  FIELDS(prefabPath, countSpawnPoints, minCount, maxCount)
};

// How many of them come this time.
struct EnemiesSpawnData {
  std::string prefabPath;
  int countSpawn = 0;
};

// Content writes a round as one line: "Rats: Rat_T0 2-3x2, Kadavr_Fat_T1 1; 2 then 4". Behind its name stand the kinds
// with their counts, and behind the semicolon how many of each come before a pause of how many seconds.
struct RoundData {
  std::string roundName;
  int roundIndex = 0;
  int numberOfEnemiesInSingleSpawn = 0;
  float spawnDelay = 0;
  std::vector<EnemiesData> enemiesDataList;

  FIELDS(roundName, roundIndex, numberOfEnemiesInSingleSpawn, spawnDelay, enemiesDataList)
};

// A run of rounds, and what it pays.
struct ArenaStageConfiguration {
  int stageIndex = 0;
  float killRewardCoef = 10;          // points of health for one credit
  float killByTrapRewardCoef = 1.1f;  // credits for one point of health
  int timeReward = 500;               // for each round that beats its record
  std::vector<TypeTrap> typeTrapsList;
  std::vector<RoundData> roundDataList;

  FIELDS(stageIndex, killRewardCoef, killByTrapRewardCoef, timeReward, typeTrapsList, roundDataList)
};

// The stages of one arena. Their numbers may have gaps; one that does not exist has no rounds and pays nothing.
class ArenaConfiguration : public Asset {
 public:
  const RoundData* GetRoundData(int stageIndex, int roundIndex) const;
  std::vector<EnemiesSpawnData> GetRoundSpawnData(int stageIndex, int roundIndex) const;  // drawn anew each time
  int GetMinRoundIndex(int stageIndex) const;
  int GetMaxRoundIndex(int stageIndex) const;

  int GetMinStageIndex() const;
  int GetMaxStageIndex() const;
  int GetNextNumberStageIndex(int stageIndex) const;  // 0 after the last
  bool ExitsStage(int stageIndex) const { return stage(stageIndex) != nullptr; }

  float GetKillRewardCoef(int stageIndex) const;
  float GetKillByTrapRewardCoef(int stageIndex) const;
  int GetTimeReward(int stageIndex) const;
  std::vector<TypeTrap> GetTrapsStage(int stageIndex) const;

  void onLoaded() override;  // numbers the rounds of each stage from 1

  std::vector<ArenaStageConfiguration> arenaStageList;

  FIELDS(arenaStageList)

 private:
  const ArenaStageConfiguration* stage(int stageIndex) const;
};

}  // namespace Arena
