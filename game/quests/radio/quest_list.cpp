/*
 * Shows the radio's tasks as a list of entries with the details of the chosen one beside it.
 * Opening the window picks a tab and fills the list from QuestOld; each choice, and each change of
 * language, then goes through RepaintQuestItem, which paints all entries and the details together.
 * Entries come from a pool and hold only a task's index, so the tasks themselves stay with
 * QuestOld. The buttons hand their work back to QuestOld.
 */
#include "game/quests/radio/quest_list.h"

#include "engine/core/calendar.h"
#include "engine/localisation/localisation.h"
#include "engine/text/numbers.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/quests/radio/quest_old.h"
#include "game/quests/radio/quest_task.h"
#include "game/quests/radio/task_words.h"

REGISTER(QuestInit)
REGISTER(QuestItem)
REGISTER(QuestDetails)
REGISTER(QuestList)

namespace {

constexpr const char* kFaceOfRaider = "Face_Raider";

// One that lies further off than a task can last was set by a wrong clock.
std::optional<DateTime> FixedTimer(const TaskQuestOld& task) {
  const DateTime now = trustedLocalNow();
  // A deadline further off than questDayes is replaced by one half as long from now. If questDayes
  // were 4, a deadline 10 days off would become 2 days.
  if (const auto deadline = task.deadline(); deadline && (*deadline - now).totalDays() > QuestOld::questDayes)
    task.setDeadline(now + TimeSpan::ofDays(QuestOld::questDayes / 2.0));
  // Read again, so that the caller gets the corrected deadline.
  return task.deadline();
}

}  // namespace

void QuestItem::show(const TaskQuestOld& task, bool isChosen) {
  questIndex = task.place;
  object().find<Image>()->setSprite(isChosen ? "slot_chosen" : "button");
  description->setText(TaskWords::line(task));
  icon->setSprite(TaskWords::icon(task));
  tick->setActive(task.status != QuestStatus::Agree);

  // Must come before the new timer starts. Entries are painted again and again, and an old
  // countdown would go on writing into the same label.
  stopRoutines();
  const auto deadline = FixedTimer(task);
  setShown(timer, deadline.has_value());
  if (deadline) start(UpdateTimer(*deadline));
}

// The deadline is taken by value, because the routine outlives the call that started it. It has no
// end of its own and runs until the entry's routines are stopped.
Routine QuestItem::UpdateTimer(DateTime deadline) {
  for (;;) {
    timer->setText(TaskWords::timeLeft((deadline - trustedLocalNow()).totalSeconds()));
    co_await realSeconds(rangeTime);
  }
}

void QuestItem::OnInfo() {
  QuestList::Instance->RepaintQuestItem(questIndex);
}

void QuestDetails::ShowTask(const TaskQuestOld& task) {
  const bool ofRaiders = task.isOfRaiders();
  avatarImage->setSprite(ofRaiders ? kFaceOfRaider : "Face_Adventurer");
  avatarName->setTerm(ofRaiders ? "Raiders/Raider_Name" : "Quest_Popup/Adventurer");
  taskMessage->setText(TaskWords::story(task));
  taskGoal->setText(TaskWords::goal(task));
  goalPlate->setActive(!task.isStepOfDeal());
  setShown(prizeText, !ofRaiders);
  prizeImage->setActive(!ofRaiders);

  // Steps of a deal can be neither rejected nor skipped, so these buttons are only for the
  // raiders' other tasks.
  const bool isOfSet = ofRaiders && !task.isStepOfDeal();
  const bool isOpen = isOfSet && task.isRunning();
  setShown(buttonReject, isOfSet);
  setShown(buttonSkip, isOpen);
  CoinsText->setText(toText(task.row().price));
  setShown(buttonComplete, isOpen && task.type() == QuestType::TakeItem);
  // For 10 things asked and 7 brought the button shows but cannot be pressed. At 10 it can.
  buttonComplete->setInteractive(task.progress() >= task.row().count);
  setShown(buttonGiveUp, task.status == QuestStatus::TakeItem);
}

void QuestList::onCreate() {
  Instance = this;
  entries_ = ComponentPool<QuestItem>(*questItem, content);
  for (Toggle* tab : toggles) tab->changed.add(this, [this](bool) { showPage(); });
  localisation().changed.add(this, [this] { RepaintQuestItem(chosen_); });
}

void QuestList::open(bool beforeRaider) {
  object().setActive(true);
  flagDialogueWithRaider = beforeRaider;
  const auto daily = static_cast<size_t>(ToggleType::Task);
  const bool hasDailyTasks = !pages[daily]->children().empty();
  setShown(toggles[daily], hasDailyTasks);
  // The daily page opens first only if it has tasks, no raider is about to speak, and QuestOld has
  // no quest to show.
  const bool showsRadio = beforeRaider || !hasDailyTasks || QuestOld::Instance->QuestExist();
  OnToggle(showsRadio ? ToggleType::Quest : ToggleType::Task);
  ShowQuestList();
}

void QuestList::OnToggle(ToggleType _toggleType) {
  if (const auto tab = static_cast<size_t>(_toggleType); tab < toggles.size()) toggles[tab]->setOn(true);
  // Called here as well as by the tab's own signal, so the pages are right even if the tab was
  // already on.
  showPage();
}

void QuestList::showPage() {
  // Pages and tabs are matched by position, so both lists must have the same order, with a page
  // for each tab.
  for (size_t tab = 0; tab < toggles.size(); ++tab) pages[tab]->setActive(toggles[tab]->isOn());
}

void QuestList::ShowQuestList() {
  entries_.giveBackAll();
  for (const TaskQuestOld& task : QuestOld::Instance->taskList()) {
    // Only the index is set here. The texts and icons follow when RepaintQuestItem paints every
    // used entry.
    if (task.isListed()) entries_.get().questIndex = task.place;
  }
  const bool isEmpty = entries_.used().empty();
  noTasks->setActive(isEmpty);
  setShown(info, !isEmpty);
  if (!isEmpty) RepaintQuestItem(entries_.used().front()->questIndex);
}

void QuestList::RepaintQuestItem(int index) {
  // Also reached by a change of language, when the window may be closed or its list empty.
  if (!isRunning() || entries_.used().empty()) return;
  chosen_ = index;
  const std::vector<TaskQuestOld>& tasks = QuestOld::Instance->taskList();
  for (QuestItem* entry : entries_.used()) entry->show(tasks[entry->questIndex], entry->questIndex == index);
  info->ShowTask(tasks.at(index));
}

void QuestList::RaiderQuestFinish() {
  // A task can be handed in only while the window was opened for a talk with the raider. Otherwise
  // he just answers with a line.
  if (flagDialogueWithRaider) return QuestOld::Instance->RaiderQuestFinish(chosen_, true);
  dialog->say(kFaceOfRaider, "Radio_Popup/Raider_Name", "Raiders/DialogСonditionTakeItem");
}

void QuestList::RaiderQuestSkip() {
  QuestOld::Instance->RaiderQuestSkip(chosen_, flagDialogueWithRaider);
}

void QuestList::RaidersQuestsReject() {
  QuestOld::Instance->RaidersQuestsReject();
  Hide();
}

void QuestList::QuestDelete() {
  QuestOld::Instance->QuestDelete();
  // The given-up task may no longer belong in the list, so it is filled anew and the first entry
  // is chosen.
  ShowQuestList();
}

void QuestList::OnGoldStore() {
  Hide();
  GameManager::Instance->OpenStore("Quests", "coins");
}
