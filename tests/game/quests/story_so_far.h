#pragma once

#include "game/quests/controller/quests_controller.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/alert_window.h"

// Puts the game's own story at the beginning of one of its quests. All before it are done, and have paid nothing.
inline void skipStoryTo(std::string_view id) {
  QuestsController& quests = *QuestsController::Instance;
  QuestRuntime::Journal& journal = *quests.questJournal;
  QuestsController::Quests story = journal.initialQuests;
  for (const QuestOption& option : quests.startingQuestsNewHomeList) story.push_back(option.quest);
  for (const QuestStartOption& option : quests.mainQuestsList) story.push_back(option.quest);
  for (const QuestRuntime::Quest* quest : story) {
    journal.remove(quest);
    if (quest->id == id) return quests.AddQuest(quest);
    journal.add(quest)->setState(QuestRuntime::QuestState::Successful, QuestRuntime::Inform::No);
  }
}

// The ids of the running quests with that label.
inline std::vector<std::string> runningQuests(std::string_view label) {
  std::vector<std::string> ids;
  for (const QuestRuntime::Quest* quest : QuestsController::Instance->questJournal->quests()) {
    if (quest->state() == QuestRuntime::QuestState::Active && std::ranges::count(quest->labels, label))
      ids.push_back(quest->id);
  }
  return ids;
}

inline QuestRuntime::Quest* mainQuest() {
  const std::vector<std::string> ids = runningQuests("Main");
  return ids.empty() ? nullptr : QuestsController::Instance->GetActualQuest(ids.front());
}

inline QuestRuntime::AlertWindow& talkWindow() {
  return QuestRuntime::QuestSettings::current().alerts();
}
