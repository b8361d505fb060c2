/*
 * Shows the day's tasks as a list of buttons, the details of the chosen one and a countdown to the
 * next draw. Each message from the controller repaints the whole page from its task list. The page
 * itself keeps only the id of the chosen task, so the choice survives a repaint.
 */
#include "game/liveops/tasks/daily_tasks_ui.h"

#include "engine/core/clock.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/core/if_present.h"
#include "game/core/saving/utility_date_time.h"
#include "game/liveops/daily_reward_time_utils.h"
#include "game/liveops/tasks/daily_tasks_controller.h"
#include "game/store/item_cell.h"

REGISTER(DailyTasks::DailyTaskButtonUI)
REGISTER(DailyTasks::DailyTasksGroupButtonUI)
REGISTER(DailyTasks::DailyTasksUI)

namespace DailyTasks {

namespace {

constexpr double kSecondsOfEmptyCountdown = 1;

}  // namespace

void DailyTaskButtonUI::OnClick() {
  dailyTasksUI->RepaintSelectedTask(taskID);
}

void DailyTasksGroupButtonUI::onEnable() {
  if (!DailyTasksController::Instance) return;
  const DateTime now = DailyRewardSystem::DailyRewardTimeUtils::GetCurrentLocalDateTime();
  StartTimer((DailyTasksController::Instance->dateEndDailyTasks - now).totalSeconds());
}

// With no time left the panel and the title are hidden, but the timer still runs, so that onFrame
// can put the whole group away.
void DailyTasksGroupButtonUI::StartTimer(double endTotalSeconds) {
  m_timeLeft = endTotalSeconds;
  timerOn = true;
  timerPanel->setActive(m_timeLeft > 0);
  // Inactive objects are searched too, since the line above may just have switched the panel off.
  timer = timerPanel->findBelow<Label>(Inactive::Include);
  setShown(timerTitle, m_timeLeft > 0);
}

void DailyTasksGroupButtonUI::onFrame() {
  if (!timerOn) return;
  m_timeLeft -= time().realDelta();
  // From 5 seconds, the group stays through 0 and goes once the time falls below -1.
  if (m_timeLeft < -kSecondsOfEmptyCountdown) return object().setActive(false);
  const std::string countdown = UtilityDateTime::FormatDateTime(m_timeLeft);
  showText(timer, countdown);
  showText(timerTitle, countdown);
}

void DailyTasksUI::onEnable() {
  if (!DailyTasksController::Instance) return;
  // The pool is made once and kept when the page is opened again.
  if (!buttons_) buttons_ = {*buttonTemplate, taskList};
  QuestRuntime::listen(this, kStateChanged);
  QuestRuntime::listen(this, kChanged);
  repaint();
}

void DailyTasksUI::repaint() {
  const GameTasks::TaskSet& tasks = DailyTasksController::Instance->dailyTasksList;
  // All buttons go back first, so that get can hand them out again.
  buttons_.giveBackAll();
  for (const auto& task : tasks) {
    DailyTaskButtonUI& button = buttons_.get();
    button.dailyTasksUI = this;
    button.show(*task);
  }
  // A new day winds the countdown up again.
  setShown(group, false);
  // Showing the group again runs its onEnable, which reads the controller's present end date.
  setShown(group, !tasks.empty());
  details->setActive(!tasks.empty());
  noTasks->setActive(tasks.empty());
  // A chosen task that is gone after a new draw gives way to the first of the list.
  if (!tasks.empty()) RepaintSelectedTask(tasks.find(selected_) ? selected_ : (*tasks.begin())->id);
}

// Goes through the button's own click, so an id that has no button does nothing.
void DailyTasksUI::SelectedTask(const std::string& id) {
  for (const auto& button : buttons_.used()) {
    if (button->taskID == id) button->OnClick();
  }
}

void DailyTasksUI::RepaintSelectedTask(const std::string& id) {
  const GameTasks::BaseGameTask* task = DailyTasksController::Instance->dailyTasksList.find(id);
  if (!task) return;
  selected_ = id;
  // Every button is set, so the one chosen before loses its mark.
  for (const auto& button : buttons_.used())
    button->object().find<Image>()->setSprite(button->taskID == id ? "slot_chosen" : "button");
  heading->setText(task->title());
  text->setText(task->description());
  picture->setSprite(task->icon());
  clearChildren(*rewards);
  rewardTemplate->SetDatasContainer(*rewards, task->written.reward);
}

}  // namespace DailyTasks
