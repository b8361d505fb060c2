#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/tier.h"
#include "game/locations/spawners/wave_spawn_settings.h"
#include "quest_runtime/messages.h"

class DefendBoxControler;
class EnemyCharacterController;

// Who comes for a cargo, and how fast.
class WaveSettings : public Component {
 public:
  struct Wave {
    int stepQue = 1;  // seconds between two enemies
    float durationWave = 0;
    float timePause = 0;                           // before the first
    bool GenLoot = false;                          // they carry something
    std::vector<WaveSpawnSettings> SpawnSettings;  // by the tier of the event; else the first

    FIELDS(stepQue, durationWave, timePause, GenLoot, SpawnSettings)
  };

  std::vector<Wave> waves;

  FIELDS(waves)
};

// The three waves against which the survivor defends a cargo. They begin when he has walked up to it, and the quests
// hear of each that is beaten. How far he has come is saved with the location: a defence that was broken off goes on.
class ReflectionWaveControl : public Component, public QuestRuntime::MessageListener {
 public:
  static inline PerRun<Ref<ReflectionWaveControl>> Instance;
  static constexpr const char* EventProgressionData = "EventProgressionData";

  struct RefWaveData {
    bool DefendCompleted = false;
    int CurrentWave = 0;
    Tier EventTier = Tier::T1;
    int enemiesSent = 0;  // of that wave

    FIELDS(DefendCompleted, CurrentWave, EventTier, enemiesSent)
  };

  enum class Phase { Waiting, Pause, Fight, Won };

  bool awaitsHero() const;  // an event runs here, and no wave does
  void FirstStart();
  void DestroyZombies();  // those who have come so far
  Phase phase() const { return phase_; }
  float secondsLeft() const;  // of the pause, or of what the wave should take

  void OnMessage(const QuestRuntime::Message& message) override;
  void onCreate() override;
  void onStart() override;

  std::string QuestID;
  std::string QuestName = "RefWaveEnemy";  // the mark of its enemies
  std::vector<Ref<Object>> spawnerPoints;
  Ref<DefendBoxControler> load;
  Ref<Object> MovePoint;  // where they go while he is invisible; left out: to the cargo
  float WaveEliminationMessageDelay = 3;
  RefWaveData refWaveData;

  FIELDS(QuestID, QuestName, spawnerPoints, load, MovePoint, WaveEliminationMessageDelay)
  OPERATIONS(FirstStart, DestroyZombies)

 private:
  void takeUpProgress();
  void saveProgress();
  void tellOwnQuest(int beatenWave);
  void gatherRestoredEnemies();
  void enter(Phase phase, float secondsOfIt);
  Routine defend();
  Routine SpawnWithStep(WaveSettings::Wave wave);
  void spawn(Object* pattern, bool withLoot);
  void setOnHisWay(EnemyCharacterController& enemy) const;
  bool isAnyAlive() const;
  void OnPlayerReanimation();

  Phase phase_ = Phase::Waiting;
  double endOfPhase_ = 0;
  RoutineHandle defence_;
  std::vector<Ref<EnemyCharacterController>> enemyCC;
};
