#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/not_built.h"
#include "game/quests/quest_option.h"

enum class SceneName : int;

// Gives the player quests and answers for their states.
class QuestsController : public Component {
 public:
  static inline PerRun<Ref<QuestsController>> Instance;
  // The location quests end with the next entry to the global map.
  static inline PerRun<bool> clearLocationQuest;

  virtual void CheckRunQuestInvoke(float /*seconds*/) {}  // looks for the next main quest after a while
  virtual void DeactiveteLocationQuests() = 0;
  // Whether the survivor's death in the arena takes this entry over.
  virtual bool CheckQuestAfterDieInArena(SceneName sceneName) = 0;
  virtual void OnSceneLoaded(SceneName sceneName) = 0;
  virtual bool CheckRuntEventQuests(SceneName sceneName) = 0;
  virtual bool CheckQuestLockLocation(SceneName sceneName) = 0;
  // Ends the quests of events whose place has left the map.
  virtual void CheckScenesActivity() { notBuilt("QuestsController::CheckScenesActivity"); }

  // Seconds by which the active quests put a location's mini-boss off; −1 when one of them forbids him.
  virtual int GetTimeNotSpawnBoss() {
    notBuilt("QuestsController::GetTimeNotSpawnBoss");
    return 0;
  }
  bool wasGaveLocationQuest = false;  // in this location

  // Whether the dialogue, the journal or the quest alert is open.
  static bool IsQuestsUIActive() {
    notBuilt("QuestsController::IsQuestsUIActive");
    return false;
  }

  std::vector<QuestStartOption> mainQuestsList;  // in the order of the story
  std::vector<QuestOption> startingQuestsNewHomeList;
};
