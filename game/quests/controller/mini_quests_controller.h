#pragma once

#include "game/quests/controller/quests_controller.h"

// The older quest controller, which knows the first quests of all three tutorials that the game has had. No scene holds
// one today. It shares the journal, the events and the held scenes with the newer one.
class MiniQuestsController : public QuestsController {
 public:
  static inline PerRun<Ref<MiniQuestsController>> Instance;

  void onCreate() override;
  void onStart() override { resume(); }

  std::vector<QuestOption> startingQuestsList;     // after the oldest tutorial
  std::vector<QuestOption> startingQuestsNewList;  // after the second

  FIELDS(startingQuestsList, startingQuestsNewList)
  OPERATIONS(CheckRunQuestInvoke)

 private:
  bool checkHome() override;
  bool isEntryClaimed(SceneName sceneName) override;
  bool isOffered(const Quest&) const override { return true; }
  bool holdsEventsBack() override { return FixBadSignal() || repairSteelBrackets(); }
  bool isKeptOut(const ScenesNameEvent& event) const override;

  const std::vector<QuestOption>& listOfHisTutorial();
  void CheckRepairCarpentry();
  bool FixBadSignal();
};
