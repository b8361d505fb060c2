/*
 * Draws the day's tasks, keeps their progress in a save of its own and delivers the rewards. A
 * clock watch calls followDay, which replaces the list when a new day begins, and each counted
 * step comes back through onCounted. Pages learn of both through quest messages.
 */
#include "game/liveops/tasks/daily_tasks_controller.h"

#include "engine/content/content.h"
#include "game/core/game_manager.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/shared_values.h"
#include "game/liveops/daily_reward_time_utils.h"
#include "game/liveops/every_day.h"
#include "game/liveops/paid_days.h"
#include "game/liveops/reward_widgets.h"
#include "game/liveops/tasks/task_widgets.h"
#include "game/store/reward_delivery.h"

REGISTER(DailyTasks::DailyTasksController)

namespace DailyTasks {

namespace {

constexpr int kTasksEachDay = 3;
constexpr DailyTurn kTurnOfTasks{{"DailyTasks_DateEnd"}, "DailyTasks_Days"};

const ContentTable<std::vector<GameTasks::TaskTemplate>> taskTemplates("daily/tasks");

}  // namespace

// The list still owns the tasks, so don't keep these pointers past the next draw. Without a
// controller the result is empty.
std::vector<GameTasks::BaseGameTask*> DailyTasksController::activeTasks() {
  std::vector<GameTasks::BaseGameTask*> active;
  if (!Instance) return active;
  for (const auto& task : Instance->dailyTasksList) {
    if (task->isActive()) active.push_back(task.get());
  }
  return active;
}

void DailyTasksController::onCreate() {
  Instance = this;
  saver_ = std::make_unique<JsonSaveSystem>();
  dailyTasksList.restore(saver_->Load().dailyTaskSaveDataList, taskTemplates());
  dailyTasksList.Counted.add(this, &DailyTasksController::onCounted);
}

void DailyTasksController::onStart() {
  start(EveryDay::watchClock([this] { followDay(); }));
}

// The bunker's lessons come first.
void DailyTasksController::followDay() {
  if (Stored::kFlagTutorial.get()) return;
  const bool isNewDay = kTurnOfTasks.begins(DailyRewardSystem::DailyRewardTimeUtils::GetCurrentLocalDateTime());
  // Read before the early return, so that the countdown has its end after a restart in the middle
  // of a day too.
  dateEndDailyTasks = kTurnOfTasks.end.get().value_or(DateTime());
  // An empty list is drawn at once, even if the day isn't new.
  if (!isNewDay && !dailyTasksList.empty()) return;

  dailyTasksList.clear();
  dailyTasksList.draw(taskTemplates(), GameManager::Instance->Tier(), kTasksEachDay);
  save();
  SavedGame::askForSave();
  QuestRuntime::send(this, kStateChanged);
}

// Progress is saved at every step, but the whole game is asked to save only once the task is done
// and its rewards are sent.
void DailyTasksController::onCounted(GameTasks::BaseGameTask& task) {
  save();
  QuestRuntime::send(this, kChanged, task.id);
  if (task.isActive()) return;

  for (const StoreItem& line : task.written.reward) RewardDelivery::Send(stackOf(line));
  SavedGame::askForSave();
  announceDone(task);
  QuestRuntime::send(this, kStateChanged);
}

void DailyTasksController::save() {
  saver_->Save({dailyTasksList.records()});
}

}  // namespace DailyTasks
