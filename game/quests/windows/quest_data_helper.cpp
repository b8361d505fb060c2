/*
 * Finds the chapter of a quest by its id in the controller's two lists, and looks up that
 * chapter's goal.
 */
#include "game/quests/windows/quest_data_helper.h"

#include "engine/localisation/localisation.h"
#include "game/quests/controller/quests_controller.h"
#include "quest_runtime/quest.h"

using QuestRuntime::Quest;

std::string QuestDataHelper::GetGoalTextForQuest(const Quest& quest) {
  const QuestsController* quests = QuestsController::Instance;
  if (!quests) return "";
  std::string chapter;
  for (const QuestOption& option : quests->startingQuestsNewHomeList) {
    if (option.quest && option.quest->id == quest.id) chapter = option.diaryChapterID;
  }
  // This list comes second and overrides the first: with chapter "2" there and "5" here, the text
  // is that of "Diary/ChapterGoal5".
  for (const QuestStartOption& option : quests->mainQuestsList) {
    if (option.quest && option.quest->id == quest.id) chapter = option.chapterDiaryID;
  }
  return chapter.empty() ? "" : localisation().textOr("Diary/ChapterGoal" + chapter, "");
}
