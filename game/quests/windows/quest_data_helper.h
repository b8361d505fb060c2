#pragma once

#include <string>

namespace QuestRuntime {
class Quest;
}

// Where quests stand in the story.
class QuestDataHelper {
 public:
  // What its chapter is about; empty for a quest of none.
  static std::string GetGoalTextForQuest(const QuestRuntime::Quest& quest);
};
