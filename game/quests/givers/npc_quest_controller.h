#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "engine/text/date_time.h"
#include "game/quests/givers/npc_quest_database.h"
#include "quest_runtime/messages.h"

// Steps people's lines of quests on. A quest that ends sends "LaunchQuestEssance" with the name of its line; some time
// later the next one is due, and begins when the survivor comes by. All that it knows lies in the saved game.
class NPC_QuestController : public Component, public QuestRuntime::MessageListener {
 public:
  static inline PerRun<Ref<NPC_QuestController>> Instance;

  NpcQuestDatabase* GetNpcQuestDatabase(std::string_view questLineName);
  QuestEssence* GetCurrentQuest(std::string_view questLineName);      // the one that runs
  static std::string GetLastQuest(const std::string& questLineName);  // empty until the line has begun
  static DateTime GetQuestLaunchDate(const std::string& questLineName);

  // Only lines that have begun are continued.
  void LaunchAllDBQuestEssance();
  void LaunchQuestEssance(const std::string& questLineName);
  void ClearQuestLine(const NpcQuestDatabase& npcQuestDatabase);
  // Begins a talk about that quest. The quest hears of it after the delay.
  void ExecuteQuestEssence(const QuestEssence* questEssence, const std::string& npcName, float runDelay);

  void onCreate() override;

  std::vector<NpcQuestDatabase> questDatabases;

  FIELDS(questDatabases)
  OPERATIONS(LaunchAllDBQuestEssance, LaunchQuestEssance)

 private:
  void OnMessage(const QuestRuntime::Message& message) override;
  static QuestEssence* GenerateQuestEssance(NpcQuestDatabase& line);  // its next; none at its end
  static void AddQuestEssence(const NpcQuestDatabase& line, const QuestEssence& questEssence);
  Routine PassToNextStep(std::string questID, std::string npcName, float delayTime);
};
