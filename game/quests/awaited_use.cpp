/*
 * Tells whether using an item now would count for something: a daily task, a season task or a step
 * of a running quest. It builds the message that stands for the use and checks who would accept
 * it, without sending anything.
 */
#include "game/quests/awaited_use.h"

#include <algorithm>

#include "game/core/player/player_quests.h"
#include "game/liveops/season/battle_pass_controller.h"
#include "game/liveops/tasks/daily_tasks_controller.h"
#include "quest_runtime/conditions.h"
#include "quest_runtime/journal.h"

namespace {

bool isAwaitedBy(const GameTasks::TaskSet& tasks, const QuestRuntime::Message& deed) {
  // A task must be active, be allowed to count by its set, and give this deed a worth above zero.
  return std::ranges::any_of(
      tasks, [&](const auto& task) { return task->isActive() && tasks.mayCount(*task) && task->worthOf(deed) > 0; });
}

bool isAwaitedBy(const QuestRuntime::Node& step, const QuestRuntime::Message& deed) {
  return step.state() == QuestRuntime::NodeState::Active && std::ranges::any_of(step.conditions, [&](const auto& one) {
           // Conditions of other kinds give null here and are passed over. Both the text and the
           // parameter must match exactly.
           const auto* heard = one.template as<QuestRuntime::MessageCondition>();
           return heard && heard->message == deed.text && heard->parameter == deed.parameter;
         });
}

}  // namespace

bool isUseAwaited(ItemName thing) {
  const QuestRuntime::Message deed{.text = "UseItem", .parameter = textOf(thing)};
  const auto* daily = DailyTasks::DailyTasksController::Instance.get();
  const auto* season = BattlePassController::Instance.get();
  // A controller that does not exist is skipped.
  if ((daily && isAwaitedBy(daily->dailyTasksList, deed)) || (season && isAwaitedBy(season->TaskList, deed)))
    return true;
  const QuestRuntime::Journal* journal = playerJournal();
  // Without a journal the answer is no. The quest must be active as well as the step.
  return journal && std::ranges::any_of(journal->quests(), [&](const QuestRuntime::Quest* quest) {
           return quest->state() == QuestRuntime::QuestState::Active &&
                  std::ranges::any_of(quest->nodes, [&](const auto& step) { return isAwaitedBy(step, deed); });
         });
}
