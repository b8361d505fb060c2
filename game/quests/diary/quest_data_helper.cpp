/*
 * Groups the controller's quests by chapter and answers questions about place and progress from
 * that grouping. The map is built anew for each question, so nothing here can go stale. States are
 * added afterwards, one journal lookup for each quest of the chapter. Without a controller the map
 * is empty, and the lookups built on it end in an empty text, an empty list or zero.
 */
#include "game/quests/diary/quest_data_helper.h"

#include <algorithm>

#include "engine/localisation/localisation.h"
#include "engine/text/format.h"
#include "game/quests/controller/quests_controller.h"

using QuestRuntime::Quest;
using QuestRuntime::QuestState;

namespace {

constexpr const char* kChapterOfNewHome = "01";
constexpr const char* kChapterOfCrafts = "11";

// The options arrive by value, so the controller's own list keeps its order. Quests are appended,
// so a second call puts its quests behind those of the first, whatever their positions.
void sortInto(Dictionary<std::string, QuestDataHelper::Quests>& chapters, std::vector<QuestStartOption> options) {
  std::ranges::stable_sort(options, {}, &QuestStartOption::positionInSubList);
  for (const QuestStartOption& option : options) {
    if (option.quest && !option.chapterDiaryID.empty()) chapters[option.chapterDiaryID].push_back(option.quest);
  }
}

QuestDataHelper::Quests questsOfChapter(const std::string& id) {
  // An unknown id gives an empty list, and the entry made for it goes away with the temporary map.
  return QuestDataHelper::GetMainQuestListDic()[id];
}

}  // namespace

Dictionary<std::string, QuestDataHelper::Quests> QuestDataHelper::GetMainQuestListDic() {
  Dictionary<std::string, Quests> chapters;
  const QuestsController* lists = QuestsController::Instance;
  if (!lists) return chapters;
  sortInto(chapters, lists->mainQuestsList);
  sortInto(chapters, lists->sideQuestsOnHomeList);

  // The fallback lists count only if neither list above has filled the chapter. Their quests keep
  // the list's order, without sorting.
  if (!chapters.contains(kChapterOfNewHome)) {
    for (const QuestOption& option : lists->startingQuestsNewHomeList) {
      if (option.quest && option.diaryChapterID == kChapterOfNewHome)
        chapters[kChapterOfNewHome].push_back(option.quest);
    }
  }
  if (!chapters.contains(kChapterOfCrafts)) {
    for (const Quest* quest : lists->mainCraftsQuestsList) {
      if (quest) chapters[kChapterOfCrafts].push_back(quest);
    }
  }
  return chapters;
}

std::vector<QuestDataHelper::Step> QuestDataHelper::GetUpdatedQuestListForGoalID(const std::string& diaryChapterID) {
  std::vector<Step> steps;
  // The controller is used unchecked, since without one the chapter is empty and the loop never
  // runs.
  for (const Quest* quest : questsOfChapter(diaryChapterID))
    steps.push_back({quest, QuestsController::Instance->GetJournalQuestState(quest->id)});
  // Sorts by the numeric value of the state, highest first, so the order of the enum matters.
  // Quests of equal state keep their chapter order.
  std::ranges::stable_sort(steps, std::greater(), &Step::state);
  return steps;
}

float QuestDataHelper::GetCompletedPercentForGoal(const std::string& goalId) {
  const std::vector<Step> steps = GetUpdatedQuestListForGoalID(goalId);
  if (steps.empty()) return 0;
  // Only successful quests count, while all of them stay in the divisor: three of four give 0.75.
  const auto done = std::ranges::count(steps, QuestState::Successful, &Step::state);
  return static_cast<float>(done) / static_cast<float>(steps.size());
}

std::string QuestDataHelper::GetPercentStringFormatforValue(float value) {
  return formatText("{0:P0}", value);
}

std::string QuestDataHelper::GetGoalForQuest(std::string_view questID) {
  for (const auto& [chapter, quests] : GetMainQuestListDic()) {
    if (std::ranges::count(quests, questID, &Quest::id)) return chapter;
  }
  return "";
}

std::string QuestDataHelper::GetQuestIDForGoal(const std::string& goalID, PositionOfElements position) {
  const Quests quests = questsOfChapter(goalID);
  if (quests.empty()) return "";
  if (position == PositionOfElements::First) return quests.front()->id;
  return position == PositionOfElements::Last ? quests.back()->id : "";
}

std::string QuestDataHelper::GetGoalTextForQuest(const Quest& quest) {
  const std::string chapter = GetGoalForQuest(quest.id);
  return chapter.empty() ? "" : localisation().textOr("Diary/ChapterGoal" + chapter, "");
}

bool QuestDataHelper::IsQuestWithBonus(std::string_view questID) {
  const auto isIt = [&](const QuestStartOption& option) {
    return option.superBonus && option.quest && option.quest->id == questID;
  };
  return QuestsController::Instance && std::ranges::any_of(QuestsController::Instance->mainQuestsList, isIt);
}
