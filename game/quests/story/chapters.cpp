/*
 * Answers what the ladder of chapters says about a level, a quest or the survivor's gear. The
 * lookups go through chapters() and hand out references and pointers into its table, not copies,
 * so callers may compare chapters by address. The rows must stand in the story's order with rising
 * levels, and there must be at least one.
 */
#include "game/quests/story/chapters.h"

#include <algorithm>
#include <map>
#include <memory>

#include "engine/content/content.h"
#include "engine/core/per_run.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/crafting/table/blueprint_rules.h"

namespace {

const ContentTable<std::vector<Chapter>> ladder("story/chapters");

const StoryStep* stepIn(const Chapter& chapter, std::string_view quest) {
  const auto found = std::ranges::find(chapter.quests, quest, &StoryStep::quest);
  return found == chapter.quests.end() ? nullptr : &*found;
}

bool isNeededIn(const Chapter& chapter, const Ref<InventoryItemBase>& material) {
  const auto needsIt = [&](const auto* category, ItemName product) {
    const auto* recipe = Corvane::Inventory::blueprintMaking(category->ID, static_cast<int>(product));
    // The product is tried in all categories, so one without a recipe for it just counts as no
    // need.
    return recipe && std::ranges::count(recipe->requiredItems, material, &Framework::Inventory::ItemAmountRow::item);
  };
  return std::ranges::any_of(ItemManager::database()->craftingCategories, [&](const auto* category) {
    return std::ranges::any_of(chapter.makes, [&](ItemName product) { return needsIt(category, product); });
  });
}

}  // namespace

const std::vector<Chapter>& chapters() {
  return ladder();
}

const Chapter& chapterAtLevel(int level) {
  // This is the first chapter above the level, so the one before it fits: with chapters at 1, 5
  // and 9, level 7 finds 9 and gives 5. Below the first, the first serves.
  const auto next = std::ranges::upper_bound(chapters(), level, {}, &Chapter::level);
  return next == chapters().begin() ? *next : *std::prev(next);
}

const Chapter& chapterOfHisGear() {
  const Chapter& ofLevel = chapterAtLevel(GameManager::Instance ? GameManager::Instance->LVL() : 1);
  for (auto chapter = chapters().rbegin(); chapter != chapters().rend(); ++chapter) {
    const bool isBegun =
        std::ranges::any_of(chapter->quests, [](const StoryStep& step) { return playerQuest(step.quest) != nullptr; });
    // The lower level wins: at level 9, with the story in a chapter of level 5, he gets that of 5.
    if (isBegun) return chapter->level < ofLevel.level ? *chapter : ofLevel;
  }
  return ofLevel;
}

LootGeneratorSettings* spoilsOf(const Chapter& chapter) {
  static PerRun<std::map<std::string, std::shared_ptr<LootGeneratorSettings>>> tables;
  auto& table = tables[chapter.name];
  // Filled at the first call for this name and then kept; the caller doesn't own what it gets.
  if (!table) {
    table = std::make_shared<LootGeneratorSettings>();
    table->setName("spoils");
    table->LootGroups = {
        {.LootGroupID = chapter.loot->LootGroups.front().LootGroupID, .LootGroupCells = {{1, 2}, {2, 1}}}};
    for (const ItemSettings& thing : chapter.loot->LootItems) {
      if (isNeededIn(chapter, thing.DatabaseItem)) table->LootItems.push_back(thing);
    }
  }
  return table.get();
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
