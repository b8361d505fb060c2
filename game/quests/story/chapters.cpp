#include "game/quests/story/chapters.h"

#include <algorithm>

#include "engine/content/content.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"

namespace {

const ContentTable<std::vector<Chapter>> ladder("story/chapters");

const StoryStep* stepIn(const Chapter& chapter, std::string_view quest) {
  const auto found = std::ranges::find(chapter.quests, quest, &StoryStep::quest);
  return found == chapter.quests.end() ? nullptr : &*found;
}

}  // namespace

const std::vector<Chapter>& chapters() {
  return ladder();
}

const Chapter& chapterAtLevel(int level) {
  const auto next = std::ranges::upper_bound(chapters(), level, {}, &Chapter::level);
  return next == chapters().begin() ? *next : *std::prev(next);
}

const Chapter& chapterOfHisGear() {
  const Chapter& ofLevel = chapterAtLevel(GameManager::Instance ? GameManager::Instance->LVL() : 1);
  for (auto chapter = chapters().rbegin(); chapter != chapters().rend(); ++chapter) {
    const bool isBegun =
        std::ranges::any_of(chapter->quests, [](const StoryStep& step) { return playerQuest(step.quest) != nullptr; });
    if (isBegun) return chapter->level < ofLevel.level ? *chapter : ofLevel;
  }
  return ofLevel;
}

const Chapter* chapterOfQuest(std::string_view id) {
  const auto found = std::ranges::find_if(chapters(), [&](const Chapter& chapter) { return stepIn(chapter, id); });
  return found == chapters().end() ? nullptr : &*found;
}

const StoryStep* stepOfQuest(std::string_view id) {
  const Chapter* chapter = chapterOfQuest(id);
  return chapter ? stepIn(*chapter, id) : nullptr;
}

bool isStoryTold() {
  return isQuestSuccessful(chapters().back().quests.back().quest);
}
