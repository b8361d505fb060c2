#pragma once

#include <string>

#include "engine/core/dictionary.h"
#include "quest_runtime/windows/journal_window.h"

class ButtonSkipQuest;
class Label;
class QuestItemsJournalController;
class ToRobberyLeftPanel;

// The survivor's journal as he sees it: the story so far, what to do now, what that takes and what it brings.
class QuestJournalWindow : public QuestRuntime::JournalWindow {
 public:
  void show() override;
  void refresh() override;
  bool offersAbandon() const override;
  void tapBeside();  // closes it, unless that is the rest of the double tap that has opened it

  Ref<Object> entryTemplate;
  Ref<Object> bodyTemplate;
  Dictionary<std::string, std::string> questLabelsList;  // an icon for each label

  Ref<Object> page;  // of the selected quest
  Ref<Label> headingText;
  Ref<Label> goalText;
  Ref<Label> stepText;
  Ref<QuestItemsJournalController> parentQuestItems;
  Ref<QuestItemsJournalController> rewardItems;
  Ref<Object> abandonButton;
  Ref<ButtonSkipQuest> SkipQuestBtn;
  Ref<ToRobberyLeftPanel> toRobberyLeftPanel;

  FIELDS(entryTemplate, bodyTemplate, questLabelsList, page, headingText, goalText, stepText, parentQuestItems,
         rewardItems, abandonButton, SkipQuestBtn, toRobberyLeftPanel)
  OPERATIONS(tapBeside)

 protected:
  void showList() override;
  void showDetails() override;

 private:
  void showStory(QuestRuntime::Quest& quest);
  void showThings(const QuestRuntime::Quest& quest);

  double openedAt_ = 0;
};

// Where quests stand in the story.
class QuestDataHelper {
 public:
  // What its chapter is about; empty for a quest of none.
  static std::string GetGoalTextForQuest(const QuestRuntime::Quest& quest);
};
