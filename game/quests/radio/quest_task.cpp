/*
 * Runs the talk with the adventurer, from using him in his camp to accepting a task. If a found
 * thing is waiting, its exchange opens; otherwise QuestOld picks an offer and opens the task
 * window, or the dialog when there is none. The task window keeps only the index of the offer and
 * reads the task from QuestOld's list whenever it fills its labels.
 */
#include "game/quests/radio/quest_task.h"

#include "engine/localisation/localisation.h"
#include "engine/text/strings.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/npcs/exchanges/trader_triggers.h"
#include "game/quests/radio/quest_old.h"
#include "game/quests/radio/task_words.h"

REGISTER(RadioAdventurer)
REGISTER(QuestTask)
REGISTER(QuestDialog)

void RadioAdventurer::OnApply() {
  QuestOld* radio = QuestOld::Instance;
  if (!radio) return;
  const int blueprint = radio->GetBlueprint();
  // Only a negative number means that nothing was found; blueprint 0 still leads to the exchange.
  if (blueprint < 0) return radio->OpenTaskWnd();
  if (auto* exchange = object().find<Corvane::Inventory::QuestTriggerC>()) exchange->ShowWindow(blueprint);
}

void QuestTask::onCreate() {
  // The labels hold finished text, so a change of language has to build it again. Before the first
  // QuestInfo that uses entry 0.
  localisation().changed.add(this, &QuestTask::showOffer);
}

void QuestTask::QuestInfo(int index) {
  offered_ = index;
  object().setActive(true);
  showOffer();
}

void QuestTask::showOffer() {
  const TaskQuestOld& task = QuestOld::Instance->taskList().at(offered_);
  title->setText(upperCase(TaskWords::place(task)));
  description->setText(TaskWords::story(task));
  goal->setText(TaskWords::goal(task));
  icon->setSprite(TaskWords::icon(task));
}

void QuestTask::OnAgreeQuest() {
  // AgreeQuest sets the status to Agree and the progress to 0, so it comes first; whatever
  // CheckItem marked before it would be overwritten.
  QuestOld::Instance->AgreeQuest(offered_);
  QuestOld::Instance->CheckItem(offered_);
  object().setActive(false);
}

void QuestDialog::Message(const std::string& key) {
  // This key has a face, a title and words of its own. Other keys are the adventurer's, so
  // "NoneTask" becomes the term "Quest_Popup/NoneTask".
  if (key == "Trader_NoTrade") return say("Face_Trader", "Radio_Popup/Trader_Title", "Raiders/RaidersNoJob");
  say("Face_Adventurer", "Quest_Popup/Adventurer", "Quest_Popup/" + key);
}

void QuestDialog::say(std::string_view face, std::string_view nameTerm, std::string_view wordsTerm) {
  object().setActive(true);
  avatar->setSprite(face);
  title->setTerm(nameTerm);
  dialog->setTerm(wordsTerm);
}
