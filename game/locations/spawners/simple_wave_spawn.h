#pragma once

#include "game/locations/spawners/wave_spawner.h"

// The wave of the survivor's tier, placed one by one and at each point in turn. It is over when enough of it have died.
class SimpleWaveSpawn : public WaveSpawner {
 public:
  void StartWave() override;
  void SpawnTestWave() { StartWave(); }
  // Tops a thinned location up with a share of the wave. Those don't belong to the quest.
  void spawnPartofEnemy(float percentage);
  // That of his tier; above them all the highest, else the lowest.
  static ::WaveSpawnSettings LevelBaseSpawn(const std::vector<::WaveSpawnSettings>& waveSpawnSettings);

  void OnDeadWaveEnemy(BaseCharacterController* controller) override;
  void GenerateLoot();
  bool IsAppropriateDistanceToPlayer() const;
  static std::vector<Classification> ClearDoubles(std::vector<Classification> beingClassificators,
                                                  const BaseCharacterController* baseCharacterController);
  void ExclamatoryNoteSettings(EnemyCharacterController& enemyCharacterController);

  void onStart() override;

  bool ShowExclamatoryNote = false;
  Ref<Object> ExclamatoryNote;  // a template
  int RemovePartOfHealth = 0;   // percent
  float HowManyKill = 1;        // the share whose deaths end it
  float WaveEliminationMessageDelay = 3;

  FIELDS(ShowExclamatoryNote, ExclamatoryNote, RemovePartOfHealth, HowManyKill, WaveEliminationMessageDelay)
  OPERATIONS(SpawnTestWave, spawnPartofEnemy, GenerateLoot)

 private:
  using Points = std::vector<Ref<Object>>;

  Routine spawnWave(::WaveSpawnSettings wave);
  Routine spawnPart(::WaveSpawnSettings wave, float share);
  Routine findRestored();
  EnemyCharacterController* place(const WaveEnemySettings& entry, Points& unused);
  void stamp(EnemyCharacterController& enemy, const WaveEnemySettings& entry);
  void alert(EnemyCharacterController& enemy);
  void oweEndWhileNoneIsLeft();
  void checkEnd();

  Ref<Object> currentPos;
  RoutineHandle afterEnemysLoad;
  int countofDeadEnemy = 0;
  bool spawnStart = false;        // a wave is being placed
  bool startSendMessage = false;  // its end is about to be told
  bool owesEnd_ = false;          // should the placing be cut short
};

// On a spawn point: how far those who are placed there notice the survivor.
class AdditionalInfoForSpawnPoint : public Component {
 public:
  int EnemyAgrRange = 8;

  FIELDS(EnemyAgrRange)
};

// Has the wave spawners below it top up a location that the survivor has thinned out on an earlier visit.
class AdditionalSpawn : public Component, public QuestRuntime::MessageListener {
 public:
  std::vector<SimpleWaveSpawn*> FindQuestSpawner(const std::string& questName) const;
  void OnMessage(const QuestRuntime::Message& message) override;

  void onCreate() override;
  void onStart() override { start(topUp()); }

  float PartOfSpawn = 0.3f;  // below that share of its first enemies, that share of the wave comes again
  std::string locationName = "UnicName";
  std::string BaseSpawnCountKey = "AdditionalSpawn_Count";
  std::string QuestNameKey = "AdditionalSpawn_QuestName";

  FIELDS(PartOfSpawn, locationName, BaseSpawnCountKey, QuestNameKey)

 private:
  Routine topUp();
};
