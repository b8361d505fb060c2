#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/enumeration.h"
#include "engine/core/per_run.h"

namespace GameTasks {

ENUM(GameTaskState, None, Active, Completed)

// How a task is called: the name of its kind, and what stands for "{[name]}" in that kind's text.
struct TaskInfo {
  std::string taskType;
  std::string taskNameParam;
};

// Something small to do today.
class BaseGameTask : public Referable {
 public:
  virtual TaskInfo GetInfoTask() const = 0;

  std::string id;
  GameTaskState state = GameTaskState::None;
  int amountNeed = 0;
  int amountCurrent = 0;
};

}  // namespace GameTasks

namespace DailyTasks {

constexpr const char* kStateChanged = "DailyTaskStateChangedMessage";
constexpr const char* kChanged = "DailyTaskChangedMessage";  // with the task's id

// Hands out the tasks of the day.
class DailyTasksController : public Component {
 public:
  static inline PerRun<Ref<DailyTasksController>> Instance;

  static std::vector<GameTasks::BaseGameTask*> activeTasks() {
    std::vector<GameTasks::BaseGameTask*> active;
    if (!Instance) return active;
    for (GameTasks::BaseGameTask* task : Instance->dailyTasksList) {
      if (task && task->state == GameTasks::GameTaskState::Active) active.push_back(task);
    }
    return active;
  }

  std::vector<Ref<GameTasks::BaseGameTask>> dailyTasksList;
};

// Their page in the journal.
class DailyTasksUI : public Component {
 public:
  virtual void SelectedTask(const std::string& id) = 0;
};

}  // namespace DailyTasks
