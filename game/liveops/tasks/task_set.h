#pragma once

#include <functional>
#include <span>

#include "engine/core/event.h"
#include "game/liveops/tasks/json_save_system.h"
#include "quest_runtime/messages.h"

namespace GameTasks {

// The tasks that somebody has handed out, in their order. They count by themselves.
class TaskSet : public Referable, public QuestRuntime::MessageListener {
 public:
  using Tasks = std::vector<std::shared_ptr<BaseGameTask>>;
  using Templates = std::span<const TaskTemplate>;

  TaskSet();

  auto begin() const { return tasks_.begin(); }
  auto end() const { return tasks_.end(); }
  bool empty() const { return tasks_.empty(); }
  BaseGameTask* find(std::string_view id) const;

  void clear() { tasks_.clear(); }
  void remove(std::string_view id);
  void addFirst(const TaskTemplate& from, Tier tier);
  // Adds so many of the templates that suit that tier, each of another kind than all that are there.
  void draw(Templates templates, Tier tier, int number);

  std::vector<DailyTasks::DailyTaskSaveData> records() const;
  // Adds those of the records that have one of these templates.
  void restore(const std::vector<DailyTasks::DailyTaskSaveData>& records, Templates templates);

  std::function<bool(const BaseGameTask&)> mayCount = [](const BaseGameTask&) { return true; };
  Event<BaseGameTask&> Counted;  // its amount has changed; if that was enough, it is completed by now

 private:
  void OnMessage(const QuestRuntime::Message& message) override;

  Tasks tasks_;
};

}  // namespace GameTasks
