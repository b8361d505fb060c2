/*
 * Answers what runs in the story right now: active quests are picked from the journal by label,
 * and the main quest is taken from that list. Both need a live QuestsController::Instance.
 */
#pragma once

#include "game/quests/controller/quests_controller.h"
#include "game/quests/story/chapter_start.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/alert_window.h"

// The ids of the running quests with that label.
inline std::vector<std::string> runningQuests(std::string_view label) {
  std::vector<std::string> ids;
  for (const QuestRuntime::Quest* quest : QuestsController::Instance->questJournal->quests()) {
    if (quest->state() == QuestRuntime::QuestState::Active && std::ranges::count(quest->labels, label))
      ids.push_back(quest->id);
  }
  return ids;
}

// Null when no main quest but the epilogue is active; of several, the first in journal order
// counts.
inline QuestRuntime::Quest* mainQuest() {
  std::vector<std::string> ids = runningQuests("Main");
  std::erase(ids, "Epilogue");  // it only says that the story is over
  return ids.empty() ? nullptr : QuestsController::Instance->GetActualQuest(ids.front());
}

inline QuestRuntime::AlertWindow& talkWindow() {
  return QuestRuntime::QuestSettings::current().alerts();
}
