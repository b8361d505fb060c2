#pragma once

#include <functional>
#include <span>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/saving/stored_value.h"
#include "game/quests/radio/radio_task.h"
#include "quest_runtime/messages.h"

class Label;
class QuestInit;

// The tasks that come over the radio: the adventurer's errands, one at a time, and the raiders' sets. They live beside
// the journal, as one list in the saved game. Every scene's HUD has one of these, which reads that list anew.
class QuestOld : public Component, public QuestRuntime::MessageListener {
 public:
  static inline PerRun<Ref<QuestOld>> Instance;
  // The older tasks of the day share the list's window and its badge, and say here how many of them are open.
  static inline PerRun<std::function<int()>> openDailyTasks;
  static inline PerRun<std::function<bool()>> hasDailyReward;  // that can be taken now

  static constexpr int kAdventurerTasks = 20;  // the first of the list
  static constexpr int questDayes = 7;         // until an accepted task runs out

  const std::vector<TaskQuestOld>& taskList() const { return taskList_; }
  void AgreeQuest(int index);
  int NumberQuests() const;
  bool QuestExist() const;  // the list has something to show
  void UpdateCounter();

  void OpenTaskWnd();
  void OpenListWnd();
  void openListForRaider();  // things can be handed over while it stays open
  void OpenDialogWnd(const std::string& key);

  // The adventurer.

  const TaskQuestOld* currentOffer();  // the next one, if there is none
  const TaskQuestOld* GenerateQuest();
  void CheckItem(int index);  // the survivor may carry its thing already
  bool IsFoundQuestItem(ItemName item) const;
  int GetBlueprint();  // of the first task whose thing is found, which `QuestFinish` then finishes; −1 without one
  void QuestFinish();
  void QuestDelete();  // gives up the task whose thing was found

  // The raiders. `flagDialogueWithRaider`: the survivor stands before their boss.

  void GenerateRaidersStartedQuests();
  void RaiderQuestKillFinish(const std::string& enemyName);
  void RaiderQuestCraftFinish(ItemName item_id, int amount = 1);
  void RaiderQuestFinish(int index, bool flagDialogueWithRaider);
  void RaiderQuestSkip(int index, bool flagDialogueWithRaider);
  void RaidersCloseCoordOpenShare();
  void RaidersShare();
  void RaidersQuestsReject();
  void ClearQuestsRaiders();  // their camp has left the older map

  void onCreate() override;
  void onStart() override;

  Ref<Object> listButton;  // there while the list has something to show
  Ref<Label> listCounter;

  FIELDS(listButton, listCounter)
  OPERATIONS(OpenListWnd, OpenDialogWnd)

 private:
  static constexpr int kNone = -1;
  static constexpr StoredValue<bool> kQuestActive{"QuestActive"};  // a task was accepted, and the list stays as it is
  static constexpr StoredValue<int> kCurrentIndex{"QuestCurrentIndex", kNone};
  static constexpr StoredValue<std::string> kQuestNext{"QuestNext"};

  std::span<TaskQuestOld> adventurerTasks() { return std::span(taskList_).first(kAdventurerTasks); }
  std::span<TaskQuestOld> raiderTasks() { return std::span(taskList_).subspan(kAdventurerTasks); }
  void OnMessage(const QuestRuntime::Message& message) override;
  void GetQuestList();
  void CreateQuestList();
  static bool isHere(const TaskQuestOld& task);
  static QuestInit& windows();

  // adventurer_tasks.cpp
  std::vector<int> offerableTasks();
  void endTasksThatRanOut();
  void takeBack(TaskQuestOld& task);
  void AddQuestItemInBox();
  void OnAddQuestItem();

  // raider_tasks.cpp
  void GenerateRaidersQuests(QuestGroup group, int countQuests);
  void RaiderQuestAdventurer();
  void advanceRaiderTasks(int amount, const std::function<bool(const TaskQuestOld&)>& counts);
  void finishRaiderTask(TaskQuestOld& task, bool flagDialogueWithRaider);
  void CheckingRaiderQuestsFinished(bool flagDialogueWithRaider);
  TaskQuestOld& stepOfDeal(QuestType type);

  std::vector<TaskQuestOld> taskList_;
  bool isDrawn_ = false;  // until a task is accepted, the adventurer's are drawn when somebody first looks at them
  int finishedQuestIndex = kNone;
};
