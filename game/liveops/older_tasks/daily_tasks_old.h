#pragma once

#include <optional>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/liveops/older_tasks/daily_task_old.h"
#include "game/services/ad_manager.h"

// The three tasks that come over the radio each day, from the tables of `content/daily/older_tasks.json`. After 24
// hours they are replaced, done or not.
class DailyTasksOld : public Component {
 public:
  static inline PerRun<Ref<DailyTasksOld>> Instance;

  const std::vector<DailyTask>& taskList() const { return taskList_; }
  int NumberTasks() const;                         // that are open
  double totalTime() const { return totalTime_; }  // seconds until the next ones

  // By their place in the list.
  bool GetReward(std::size_t place);
  void watchAdvertFor(std::size_t place);
  void GenDailyTasksList();  // new ones, at once

  void onCreate() override;
  void onFrame() override;

  Event<> changed;
  Event<int> paid;  // that much gold

 private:
  void SetTotalTime();
  bool LoadDailyTasksList();
  void RefreshDailyTask();
  void SaveDailyTasksList();
  void pay(const DailyTask& task);
  void onAdvertWatched(AdManager::RewardType type);

  std::vector<DailyTask> taskList_;
  double totalTime_ = -1;
  std::optional<DailyTask> taskOfAdvert_;  // the list may be a new one when the advert ends
};
