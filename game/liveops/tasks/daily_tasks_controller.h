#pragma once

#include <memory>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "engine/text/date_time.h"
#include "game/liveops/tasks/task_set.h"

namespace DailyTasks {

constexpr const char* kStateChanged = "DailyTaskStateChangedMessage";
constexpr const char* kChanged = "DailyTaskChangedMessage";  // with the task's id

// Hands out three tasks a day from `content/daily/tasks.json`, and pays each as soon as it is done.
class DailyTasksController : public Component {
 public:
  static inline PerRun<Ref<DailyTasksController>> Instance;

  static std::vector<GameTasks::BaseGameTask*> activeTasks();

  void onCreate() override;
  void onStart() override;

  GameTasks::TaskSet dailyTasksList;
  DateTime dateEndDailyTasks;

 private:
  void followDay();
  void onCounted(GameTasks::BaseGameTask& task);
  void save();

  std::unique_ptr<ISaveSystem> saver_;
};

}  // namespace DailyTasks
