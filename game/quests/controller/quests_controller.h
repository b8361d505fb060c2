#pragma once

#include "game/quests/controller/quest_director.h"

// The quest controller of the game. There is one for the whole run; its lists stand in
// content/templates/quests/Quests.json.
class QuestsController : public QuestDirector {
 public:
  static inline PerRun<Ref<QuestsController>> Instance;

  void OnSceneLoaded(SceneName sceneName) override;
  void LaunchQuest(std::string questID, float delay);  // from its beginning
  void LaunchBubble(QuestRuntime::Text bubble, float delay);
  bool CheckQuestLockLocation(SceneName sceneName) const;
  // Whether the survivor's death in the arena takes this entry over: it never does.
  bool CheckQuestAfterDieInArena(SceneName) const { return false; }

  // Whether the step of the story that he is at tolerates nobody else's business.
  bool wantsQuiet() const;

  // For the rest of the run nobody gives or tells him anything: so a place or a window can be tried in peace.
  void leaveOutStory();

  void onCreate() override;
  void onStart() override;

  std::vector<QuestStartOption> sideQuestsOnHomeList;

  FIELDS(sideQuestsOnHomeList)

 private:
  bool checkHome() override;
  bool isEntryClaimed(SceneName sceneName) override;
  bool offersLocationQuests() const override;
  bool isOfferedYet(const Quest& locationQuest) const override;
  bool holdsEventsBack() override;
  bool isKeptOut(const ScenesNameEvent& event) const override;

  Routine launch(std::string questID, float delay);
  Routine watchEvents();

  // older_saves.cpp
  void takeUpLostStory();
  void repairArenaMain(Scene&);
  void skipHomeTutorial();
  void repairRaidersCraft();
  void repairArenaClearing();

  bool hasLookedForLostStory_ = false;
};
