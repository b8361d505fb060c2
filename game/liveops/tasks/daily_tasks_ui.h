#pragma once

#include <string>

#include "engine/widgets/component_pool.h"
#include "game/liveops/tasks/task_widgets.h"
#include "quest_runtime/messages.h"

class Item;

namespace DailyTasks {

class DailyTasksUI;

// One of today's tasks in their page's list.
class DailyTaskButtonUI : public GameTasks::BaseTaskButtonUI {
 public:
  void OnClick() override;

  Ref<DailyTasksUI> dailyTasksUI;
};

// The head of that list. It counts down to the next tasks, and goes when these have run out.
class DailyTasksGroupButtonUI : public Component {
 public:
  void StartTimer(double endTotalSeconds);

  void onEnable() override;
  void onFrame() override;

  Ref<Object> timerPanel;
  Ref<Label> timerTitle;  // repeats the countdown

  FIELDS(timerPanel, timerTitle)

 private:
  double m_timeLeft = 0;
  bool timerOn = false;
  Ref<Label> timer;
};

// The journal's page of today's tasks: their list, and what the chosen one is about.
class DailyTasksUI : public Component, public QuestRuntime::MessageListener {
 public:
  void SelectedTask(const std::string& id);
  void RepaintSelectedTask(const std::string& id);

  void onEnable() override;
  void onDisable() override { QuestRuntime::unlisten(this); }

  Ref<DailyTaskButtonUI> buttonTemplate;
  Ref<Item> rewardTemplate;
  Ref<DailyTasksGroupButtonUI> group;
  Ref<Object> taskList, details, rewards, noTasks;
  Ref<Label> heading, text;
  Ref<Image> picture;

  FIELDS(buttonTemplate, rewardTemplate, group, taskList, details, rewards, noTasks, heading, text, picture)

 private:
  void OnMessage(const QuestRuntime::Message&) override { repaint(); }
  void repaint();

  ComponentPool<DailyTaskButtonUI> buttons_;
  std::string selected_;
};

}  // namespace DailyTasks
