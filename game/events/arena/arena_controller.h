#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "engine/text/date_time.h"
#include "game/core/scene_name.h"
#include "quest_runtime/messages.h"

class ArenaGates;
class Label;
class SoundSource;

namespace Arena {

class ArenaConfiguration;
class ArenaQuestGiverController;
class ArenaStatistics;
class ArenaTrap;
class ArenaUI;
class ElevatorsController;
class RoundAndTimerUI;

ENUM(ArenaState, None, DoNotTakeQuests, QuestExecution, StartBattle, StageHasBegun, BettwenStage, EndBattle)

// Runs an arena. The survivor earns his entry from the smuggler, and then fights battles: a battle is a run of stages,
// a stage a run of rounds. After each stage he goes on or collects his credits; who gives up or dies gets none. Only
// the state and the stage are saved.
class ArenaController : public Component, public QuestRuntime::MessageListener {
 public:
  static inline PerRun<Ref<ArenaController>> Instance;
  static constexpr float TIME_BETWEEN_ROUNDS_SEC = 10;
  static constexpr float timeRoundCoeff = 30;  // points of the enemies' health for each second of a round's record

  // The way in (arena_controller.cpp).

  static void DoActionsOnEnterAtHome();  // the smuggler invites him, once
  void Smuggler_SpeakWith();
  void ShowAllert(const std::vector<std::string>& messagesKeys) const;
  void LocationManagerLoaded() { start(ClearEnemy()); }
  void CheckReturnItemAfterDie();

  void Load();
  ArenaState GetState() const { return state; }
  void SetState(ArenaState arenaState);
  // The stage that is being fought, or with which the next battle begins; 0 is the first.
  int StageIndexCurrent() const { return _stageIndexCurrent; }
  void SetStageIndexCurrent(int stageIndex);

  // The battle (arena_controller_battle.cpp).

  void StartBattle();
  void RejectBattle() {}
  void StartStage(int stageIndex);
  void NextRound();
  void EndStage(bool noShowPopup);
  void NextStage();
  void CollectRewardAndEndBattle();
  void CancelChallengeRequest();
  void CancelChallenge();
  bool IsLastStage() const;

  // Of the current stage.
  int GetKillReward() const;
  int GetTimeReward() const;
  int GetEnemyKilledByTrapReward() const;
  int GetEnemyKilledByTrapCount() const;
  TimeSpan GetTimeStage() const;
  int GetChallengeReward() const { return challengeReward; }  // of the whole battle

  // The ring (arena_controller_ring.cpp).

  void SpawnEnemy(const std::string& prefabPath);
  void SpawnBarrel(const std::string& prefabPath);
  void SpawnTurret(const std::string& prefabPath);
  int enemiesLeft() const;  // of this round, with those who are still to come
  void TrapManagement(bool offline);
  void AddArenaTrap(ArenaTrap* arenaTrap);
  void RemoveArenaTrap(ArenaTrap* arenaTrap);

  void OnMessage(const QuestRuntime::Message& message) override;
  void onCreate() override;
  void onDisable() override { QuestRuntime::unlisten(this); }

  std::string arenaIndex;  // part of its keys and terms: empty for the first arena, "2" for the second
  SceneName sceneNameArena = SceneName::Arena;
  std::string QuestName = "Arena";
  Ref<ArenaConfiguration> config;
  Ref<ArenaUI> arenaUI;
  Ref<ArenaStatistics> arenaStatistics;
  Ref<ArenaQuestGiverController> questGiver;
  Ref<RoundAndTimerUI> roundAndTimerUI;
  Ref<Label> stageNumberText, roundNumberText;
  Ref<Object> CancelChallengePopup;
  Ref<SoundSource> traderRadio, battleMusic;
  Ref<ArenaGates> arenaInnerDoor;
  Ref<ElevatorsController> elevators;
  Ref<Object> enemyContainer;
  std::vector<Ref<Object>> pointSpawnList, pointSpawnBarrelList;
  float MinSpawnDistanceToPlayer = 20;

  bool StartBattlePopupShowed = false;  // since he last came through the entrance
  int roundIndexCurrent = 0;
  int enemySpawnedCount = 0;  // in this stage
  DateTime timeStartCurrentRound;

  FIELDS(arenaIndex, sceneNameArena, QuestName, config, arenaUI, arenaStatistics, questGiver, roundAndTimerUI,
         stageNumberText, roundNumberText, CancelChallengePopup, traderRadio, battleMusic, arenaInnerDoor, elevators,
         enemyContainer, pointSpawnList, pointSpawnBarrelList, MinSpawnDistanceToPlayer)
  OPERATIONS(CheckReturnItemAfterDie, CancelChallengeRequest, SpawnEnemy)

 private:
  std::string own(std::string_view ending) const;  // "Arena2" and that
  void catchUpWithQuests();
  void takeBackKey(bool& isTaken);

  Routine StartRound(int stageIndex, int roundIndex);
  void showTitles(bool shown);
  void judgeRound();
  Routine keepChoiceOpen();
  void endBattle();
  void report(const char* step) const;

  Routine ClearEnemy();
  void sweep();
  void spawn(const std::string& prefabPath);
  const Object* choosePoint(const std::vector<Ref<Object>>& points, float leastDistance);
  void blowUpBarrels();

  ArenaState state = ArenaState::None;
  int _stageIndexCurrent = 0;
  bool isInBattle_ = false;  // a saved state may say so without it
  int challengeReward = 0;
  int enemiesToCome_ = 0;
  bool allEnemiesInRoundSpawned = false;
  RoutineHandle round_;
  std::vector<Ref<ArenaTrap>> arenaTrapsList;
  std::string namePointLastSpawn;
  bool returnItemCheked = false;
};

}  // namespace Arena
