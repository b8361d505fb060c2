#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/dictionary.h"
#include "engine/core/per_run.h"
#include "game/quests/controller/quest_option.h"

namespace QuestRuntime {
class Database;
}

// The quest controller of the game. It gives the player quests and answers for their states: the story at home, small
// tasks in fresh locations, timed events on the map. There is one for the whole run; its lists stand in
// content/templates/quests/Quests.json.
class QuestsController : public Component {
 public:
  static inline PerRun<Ref<QuestsController>> Instance;

  using Quest = QuestRuntime::Quest;
  using Quests = std::vector<Ref<Quest>>;

  // The journal. A quest that it does not hold reads as waiting to start.

  Quest* GetActualQuest(std::string_view id) const;
  Quest* GetActualQuest(const Quest* quest) const { return quest ? GetActualQuest(quest->id) : nullptr; }
  // With `fixState`, one that should be running and still waits is started.
  Quest* GetQuestFromJournal(std::string_view originalQuestId, bool fixState) const;
  Quest* GetQuestFromJournal(const Quest* originalQuest, bool fixState) const;
  QuestRuntime::QuestState GetJournalQuestState(std::string_view id) const;
  QuestRuntime::NodeState GetNodeState(std::string_view questId, std::string_view nodeId) const;
  void AddQuest(const Quest* quest);  // and starts it, unless the journal has it
  void SetTagToQuest(std::string_view questID, const std::string& tag, const std::string& newValue);
  std::string GetTagToQuest(std::string_view questID, const std::string& tag) const;
  static bool IsQuestsUIActive();  // the dialogue, the journal or the alert

  // What entering a scene starts.

  void OnSceneLoaded(SceneName sceneName);
  bool CheckRunQuest(SceneName sceneName);
  void CheckRunQuest();
  void CheckRunQuestInvoke(float timeSec);
  bool ChoiseQuest(const std::vector<QuestStartOption>& questList);  // the first that is due, and one at a time
  void StartCraftMainQuest(int index);
  void LaunchQuest(std::string questID, float delay);  // from its beginning
  void LaunchBubble(QuestRuntime::Text bubble, float delay);
  // Whether the survivor's death in the arena takes this entry over: it never does.
  bool CheckQuestAfterDieInArena(SceneName) const { return false; }
  // For the rest of the run nobody gives or tells him anything: so a place or a window can be tried in peace.
  void leaveOutStory();

  // Small tasks that never outlive their location.

  std::vector<Quest*> GetLocationQuests() const;
  bool IsActiveEventOnLocation(SceneName sceneName) const;
  void DeactiveteLocationQuests();
  void StartSelectedLocationQuestEditor(int index);

  static inline PerRun<bool> clearLocationQuest;    // they end with the next entry to the global map
  bool wasGaveLocationQuest = false;                // in this location
  Quests locationQuestsCompletedConditionForStart;  // things in the location put here what can be done in it

  // Scenes that are not renewed while a quest runs in them.

  using HeldScenes = Dictionary<SceneName, std::vector<std::string>>;
  static HeldScenes& GetBlockedSaveSeneQuestList();
  static void AddSceneQuestListToBlockSave(const std::string& questID, const std::vector<SceneName>& scenes);
  static void RemoveSceneQuestListFromBlockSave(const std::string& questID);
  void CheckSceneQuestListFromBlockSave();
  void LoadBlockedSaveSeneQuestList();

  // Timed events of the map.

  bool CheckRuntEventQuests(SceneName sceneName);  // true: one was spawned, or something else has the turn
  void SpawnLocationEvent(const std::string& questID);
  void StartSelectedEvent(int index);
  void CheckScenesActivity();  // what has run out waits for its next turn
  void DeactiveEventWhenMovingOnMap();
  double GetTimeLeft(std::string_view questID) const;  // 0 when nothing is known
  DateTime GetTimeExpired(std::string_view questID) const;
  bool CheckQuestLockLocation(SceneName sceneName) const;
  // Whether the step of the story that he is at tolerates nobody else's business.
  bool wantsQuiet() const;
  // Seconds by which the active quests put a location's mini-boss off; −1 when one of them forbids him.
  int GetTimeNotSpawnBoss() const;

  void onCreate() override;
  void onEnable() override;
  void onStart() override;

  Ref<QuestRuntime::Journal> questJournal;

  int minutesAfterSpawn = 40;        // between two events
  int minutesAfterSpawnScene = 240;  // between two of the same
  Ref<QuestRuntime::Database> questDatabase;
  std::vector<QuestOption> startingQuestsNewHomeList;
  std::vector<QuestStartOption> mainQuestsList;  // in the order of the story
  std::vector<QuestStartOption> sideQuestsOnHomeList;
  Quests mainCraftsQuestsList;
  std::vector<ScenesNameEvent> scenesNameEventList;
  Quests locationQuestsList, locationQuestsWithConditionForStart, locationQuestForSingingCave, locationQuestForBunker;
  std::string greenButtonIcon, redButtonIcon;  // of yes and no

  FIELDS(minutesAfterSpawn, minutesAfterSpawnScene, questDatabase, startingQuestsNewHomeList, mainQuestsList,
         sideQuestsOnHomeList, mainCraftsQuestsList, scenesNameEventList, locationQuestsList,
         locationQuestsWithConditionForStart, locationQuestForSingingCave, locationQuestForBunker, greenButtonIcon,
         redButtonIcon)
  OPERATIONS(SpawnLocationEvent, StartSelectedEvent, StartSelectedLocationQuestEditor, StartCraftMainQuest)

 protected:
  // What the older controller decides differently.
  virtual bool checkHome();                          // true when one of the first quests has begun
  virtual bool isEntryClaimed(SceneName scene);      // by the hunt for stolen goods
  virtual bool isOffered(const Quest& quest) const;  // a location quest
  virtual bool holdsEventsBack();                    // for this entry to the map
  virtual bool isKeptOut(const ScenesNameEvent& event) const;

  void resume();  // with what is saved
  void takeJournal();
  static bool isActive(const Quest* asset);  // whether the journal's copy is
  Quest* begin(const Quest* asset, std::string_view tier = {});

  // scene_entry.cpp
  static Quests firstQuestsOf(const std::vector<QuestOption>& options);  // those of his tutorial
  bool isAnyActive(const Quests& quests) const;
  const Quest* nextOf(const Quests& firstQuests) const;
  bool isDue(const QuestStartOption& option) const;
  void continueCraftQuests();

  // location_quests.cpp
  Routine offerLocationQuest(float delay);
  const Quests* locationQuestsFor(SceneName scene) const;

  // timed_events.cpp
  void loadWeights();
  void saveWeights() const;
  bool drawEvent();
  bool isEventPauseOver() const;
  bool isEligible(const ScenesNameEvent& event) const;
  void beginEventQuest(const std::string& questID);
  void endEventsThatRanOut();
  bool isHeldByStory(SceneName scene) const;
  static bool isHeldByNotice(SceneName scene);
  const ScenesNameEvent* eventOf(std::string_view questID) const;

  // older_saves.cpp
  bool repairSteelBrackets();

 private:
  Routine launch(std::string questID, float delay);
  Routine watchEvents();

  // older_saves.cpp
  void takeUpLostStory();
  void repairArenaMain(Scene&);
  void skipHomeTutorial();
  void repairRaidersCraft();
  void repairArenaClearing();

  RoutineHandle checkLocationQuest;
  bool hasLookedForLostStory_ = false;
};
