/*
 * Holds tasks in order and moves their amounts on as quest messages arrive. Tasks come in through
 * draw, addFirst or restore; records gives the short form from which restore builds them again.
 * Each task keeps a reference to its template, so the templates passed in have to outlive the
 * tasks.
 */
#include "game/liveops/tasks/task_set.h"

#include <algorithm>

#include "engine/core/run.h"

namespace GameTasks {

TaskSet::TaskSet() {
  // Listening for all countable messages at once spares tasks that are added later from signing up
  // themselves.
  for (const std::string_view message : BaseGameTask::countedMessages()) QuestRuntime::listen(this, message);
}

BaseGameTask* TaskSet::find(std::string_view id) const {
  const auto found = std::ranges::find(tasks_, id, &BaseGameTask::id);
  return found == tasks_.end() ? nullptr : found->get();
}

void TaskSet::remove(std::string_view id) {
  std::erase_if(tasks_, [id](const auto& task) { return task->id == id; });
}

void TaskSet::addFirst(const TaskTemplate& from, Tier tier) {
  tasks_.insert(tasks_.begin(), BaseGameTask::make(from, from.taskType, tier));
}

void TaskSet::draw(Templates templates, Tier tier, int number) {
  for (; number > 0; --number) {
    // Gathered anew on each pass, since the task just drawn rules out its kind for the next. If
    // three are wanted and two kinds are free, the third pass finds none and two are added.
    std::vector<const TaskTemplate*> candidates;
    for (const TaskTemplate& one : templates) {
      const bool isKindThere = std::ranges::count(tasks_, one.taskType, &BaseGameTask::taskType) > 0;
      if (one.suits(tier) && !isKindThere) candidates.push_back(&one);
    }
    if (candidates.empty()) return;
    const TaskTemplate& drawn = *candidates[dice().index(candidates.size())];
    tasks_.push_back(BaseGameTask::make(drawn, drawn.taskType, tier));
  }
}

std::vector<DailyTasks::DailyTaskSaveData> TaskSet::records() const {
  std::vector<DailyTasks::DailyTaskSaveData> all;
  for (const auto& task : tasks_)
    all.push_back({task->id, task->taskType, task->tier, task->amountCurrent, task->state});
  return all;
}

void TaskSet::restore(const std::vector<DailyTasks::DailyTaskSaveData>& records, Templates templates) {
  for (const DailyTasks::DailyTaskSaveData& record : records) {
    const auto from = std::ranges::find(templates, record.id, &TaskTemplate::id);
    if (from == templates.end()) continue;
    BaseGameTask& task = *tasks_.emplace_back(BaseGameTask::make(*from, record.taskType, record.tier));
    task.state = record.state;
    // The record doesn't hold the amount needed, so a saved 8 against a need of 5 becomes 5.
    task.amountCurrent = std::clamp(record.amountCurrent, 0, task.amountNeed);
  }
}

// Goes through a copy: a task that takes the place of a finished one has no share in the same deed.
void TaskSet::OnMessage(const QuestRuntime::Message& message) {
  // The copy shares ownership too, so a task that a listener of Counted removes lives until the
  // loop ends.
  for (const auto& task : Tasks(tasks_)) {
    const int worth = task->isActive() ? task->worthOf(message) : 0;
    if (worth == 0 || !mayCount(*task)) continue;
    // Keeps the amount from 0 to amountNeed: at 3 of 5, a worth of 4 adds 2 and a worth of -4
    // takes off 3.
    task->amountCurrent += std::clamp(worth, -task->amountCurrent, task->amountNeed - task->amountCurrent);
    if (task->amountCurrent == task->amountNeed) task->state = GameTaskState::Completed;
    Counted(*task);
  }
}

}  // namespace GameTasks
