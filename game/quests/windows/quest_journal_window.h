#pragma once

#include <string>

#include "engine/core/dictionary.h"
#include "quest_runtime/windows/journal_window.h"

class Button;
class ButtonSkipQuest;
class GetCoins;
class Label;
class QuestItemsJournalController;
class QuestNameButton;
class QuestRewardStrip;
class Toggle;
class ToRobberyLeftPanel;

// The survivor's journal as he sees it: the story so far, what to do now, what that takes and what it brings.
class QuestJournalWindow : public QuestRuntime::JournalWindow {
 public:
  // Of the active ones the main road first, what goes on anywhere, what goes on here, and the rest place by place.
  std::vector<QuestRuntime::Quest*> quests() const override;
  void show() override;
  void refresh() override;
  bool offersAbandon() const override;

  void onCreate() override;
  void onFrame() override;

  Ref<Button> journalBG;  // what lies around it
  Ref<Toggle> TaskButton, DailyTasksButton;
  Ref<GetCoins> coinsText;

  Ref<QuestNameButton> entryTemplate;
  Ref<Label> placeTemplate;                              // above the tasks of a place
  Dictionary<std::string, std::string> questLabelsList;  // an icon for each label
  Ref<Object> noQuests;

  Ref<Object> page;                                    // of the selected quest
  Ref<Label> headingTemplate, goalText, bodyTemplate;  // copied onto it
  Ref<Label> stepText;
  Ref<QuestItemsJournalController> parentQuestItems;
  Ref<QuestRewardStrip> reward;
  Ref<Object> abandonButton;
  Ref<ButtonSkipQuest> SkipQuestBtn;
  Ref<ToRobberyLeftPanel> toRobberyLeftPanel;

  FIELDS(journalBG, TaskButton, DailyTasksButton, coinsText, entryTemplate, placeTemplate, questLabelsList, noQuests,
         page, headingTemplate, goalText, bodyTemplate, stepText, parentQuestItems, reward, abandonButton, SkipQuestBtn,
         toRobberyLeftPanel)

 protected:
  void showList() override;
  void showDetails() override;

 private:
  QuestRuntime::Quest* mainQuest() const;
  std::string markOf(const QuestRuntime::Quest& quest) const;
  void write(Label& manner, const std::string& text);
  void showStory(QuestRuntime::Quest& quest);
  void showPlainly(const QuestRuntime::Contents& contents, const QuestRuntime::Quest& quest);
  void showNextStep(QuestRuntime::Quest& quest);
  void showNeededThings(const QuestRuntime::Quest& quest);

  Ref<QuestNameButton> firstButton;     // of a quest that was just chosen, until the list has brought it into sight
  std::int64_t listedIn_ = 0;           // the frame in which the list was made
  Ref<QuestRuntime::Quest> lastShown_;  // list and page stay where they are scrolled until another is chosen
};
