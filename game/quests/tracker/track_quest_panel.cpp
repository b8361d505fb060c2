/*
 * Keeps one panel's text and countdown current and leads from its button into the journal.
 * Starting a panel stores its quest or task, hands the id to the button, writes the text at once
 * and only then begins to listen. From there on messages and changes of stock merely set a flag,
 * which onLateFrame() turns into one Refresh() however many came in that frame. The countdown runs
 * apart from this, in onFrame().
 */
#include "game/quests/tracker/track_quest_panel.h"

#include "engine/widgets/label.h"
#include "game/core/saving/utility_date_time.h"
#include "game/inventory/collections/collection_watch.h"
#include "game/liveops/tasks/daily_tasks_controller.h"
#include "game/quests/belongings.h"
#include "game/quests/tracker/track_quest_group.h"
#include "game/quests/tracker/track_quest_hud_controller.h"
#include "quest_runtime/journal.h"

REGISTER(TrackQuestButtonUIBase)
REGISTER(TrackQuestButtonUI)
REGISTER(TrackDailyTaskQuestButtonUI)
REGISTER(TrackQuestPanelBase)
REGISTER(TrackQuestPanel)
REGISTER(TrackDailyTaskQuestPanel)

namespace {

// After these he may own more or less of what a text counts.
constexpr const char* kChangesOfStock[] = {"GetResource", "SaveInventory", "Craft"};

}  // namespace

void TrackQuestButtonUIBase::markSeen() {
  object().findAbove<TrackQuestGroup>()->markSeen();
}

void TrackQuestButtonUI::OnDoubleClick() {
  markSeen();
  TrackQuestHUDController::Instance->ShowQuestsJournal(questID);
}

void TrackDailyTaskQuestButtonUI::OnDoubleClick() {
  markSeen();
  TrackQuestHUDController::Instance->ShowDailyTaskJournal(taskID);
}

void TrackQuestPanelBase::SetTimer(double timeLeft) {
  // showTime() uses the label unchecked, so a panel without one must not get as far as the calls
  // below.
  if (!TimeTMP) return;
  countdown_.start(timeLeft);
  TimeTMP->object().setActive(countdown_.timerOn());
  showTime();
}

void TrackQuestPanelBase::onFrame() {
  if (!countdown_.timerOn()) return;
  showTime();
  countdown_.expireEventsOnceOver();
}

void TrackQuestPanelBase::showTime() {
  // The mspace tag gives all characters the same width, so the time does not shift as its digits
  // change.
  TimeTMP->setText("<mspace=0.4em>" + UtilityDateTime::FormatDateTime4Digits(countdown_.timeLeft()) + "</mspace>");
}

void TrackQuestPanelBase::onLateFrame() {
  if (std::exchange(needRefresh, false)) Refresh();
}

void TrackQuestPanel::StartTrackingQuest(QuestRuntime::Quest& tracked) {
  quest = &tracked;
  questID = tracked.id;
  // The cast is to a reference and throws if the panel was given the button of the other kind.
  dynamic_cast<TrackQuestButtonUI&>(*buttonUI).questID = questID;
  Refresh();

  QuestRuntime::listen(this, QuestRuntime::kStateChanged, questID);
  QuestRuntime::listen(this, QuestRuntime::kCounterChanged, questID);
  // Heard without a quest id, unlike the two above, because a change of stock is not tied to one
  // quest.
  for (const char* message : kChangesOfStock) QuestRuntime::listen(this, message);
  // What he eats, drops or is given is told in no message.
  for (auto* place : placesAtHand()) changesOf(*place).add(this, [this] { refreshSoon(); });
}

void TrackQuestPanel::Refresh() {
  if (quest) DescriptionText->setText(TrackQuestHUDController::GetDescription(*quest));
}

void TrackDailyTaskQuestPanel::StartTrackingDailyTask(GameTasks::BaseGameTask& task) {
  dailyTask = &task;
  dailyTaskID = task.id;
  dynamic_cast<TrackDailyTaskQuestButtonUI&>(*buttonUI).taskID = dailyTaskID;
  Refresh();

  // Only this task's own changes are listened for; its text depends on nothing but its title and
  // amounts.
  QuestRuntime::listen(this, DailyTasks::kChanged, dailyTaskID);
}

void TrackDailyTaskQuestPanel::Refresh() {
  if (dailyTask) DescriptionText->setText(TrackQuestHUDController::GetDescriptionDaylyTask(*dailyTask));
}
