#pragma once

#include "game/quests/controller/quest_director.h"

// The older quest controller, which knows the first quests of all three tutorials that the game has had. No scene holds
// one today. It keeps its events and held scenes under the same keys as `QuestsController`.
class MiniQuestsController : public QuestDirector {
 public:
  static inline PerRun<Ref<MiniQuestsController>> Instance;

  void onCreate() override;

  std::vector<QuestOption> startingQuestsList;     // after the oldest tutorial
  std::vector<QuestOption> startingQuestsNewList;  // after the second

  FIELDS(startingQuestsList, startingQuestsNewList)
  OPERATIONS(CheckRunQuestInvoke)

 private:
  bool checkHome() override;
  bool isEntryClaimed(SceneName sceneName) override;
  bool holdsEventsBack() override { return FixBadSignal() || repairSteelBrackets(); }
  bool isKeptOut(const ScenesNameEvent& event) const override;

  const std::vector<QuestOption>& listOfHisTutorial();
  void CheckRepairCarpentry();
  bool FixBadSignal();
};
