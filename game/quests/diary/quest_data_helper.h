#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/dictionary.h"
#include "game/quests/controller/quest_option.h"

// Where quests stand in the story. All of it is read from the quest controller's lists and from the journal.
class QuestDataHelper {
 public:
  using Quests = std::vector<const QuestRuntime::Quest*>;

  // A quest of a chapter, and how far the player is with it.
  struct Step {
    const QuestRuntime::Quest* quest;
    QuestRuntime::QuestState state;
  };

  // The quests of each chapter, in their order.
  static Dictionary<std::string, Quests> GetMainQuestListDic();
  // Those that are over come first, then the active ones, then those still to come.
  static std::vector<Step> GetUpdatedQuestListForGoalID(const std::string& diaryChapterID);
  static float GetCompletedPercentForGoal(const std::string& goalId);  // from 0 to 1
  static std::string GetPercentStringFormatforValue(float value);

  // These answer with an empty text where there is no such chapter or quest.
  static std::string GetGoalForQuest(std::string_view questID);  // its chapter
  static std::string GetQuestIDForGoal(const std::string& goalID, PositionOfElements position);
  static std::string GetGoalTextForQuest(const QuestRuntime::Quest& quest);  // what its chapter is about

  static bool IsQuestWithBonus(std::string_view questID);
};
