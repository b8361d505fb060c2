#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/enumeration.h"
#include "engine/core/per_run.h"
#include "engine/text/date_time.h"
#include "engine/widgets/component_pool.h"

class Button;
class Image;
class Label;
class QuestDialog;
class QuestList;
class QuestTask;
class TaskQuestOld;
class Toggle;
class Translation;

// Holds the windows of the radio tasks. It is made when the first of them opens in a scene.
class QuestInit : public Component {
 public:
  static inline PerRun<Ref<QuestInit>> Instance;

  void onCreate() override { Instance = this; }

  Ref<QuestList> questListWnd;
  Ref<QuestTask> taskWnd;
  Ref<QuestDialog> dialogWnd;
  Ref<Label> questCounter, tasksCounter;  // on the list's tabs

  FIELDS(questListWnd, taskWnd, dialogWnd, questCounter, tasksCounter)
};

// One task in the list, with the time that is left for it.
class QuestItem : public Component {
 public:
  void show(const TaskQuestOld& task, bool isChosen);
  void OnInfo();

  int questIndex = 0;
  Ref<Label> description, timer;
  Ref<Image> icon;
  Ref<Object> tick;
  float rangeTime = 60;  // between two looks at the clock

  FIELDS(description, timer, icon, tick, rangeTime)
  OPERATIONS(OnInfo)

 private:
  Routine UpdateTimer(DateTime deadline);
};

// The page beside the list: who has given the chosen task, what he says, and what can be done about it.
class QuestDetails : public Component {
 public:
  void ShowTask(const TaskQuestOld& task);

  Ref<Image> avatarImage;
  Ref<Translation> avatarName, prizeText;
  Ref<Object> prizeImage, goalPlate;
  Ref<Label> taskMessage, taskGoal, CoinsText;
  Ref<Button> buttonComplete, buttonSkip, buttonReject, buttonGiveUp;

  FIELDS(avatarImage, avatarName, prizeText, prizeImage, goalPlate, taskMessage, taskGoal, CoinsText, buttonComplete,
         buttonSkip, buttonReject, buttonGiveUp)
};

ENUM(ToggleType, Task, Quest, Note)

// The window with the radio tasks that are under way. Its other tab shows whatever templates/radio/tasks/ holds.
class QuestList : public Component {
 public:
  static inline PerRun<Ref<QuestList>> Instance;

  void open(bool beforeRaider);
  void Hide() { object().setActive(false); }
  void OnToggle(ToggleType _toggleType);
  void ShowQuestList();
  void RepaintQuestItem(int index);  // and chooses it

  // The buttons, for the chosen task.
  void RaiderQuestFinish();
  void RaiderQuestSkip();
  void RaidersQuestsReject();
  void QuestDelete();
  void OnGoldStore();

  void onCreate() override;
  void onDisable() override { flagDialogueWithRaider = false; }

  bool flagDialogueWithRaider = false;
  Ref<QuestItem> questItem;
  Ref<Object> content;
  Ref<QuestDetails> info;
  Ref<Object> noTasks;
  Ref<QuestDialog> dialog;
  std::vector<Ref<Toggle>> toggles;  // by `ToggleType`
  std::vector<Ref<Object>> pages;    // the same

  FIELDS(questItem, content, info, noTasks, dialog, toggles, pages)
  OPERATIONS(Hide, RaiderQuestFinish, RaiderQuestSkip, RaidersQuestsReject, QuestDelete, OnGoldStore)

 private:
  void showPage();

  ComponentPool<QuestItem> entries_;
  int chosen_ = 0;
};
