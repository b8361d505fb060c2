#pragma once

#include <fmt/format.h>

#include "game/liveops/daily_rewards/daily_reward_controller.h"
#include "game/liveops/season/battle_pass_controller.h"
#include "game/liveops/tasks/daily_tasks_controller.h"
#include "tests/game/store/store_test.h"

// A running game in which the season runs, and each day brings its reward and its tasks.
class NewDaysTest : public StoreTest {
 protected:
  NewDaysTest() {
    hasNewDays = true;
    setDay(2026, 5, 4);
  }

  // At noon, so that the device's zone does not matter.
  void setDay(int year, int month, int day) {
    run().clock.setWall(std::chrono::sys_days{std::chrono::year{year} / month / day} + std::chrono::hours(12));
  }
  void goToDay(int year, int month, int day) {
    setDay(year, month, day);
    advance(1.1);
  }
  void play() {
    beginWith();
    advance(1.1);
  }

  static BattlePassController& season() { return *BattlePassController::Instance; }
  static DailyRewardSystem::DailyRewardModel& calendar() {
    return DailyRewardSystem::DailyRewardController::Instance->model;
  }
  static GameTasks::TaskSet& dailyTasks() { return DailyTasks::DailyTasksController::Instance->dailyTasksList; }
  static void tell(const std::string& message) { QuestRuntime::sendComposite(nullptr, message); }

  // Tells the quests what the game would, had he done that task.
  static void carryOut(const GameTasks::BaseGameTask& task) {
    const GameTasks::TaskTemplate& written = task.written;
    const ItemName item = written.item.value_or(ItemName{});
    for (const std::string& parameter : {written.target, textOf(item), toText(static_cast<int>(item))}) {
      for (const std::string_view message : GameTasks::BaseGameTask::countedMessages()) {
        const std::string deed = fmt::format("{}:{}:1", message, parameter);
        while (task.isActive() && task.worthOf(QuestRuntime::composite(deed)) > 0) tell(deed);
      }
    }
    EXPECT_FALSE(task.isActive()) << task.id;
  }
  static void carryOutAll(const GameTasks::TaskSet& tasks) {
    for (const auto& task : GameTasks::TaskSet::Tasks(tasks.begin(), tasks.end())) {
      if (tasks.mayCount(*task)) carryOut(*task);
    }
  }
};
